import { boton, toque } from '../../cascara';
import { ico } from '../../iconos';
import { estadoViaje } from '../../nucleo/agenda/ausencias';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { vuelveEl } from './propuestas';
import { textoZona, viajeDe } from './zona';

/** The card of Today while one is away. */
export function tarjetaViaje(): Html {
  const hoy = hoyISO();
  const viaje = viajeDe(hoy);
  if (!viaje) return NADA;
  const { quedan = 0 } = estadoViaje(viaje, hoy) ?? {};
  const zona = textoZona();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('fuera', { tam: 20 })}${esc(viaje.que || 'Estás fuera')}</h3>
        <span class="hint">${esc(quedan ? cuantos(quedan + 1, 'día', 'días') : 'último día')}</span>
      </div>
      <p>
        Vuelves ${esc(elCuando(vuelveEl(viaje), hoy))}. No te pido tareas de casa y <b>el plazo de todas está parado</b>: al volver seguirán donde las dejaste, no con los días del viaje de retraso.
      </p>
      ${zona && html`<p class="hint">${esc(zona)}</p>`}
      ${boton('Cambiar las fechas', toque('ir-fuera'), { clase: 'suave' })}
    </section>
  `;
}
