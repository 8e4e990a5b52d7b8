// What happens when the app goes out of sight and when it comes back.

import { intenta } from '../nucleo/registro';
import { preguntarEnergia } from './arranque';
import { hayBienvenida } from './atras';
import { seguirAHoy } from './diaElegido';
import { guardarYa } from './guardado';
import { hayHoja } from './hoja';
import { vaciarMemo } from './memo';
import { llega } from './momentos';
import { hayDatos, S } from './mundo';
import { ponerseAlDia } from './pestanas';
import { renderTodo } from './pintar';
import { aplicarTema } from './tema';
import { vecinos } from './vecinos';

export function alIrse() {
  // The page may never run again: what waits to be written is written now.
  guardarYa();
  llega('alIrse');
}

/** There is no failure screen behind a return: no step of it may stop the others. */
export function alVolver() {
  if (!S) return;
  // A tab that slept may not have heard of the others yet.
  intenta('volver:pestanas', ponerseAlDia);
  intenta('volver', () => {
    vaciarMemo();
    // Notices were set by the clock of the place one comes from.
    if (vecinos.ajustarZona?.({ repintar: false })) void vecinos.programarAvisos?.();
    seguirAHoy();
    aplicarTema();
    // During the welcome the week waits for the answers; without recipes it would come out empty.
    if (hayDatos() && !hayBienvenida()) vecinos.aseguraSemana?.();
  });
  llega('alVolver');
  renderTodo();
  intenta('volver:avisos', () => {
    // Days may have gone by, and notices are set for a few days ahead.
    void vecinos.recogerAcciones?.().then(vecinos.programarAvisos);
    if (!hayHoja()) setTimeout(preguntarEnergia, 600);
  });
}
