// The one list of tasks, composed anew from the catalogue, the animals' and the user's own.

import { comparte, D, guardar, hayDatos, S, vaciarMemo } from '../../../cascara';
import * as reglas from '../../../nucleo/casa/tareas';
import { hoyISO } from '../../../nucleo/fechas';
import type { Tarea } from '../../../nucleo/tipos/casa';
import { tareasDeMascotas } from '../../mascotas/servicios';
import { cuentaAtras, frecDe } from './estado';

export const tareasPropias = (): Tarea[] => S.tareasProp ?? [];

/** Where a task that is gone leaves something written. */
const RASTROS = ['tareas', 'frec', 'horasTarea', 'tareasAjustes'] as const;

export function refrescarTareas() {
  if (!hayDatos()) return;
  const [catalogo, mascotas, propias] = [D.tareasBase, tareasDeMascotas(), tareasPropias()];
  const tareas = reglas.componerTareas({
    catalogo,
    mascotas,
    propias,
    esperas: S.cadenasProp,
    ajustes: S.tareasAjustes,
  });
  D.tareas.tareas = [...tareas];
  D.iTarea = new Map(tareas.map(t => [t.id, t]));
  vaciarMemo();

  const hoy = hoyISO();
  const nuevas = {
    ...reglas.semillasDeMascotas(mascotas, S.tareas, frecDe, hoy),
    ...reglas.semillasPropias(propias, S.tareas, frecDe, hoy, cuentaAtras()),
  };
  Object.assign(S.tareas, nuevas);
  // The dates of a shared home are also of tasks and animals that only the others have.
  const rastros = RASTROS.filter(clave => clave !== 'tareas' || !comparte('tareas'));
  const ids = rastros.flatMap(clave => Object.keys(S[clave]));
  const sobran = reglas.sinTarea(ids, { catalogo, propias, mascotas: S.mascotas ?? [] });
  for (const id of sobran) for (const clave of rastros) delete S[clave][id];
  if (sobran.length || Object.keys(nuevas).length) guardar();
}

/** Spreads the tasks of a new home over their cycles, once in its life. */
export function sembrarTareas() {
  const nuevas = reglas.semillasDeCasa(D.tareas.tareas, S.tareas, frecDe, hoyISO());
  if (!Object.keys(nuevas).length) return;
  Object.assign(S.tareas, nuevas);
  guardar();
}
