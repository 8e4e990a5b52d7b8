// What happens when the app goes out of sight and when it comes back.

import { anotar } from '../nucleo/registro';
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

/** One step of a return: there is no failure screen behind it, so none may stop the others. */
function guarda(donde: string, paso: () => void) {
  try {
    paso();
  } catch (error) {
    anotar(donde, error);
  }
}

export function alIrse() {
  // The page may never run again: what waits to be written is written now.
  guardarYa();
  llega('alIrse');
}

export function alVolver() {
  if (!S) return;
  // A tab that slept may not have heard of the others yet.
  guarda('volver:pestanas', ponerseAlDia);
  guarda('volver', () => {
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
  guarda('volver:avisos', () => {
    // Days may have gone by, and notices are set for a few days ahead.
    void vecinos.recogerAcciones?.().then(vecinos.programarAvisos);
    if (!hayHoja()) setTimeout(preguntarEnergia, 600);
  });
}
