// Whose each task is in a shared home, and who did it.

import { comparte, D, escalon, S, uids } from '../../../cascara';
import { hoyISO, sumaDias } from '../../../nucleo/fechas';
import { DE_TODOS, esMia, OTRO, siguienteDuenio } from '../../../nucleo/nube/hogar';
import { minutosHechos } from '../../../nucleo/nube/hogar/reparto';
import type { Tarea } from '../../../nucleo/tipos/casa';
import { tareaDe } from './estado';

/**
 * Whether the others have a task on their phones too, and hear whose it is: nobody can be given what they never see. One's
 * own tasks stay with one's account, and so do those of animals that are not shared.
 */
export const laTienenTodos = ({ propia, mascota }: Tarea): boolean =>
  comparte('tareas') && !propia && (!mascota || comparte('cuidados'));
/** The tasks that count between the people of the home: on others, two phones would not agree. */
export const tareasDeTodos = (): Tarea[] => D.tareas.tareas.filter(laTienenTodos);

export function sePuedePasar(id: string): boolean {
  const t = tareaDe(id);
  return !!t && laTienenTodos(t);
}

/** The owner of a task; who has left the home owns nothing. */
export function duenioDe(id: string): string {
  const duenio = (sePuedePasar(id) && S.asignaciones[id]) || DE_TODOS;
  return uids().includes(duenio) || (duenio === OTRO && escalon() === 'pareja') ? duenio : DE_TODOS;
}

export const esTareaMia = (id: string): boolean => esMia(duenioDe(id), S.cuenta?.uid);

/** Hands a task to the next in turn, whoever did least this week first; gives the new owner. The caller saves. */
export function pasarTarea(id: string): string {
  const hoy = hoyISO();
  const hechos = minutosHechos(tareasDeTodos(), S.hechasPor, uids(), {
    desde: sumaDias(hoy, -6),
    hasta: hoy,
  });
  const orden = Object.entries(hechos ?? {})
    .sort(([, a], [, b]) => a - b)
    .map(([uid]) => uid);
  const nuevo = siguienteDuenio(duenioDe(id), S.cuenta?.uid ?? '', uids(), { orden });
  S.asignaciones = { ...S.asignaciones, [id]: nuevo };
  return nuevo;
}
