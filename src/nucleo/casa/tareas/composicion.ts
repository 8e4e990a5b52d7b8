import type { CuentaAtras } from '../../agenda/ausencias';
import { sumaDias } from '../../fechas';
import type { AjusteTarea, Esperas, HechaTarea, Nivel, Tarea } from '../../tipos/casa';
import { aplicarEsperas, engancharPropias } from './cadenas';

const esNivel = (n: unknown): n is Nivel => n === 1 || n === 2 || n === 3;

/** The tasks as the user adjusted them, without those switched off; the same list when none is. */
export function aplicarAjustes(
  tareas: readonly Tarea[],
  ajustes: Record<string, AjusteTarea> | null | undefined,
): readonly Tarea[] {
  if (!ajustes) return tareas;
  let cambia = false;
  const nuevas = tareas.flatMap(tarea => {
    const ajuste = Object.hasOwn(ajustes, tarea.id) ? ajustes[tarea.id] : null;
    if (!ajuste || typeof ajuste !== 'object') return tarea;
    cambia = true;
    if (ajuste.off) return [];
    const { minutos, carga, importancia } = ajuste;
    return {
      ...tarea,
      ...(Number(minutos) > 0 ? { minutos: Math.round(Number(minutos)) } : {}),
      ...(esNivel(carga) ? { carga } : {}),
      ...(esNivel(importancia) ? { importancia } : {}),
      ajustada: true as const,
    };
  });
  return cambia ? nuevas : tareas;
}

/** The one list of tasks the home sees, wherever each comes from. What it is given stays untouched. */
export function componerTareas({
  catalogo,
  mascotas = [],
  propias = [],
  esperas,
  ajustes,
}: {
  catalogo: readonly Tarea[];
  mascotas?: readonly Tarea[];
  propias?: readonly Tarea[];
  esperas?: Esperas | null;
  ajustes?: Record<string, AjusteTarea> | null;
}): readonly Tarea[] {
  const todas = [...catalogo, ...mascotas, ...propias.map(tarea => ({ ...tarea, propia: true as const }))];
  return aplicarAjustes(aplicarEsperas(engancharPropias(todas), esperas), ajustes);
}

type Registros = Record<string, HechaTarea>;
type FrecDe = (id: string) => number;

const sinViajes: CuentaAtras = (vence, frec) => sumaDias(vence, -frec);

/** The ids with records that nothing needs: of own tasks deleted, and of animals that are gone. */
export function sinTarea(
  ids: Iterable<string>,
  {
    catalogo,
    propias,
    mascotas,
  }: Record<'catalogo' | 'propias', readonly Tarea[]> & { mascotas: readonly { id: string }[] },
): string[] {
  const hay = new Set([...catalogo, ...propias].map(({ id }) => id));
  // A task that its animal does without for a while goes on where it stood.
  const viven = new Set(mascotas.map(({ id }) => id));
  return [...new Set(ids)].filter(id =>
    id.startsWith('masc:') ? !viven.has(id.split(':')[1] ?? '') : id.startsWith('tp') && !hay.has(id),
  );
}

/**
 * A last time that spreads the tasks over their cycles by their position, so that they are not all overdue. Nobody
 * did them then.
 */
function semilla(n: number, frec: number, hoy: string): HechaTarea {
  const salto = Math.min(frec - 1, Math.round((frec * ((n * 7) % 11)) / 11));
  return { ultima: sumaDias(hoy, -Math.max(1, frec - salto)), movida: true };
}

/** The first records of a new home. None as soon as any task but a pet's has a record. */
export function semillasDeCasa(
  tareas: readonly Tarea[],
  registros: Registros,
  frecDe: FrecDe,
  hoy: string,
): Registros {
  if (tareas.some(({ id }) => !id.startsWith('masc:') && registros[id])) return {};
  return Object.fromEntries(
    tareas.flatMap(({ id, encadenada, meses }, n) =>
      registros[id] || encadenada || meses?.length ? [] : [[id, semilla(n, frecDe(id), hoy)]],
    ),
  );
}

/** The records of the pet tasks that have none. */
export const semillasDeMascotas = (
  tareas: readonly Tarea[],
  registros: Registros,
  frecDe: FrecDe,
  hoy: string,
): Registros =>
  Object.fromEntries(
    tareas.flatMap(({ id }, n) => (registros[id] ? [] : [[id, semilla(n, frecDe(id), hoy)]])),
  );

/** The records of the own tasks that have none: first due on the day chosen. */
export const semillasPropias = (
  tareas: readonly Tarea[],
  registros: Registros,
  frecDe: FrecDe,
  hoy: string,
  atras?: CuentaAtras,
): Registros =>
  Object.fromEntries(
    tareas.flatMap(({ id, encadenada, empieza }) =>
      registros[id] || encadenada
        ? []
        : [[id, mover(null, empieza && empieza > hoy ? empieza : hoy, frecDe(id), atras)]],
    ),
  );

/** The days done with one more, the newest `limite`. */
export const apuntaHecha = (
  hechas: readonly string[] | null | undefined,
  dia: string,
  limite = 12,
): string[] => [...new Set([...(hechas ?? []), dia])].sort().slice(-limite);

/** The record once done that day: the count starts from when it was really done. */
export const marcar = (registro: HechaTarea | null | undefined, dia: string): HechaTarea => ({
  ultima: dia,
  hechas: apuntaHecha(registro?.hechas, dia),
});

/** The record that makes the task due on a day, which is not doing it. `atras` skips the days away from home. */
export function mover(
  registro: HechaTarea | null | undefined,
  dia: string,
  frec: number,
  atras = sinViajes,
): HechaTarea {
  const ultima = atras(dia, frec);
  const hechas = registro?.hechas ?? [];
  return { ultima, hechas, ...(hechas.includes(ultima) ? {} : { movida: true as const }) };
}

/** The record without that day: due on it again. */
export const desmarcar = (
  registro: HechaTarea | null | undefined,
  dia: string,
  frec: number,
  atras?: CuentaAtras,
): HechaTarea => mover({ hechas: (registro?.hechas ?? []).filter(hecha => hecha !== dia) }, dia, frec, atras);

/** The record of a task skipped this time: it counts as done today, but not among the days done. */
export const saltar = (registro: HechaTarea | null | undefined, hoy: string): HechaTarea => ({
  ultima: hoy,
  hechas: registro?.hechas ?? [],
});
