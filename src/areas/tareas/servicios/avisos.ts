// When a task rings, and what the buttons of its notice do.

import { type CambioDeAviso, type Pulsacion, S, vecinos } from '../../../cascara';
import { HORA_DIARIO } from '../../../estado';
import type { Tarea } from '../../../nucleo/tipos/casa';
import { CLAVES_HECHA, hacerTarea, posponerTarea } from './cambios';
import { tareaDe } from './estado';

export const horaDeLevantarse = (iso?: string): string =>
  vecinos.horaDeLevantarse?.(iso) || S.avisos.hora || HORA_DIARIO;

/** The hour of its notice: as the user chose, on waking, else the task's own. */
export function horaDeTarea(id: string, iso?: string): string | null {
  const t = tareaDe(id);
  return S.horasTarea[id] || (t?.al_despertar ? horaDeLevantarse(iso) : t?.hora) || null;
}

/**
 * The hour at which it rings on a date: that left by the task before it, when it is due then. Only wet washing, or what
 * the user calls as urgent, wakes anybody: the rest of the night rings on getting up.
 */
export const horaDeAviso = (id: string, iso: string): string | null => {
  const cadena = S.cadenas[id];
  const hora = cadena?.vence === iso && cadena.hora;
  if (!hora) return horaDeTarea(id, iso);
  const despierta = tareaDe(id)?.importancia === 3;
  return despierta ? hora : [hora, horaDeLevantarse(iso)].sort().at(-1)!;
};

/** Done or skipped on that day or later, or asleep again: an old notice has nothing more to say. */
function resuelta({ id, encadenada }: Tarea, dia: string): boolean {
  const { ultima = '', movida, hechas = [] } = S.tareas[id] ?? {};
  return (!movida && ultima >= dia) || hechas.some(hecha => hecha >= dia) || (!!encadenada && !S.cadenas[id]);
}

/** What a button of a task's notice does; null for nothing. */
export function atenderTarea({ accion, extra, iso, pulsado, cuando }: Pulsacion): CambioDeAviso | null {
  const t = tareaDe(String(extra.tarea));
  const hecho = accion === 'hecho';
  if (!t || (!hecho && accion !== 'posponer') || resuelta(t, iso)) return null;
  const secciones = ['casa', 'hoy', 'cabecera'] as const;
  return hecho
    ? {
        etiqueta: 'marcar la tarea',
        claves: CLAVES_HECHA,
        secciones,
        hace: () => hacerTarea(t.id, iso, cuando),
        texto: `${t.nombre}: hecha`,
        destello: `t:${t.id}`,
      }
    : {
        etiqueta: 'posponer la tarea',
        claves: ['pospuestas'],
        secciones,
        hace: () => posponerTarea(t.id, pulsado),
        texto: `${t.nombre}: mañana`,
      };
}
