// When a task rings, and what the buttons of its notice do.

import { conDestello, invalidar, recordar, S, toast, vecinos } from '../../../cascara';
import { aISOMadrid } from '../../../nucleo/fechas';
import type { Tarea } from '../../../nucleo/tipos/casa';
import { CLAVES_HECHA, hacerTarea, posponerTarea } from './cambios';
import { tareaDe } from './estado';

export const horaDeLevantarse = (): string => vecinos.horaDeLevantarse?.() || S.avisos.hora || '08:30';

/** The hour of its notice: as the user chose, on waking, else the task's own. */
export function horaDeTarea(id: string): string | null {
  const t = tareaDe(id);
  return S.horasTarea[id] || (t?.al_despertar ? horaDeLevantarse() : t?.hora) || null;
}

/** The hour at which it rings on a date: that left by the task before it, when it is due then. */
export const horaDeAviso = (id: string, iso: string): string | null => {
  const cadena = S.cadenas[id];
  return (cadena?.vence === iso && cadena.hora) || horaDeTarea(id);
};

/** Done or skipped on that day or later, or asleep again: an old notice has nothing more to say. */
function resuelta({ id, encadenada }: Tarea, dia: string): boolean {
  const { ultima = '', movida, hechas = [] } = S.tareas[id] ?? {};
  return (!movida && ultima >= dia) || hechas.some(hecha => hecha >= dia) || (!!encadenada && !S.cadenas[id]);
}

export interface BotonDeTarea {
  accion: string;
  /** What the notice carries: the task, and the day it rang for. */
  x: { tarea: string; iso?: string };
  /** The instant of the press. */
  cuando?: number;
  /** Pressed while the app was closed: whoever applies the batch records one step and tells of all. */
  diferida?: boolean;
}

/** Answers a button of a task's notice; gives what was done in words, null for nothing. */
export function atenderTarea({ accion, x, cuando = Date.now(), diferida }: BotonDeTarea): string | null {
  const t = tareaDe(x.tarea);
  const pulsado = aISOMadrid(cuando);
  const dia = x.iso || pulsado;
  const hecho = accion === 'hecho';
  if (!t || (!hecho && accion !== 'posponer') || resuelta(t, dia)) return null;
  const secciones = ['casa', 'hoy', 'cabecera'] as const;
  if (!diferida)
    recordar(
      hecho ? 'marcar la tarea' : 'posponer la tarea',
      hecho ? CLAVES_HECHA : ['pospuestas'],
      secciones,
    );
  if (hecho) {
    hacerTarea(t.id, dia, cuando);
    conDestello(`t:${t.id}`);
  } else posponerTarea(t.id, pulsado);
  invalidar(...secciones);
  const texto = `${t.nombre}: ${hecho ? 'hecha' : 'mañana'}`;
  if (!diferida) toast(texto, { conDeshacer: true });
  return texto;
}
