// Puts the shell to work: the listeners, once, and then the start.

import { MODO_DEMO } from '../estado';
import { horaAhora } from '../nucleo/fechas';
import type { Area } from './area';
import { dejarParaLuego, type Resto, unirAreas } from './areas';
import { arrancar } from './arranque';
import { escucharArrastre } from './arrastre';
import { escucharClics } from './clic';
import { esOtroDia } from './diaElegido';
import { escucharDobleToque } from './dobleToque';
import { publicarInspeccion } from './inspeccion';
import { marco } from './marco';
import { $ } from './pagina';
import { escucharPestanas, tomarLoTardio } from './pestanas';
import { invalidar } from './pintar';
import { escucharRango } from './rango';
import { alIrse, alVolver } from './regreso';
import { renderSaludo } from './saludo';
import { escucharAncho } from './tablero';
import { escucharTeclado } from './teclado';
import { seguirAlSistema } from './tema';
import { escucharTiras } from './tiras';

/** `resto`: the areas that the first screen can do without. They come right after it, in one piece. */
export function empezar(areas: readonly Area[], resto?: Resto) {
  unirAreas([marco, ...areas]);
  if (resto) dejarParaLuego(resto);
  publicarInspeccion(areas);
  escucharDobleToque();
  escucharClics();
  escucharArrastre();
  escucharAncho();
  escucharTeclado();
  escucharRango();
  escucharPestanas();
  seguirAlSistema();
  escucharTiras();
  document.addEventListener('visibilitychange', () =>
    document.visibilityState === 'visible' ? alVolver() : alIrse(),
  );
  addEventListener('pagehide', alIrse);
  seguirAlReloj();
  const demo = $('#aviso-demo');
  if (demo) demo.hidden = !MODO_DEMO;
  return arrancar().then(tomarLoTardio);
}

/** A window may stay in view for days: a new day begins in it, and what is asked for changes with the hour. */
function seguirAlReloj() {
  const diezMinutos = () => horaAhora().slice(0, -1);
  let pintados = diezMinutos();
  setInterval(() => {
    if (document.hidden) return;
    if (esOtroDia()) alVolver();
    else renderSaludo();
    if (diezMinutos() === pintados) return;
    pintados = diezMinutos();
    invalidar('hoy', 'cuidados');
  }, 20_000);
}
