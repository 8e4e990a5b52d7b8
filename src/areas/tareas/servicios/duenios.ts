// Whose each task is in a shared home, and who did it.

import { D, escalon, S, uids } from '../../../cascara';
import { hoyISO, sumaDias } from '../../../nucleo/fechas';
import { DE_TODOS, esMia, OTRO, siguienteDuenio } from '../../../nucleo/nube/hogar';
import { minutosHechos } from '../../../nucleo/nube/hogar/reparto';

/** The owner of a task; who has left the house owns nothing. */
export function duenioDe(id: string): string {
  const suyo = S.asignaciones[id] || DE_TODOS;
  return uids().includes(suyo) || (suyo === OTRO && escalon() === 'pareja') ? suyo : DE_TODOS;
}

export const esTareaMia = (id: string): boolean => esMia(duenioDe(id), S.cuenta?.uid);

/** Hands a task to the next in turn, whoever did least this week first; gives the new owner. The caller saves. */
export function pasarTarea(id: string): string {
  const hoy = hoyISO();
  const hechos = minutosHechos(D.tareas.tareas, S.hechasPor, uids(), {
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
