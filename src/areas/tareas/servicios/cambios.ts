// What changes a task's dates. Each saves; whoever calls records the undo step before, and repaints after.

import { type Clave, D, guardar, invalidar, S, V, vecinos } from '../../../cascara';
import * as reglas from '../../../nucleo/casa/tareas';
import {
  aISOMadrid,
  elCuando,
  enMinutos,
  horaAhora,
  horaMadrid,
  hoyISO,
  instanteEn,
  sumaDias,
} from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { apuntaQuien, quitaQuien } from '../../../nucleo/nube/hogar/reparto';
import { compara } from '../../../nucleo/orden';
import type { Cadena, HechaTarea } from '../../../nucleo/tipos/casa';
import { tareasOrdenadas } from './dia';
import { cuentaAtras, estadoTarea, frecDe, hechaEl, pospuestaDe, tareaDe } from './estado';

/** What marking, unmarking or skipping a task may touch. */
export const CLAVES_HECHA: readonly Clave[] = ['tareas', 'cadenas', 'pospuestas', 'hechasPor', 'armario'];

/**
 * Wakes the tasks that come after this one, counting from the minute it was ticked. Where another one of the home did it,
 * that is only when one heard of it: it says nothing of the hour on a later day, and would ring in the night.
 */
function dispararCadena(id: string, pulsado: number, { deOtro = false } = {}) {
  const t = tareaDe(id);
  if (!t) return;
  const hoy = aISOMadrid(pulsado);
  const disparos = reglas.disparosDe(t, {
    hoy,
    ahoraMin: enMinutos(horaMadrid(pulsado)),
    verano: reglas.esVerano(hoy),
  });
  const manana = `${sumaDias(hoy, 1)} ${horaMadrid(pulsado)}`;
  for (const { tarea, vence, hora } of disparos) {
    const siguiente = tareaDe(tarea);
    if (!siguiente) continue;
    // What is due by now is not put off, unless somebody did: with a load a day it would never be. What follows within
    // hours is another matter: a dishwasher that runs again has been emptied.
    const espera = !S.pospuestas[tarea] && S.cadenas[tarea]?.vence;
    const enHoras = siguiente.encadenada && `${vence} ${hora}` < manana;
    if (espera && espera <= hoy && espera < vence && !enHoras) continue;
    S.cadenas[tarea] = { vence, ...(!(deOtro && vence > hoy) && { hora }), de: id };
    delete S.pospuestas[tarea];
  }
}

/** Clothes go into the wash, or come back clean, with the laundry. The next toast tells. */
function coladaMueveLaRopa(id: string) {
  if (id !== 'lavadora' && id !== 'recoger-ropa') return;
  const prendas = vecinos.moverColada?.(id) ?? 0;
  if (!prendas) return;
  invalidar('hoy');
  V.avisoColada = `${cuantos(prendas, 'prenda', 'prendas')} del armario, ${
    id === 'lavadora' ? 'a la lavadora' : `otra vez ${prendas === 1 ? 'limpia' : 'limpias'}`
  }`;
}

/** Ticks a task on a day, or takes the tick back. `pulsado`: when the tick was given, if not just now. */
export function hacerTarea(id: string, dia = hoyISO(), pulsado = Date.now()) {
  const estaba = hechaEl(id, dia);
  const registro = S.tareas[id];
  delete S.pospuestas[id];
  delete S.cadenas[id];
  const yo = S.cuenta?.uid;
  if (yo) S.hechasPor = estaba ? quitaQuien(S.hechasPor, id, dia) : apuntaQuien(S.hechasPor, id, dia, yo);
  if (estaba) {
    S.tareas[id] = reglas.desmarcar(registro, dia, frecDe(id), cuentaAtras());
    // It has no other date: without one it would sleep while the washing stays out.
    if (tareaDe(id)?.encadenada) S.cadenas[id] = { vence: dia };
  } else {
    S.tareas[id] = reglas.marcar(registro, dia);
    dispararCadena(id, pulsado);
    coladaMueveLaRopa(id);
  }
  guardar();
}

/** The day on which a task was last done, or skipped. */
const zanjadaEl = ({ ultima, movida }: HechaTarea = {}): string => (!movida && ultima) || '';

/**
 * After the dates of a shared home came down over `antes`: what the others have done no longer waits here, and what comes
 * after it wakes. At what hour nobody says: now at the latest, and that day.
 */
export function atenderLoHecho(antes: Readonly<Record<string, HechaTarea>>) {
  const ayer = sumaDias(hoyISO(), -1);
  const hechas = D.tareas.tareas
    .map(({ id }) => ({ id, dia: zanjadaEl(S.tareas[id]) }))
    .filter(({ id, dia }) => dia > zanjadaEl(antes[id]))
    // The washing of yesterday was hung out before that of today was put in, and what waited here already was seen to
    // before it was set going again.
    .sort((a, b) => compara(a.dia, b.dia) || Number(!S.cadenas[a.id]) - Number(!S.cadenas[b.id]));
  if (!hechas.length) return;
  for (const { id, dia } of hechas) {
    delete S.pospuestas[id];
    delete S.cadenas[id];
    const pulsado = Math.min(Date.now(), Number(instanteEn(dia, '23:59')));
    // What follows an older one has been seen to, or whoever did it is still reminded.
    if (dia >= ayer && S.tareas[id]?.hechas?.includes(dia)) dispararCadena(id, pulsado, { deOtro: true });
  }
  guardar();
  invalidar('hoy', 'casa');
}

/** The toast after `hacerTarea`, to be asked for once. */
export function textoHecha(id: string): string {
  const nota = V.avisoColada ? ` · ${V.avisoColada}` : '';
  delete V.avisoColada;
  const t = tareaDe(id);
  if (t && !hechaEl(id)) return `${t.nombre}, otra vez pendiente${nota}`;
  const vence = t && estadoTarea(t).vence;
  return `Hecho${vence && vence > hoyISO() ? ` · vuelve a tocar ${elCuando(vence)}` : ''}${nota}`;
}

/** Makes a task due on a day; false for an unknown one. */
export function moverTarea(id: string, dia: string): boolean {
  const t = tareaDe(id);
  if (!t || !dia) return false;
  if (t.encadenada) S.cadenas[id] = { ...S.cadenas[id], vence: dia };
  else {
    const registro = reglas.mover(S.tareas[id], dia, frecDe(id), cuentaAtras());
    // Somebody wants it on that day, also where it falls due by itself.
    S.tareas[id] = registro.ultima! < hoyISO() ? { ...registro, movida: true } : registro;
    delete S.cadenas[id];
  }
  delete S.pospuestas[id];
  guardar();
  return true;
}

/**
 * How often a task comes from now on. One whose day was only set, as at the start of a home, is not late because it comes
 * more often: nobody has missed it. It keeps its day, or comes within a cycle. The caller saves.
 */
export function ponerFrecuencia(id: string, frec: number) {
  const t = tareaDe(id);
  const hoy = hoyISO();
  const tocaba = t && estadoTarea(t).vence;
  S.frec[id] = frec;
  if (!tocaba || tocaba < hoy || !S.tareas[id]?.movida || (estadoTarea(t).vence ?? hoy) >= hoy) return;
  const ciclo = sumaDias(hoy, frec);
  // Whether somebody chose that day stays as it was.
  S.tareas[id] = { ...S.tareas[id], ultima: cuentaAtras()(tocaba < ciclo ? tocaba : ciclo, frec) };
}

/** Puts a task off until the day after `dia`; gives how much the task minds, and how often it was put off. */
export function posponerTarea(id: string, dia = hoyISO()) {
  const t = tareaDe(id)!;
  const res = reglas.resistencia(t, estadoTarea(t));
  const pospuesta = reglas.posponer(pospuestaDe(id), dia);
  S.pospuestas[id] = pospuesta;
  guardar();
  return { res, veces: pospuesta.veces };
}

/** Not this time: a task that comes after another sleeps until then, any other counts from today. */
export function saltarTarea(id: string) {
  if (!tareaDe(id)?.encadenada) S.tareas[id] = reglas.saltar(S.tareas[id], hoyISO());
  delete S.cadenas[id];
  delete S.pospuestas[id];
  guardar();
}

/** A short chore to do along with the one just done: one a day at most. */
export function sugerenciaYaQueEstoy(id: string): reglas.Ordenada | null {
  const t = tareaDe(id);
  const hoy = hoyISO();
  if (!t || V.yaQueEstoyDicho === hoy) return null;
  // What a chore sets going waits for its hour: nobody empties the dishwasher that has just been started.
  const ahora = `${hoy} ${horaAhora()}`;
  const yaPuede = (cadena?: Cadena) => !cadena?.hora || `${cadena.vence} ${cadena.hora}` <= ahora;
  const candidatas = tareasOrdenadas()
    .filter(una => yaPuede(S.cadenas[una.t.id]))
    .map(una => ({ ...una, hecha: hechaEl(una.t.id, hoy) }));
  const sugerida = reglas.yaQueEstoy(t, candidatas);
  if (sugerida) V.yaQueEstoyDicho = hoy;
  return sugerida;
}
