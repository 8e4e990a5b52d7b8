import { boton, toque } from '../../cascara';
import { ico } from '../../iconos';
import { html } from '../../nucleo/html';

/** Stands in place of all sport while its module is off. */
export const tarjetaDeporteApagado = () =>
  html`
    <section class="card">
      <h3>${ico('entreno', { tam: 20 })}El deporte está apagado</h3>
      <p class="hint">
        Gimnasio y carrera: una rutina para tu material y tus días, un plan con ritmos para tu objetivo, y lo que eso cambia en la comida.
      </p>
      ${boton('Encender', toque('modulo', { id: 'deporte' }))}
    </section>
  `;
