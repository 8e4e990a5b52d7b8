import { filaInterruptor, guardar, invalidar, lista, modulo, toast, toque, vecinos } from '../../cascara';
import { ico } from '../../iconos';
import { type Html, html } from '../../nucleo/html';
import { dep } from './estado';

export function tarjetaAjustesDeporte(): Html {
  const on = modulo('deporte');
  return html`
    <section class="card">
      <h3>${ico('entreno', { tam: 20 })}Deporte</h3>
      ${lista([
        filaInterruptor(
          toque('modulo', { id: 'deporte' }),
          on,
          'Gimnasio y carrera',
          'Rutina, plan con ritmos y lo que eso cambia en la comida',
        ),
        on && vecinos.tarjetaStrava?.(),
        on &&
          filaInterruptor(
            toque('dep-aviso'),
            !!dep().aviso,
            'Avisar a la hora de entrenar',
            'Solo las sesiones con hora puesta en «Cómo entrenas» y «Qué quieres correr»',
          ),
      ])}
    </section>
  `;
}

export function alternarAviso() {
  dep().aviso = !dep().aviso;
  guardar();
  invalidar('aj-salud');
  toast(`Aviso a la hora de entrenar: ${dep().aviso ? 'encendido' : 'apagado'}`);
}
