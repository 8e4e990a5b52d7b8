// What the last month of a home says of itself. What is not known gives null, and no figure.

import { ritmoReal } from '../casa/tareas';
import { sumaDias } from '../fechas';
import type { HechaTarea, Tarea } from '../tipos/casa';
import type { Plan, Receta } from '../tipos/comida';
import type { Noche, PorDia } from '../tipos/cuidados';

/** How many days it looks back. */
export const MES_DESDE = 30;

/** Whether there is history enough to look back on: a week of plan is no month. */
export const hayHistoria = ({
  tareas,
  plan,
  compras,
}: {
  tareas: Readonly<Record<string, HechaTarea>>;
  plan: Plan;
  compras: readonly unknown[];
}): boolean =>
  Object.values(tareas).some(({ hechas = [] }) => hechas.length >= 3) ||
  Object.keys(plan).length > 20 ||
  compras.length >= 2;

export interface MasLenta {
  t: Tarea;
  /** Days from one time to the next: as they were, and as they should be. */
  cada: number;
  frec: number;
}

/** The task done the latest for its frequency. What comes after another task has none to change. */
export function laMasLenta(
  tareas: readonly Tarea[],
  {
    hechasDe,
    frecDe,
  }: { hechasDe: (id: string) => readonly string[] | undefined; frecDe: (id: string) => number },
): MasLenta | null {
  const lentas = tareas.flatMap((t): MasLenta[] => {
    const frec = frecDe(t.id);
    const ritmo = t.encadenada ? null : ritmoReal(hechasDe(t.id), frec, t.meses);
    return ritmo?.holgado ? [{ t, cada: ritmo.cada, frec }] : [];
  });
  return lentas.toSorted((a, b) => b.cada - b.frec - (a.cada - a.frec))[0] ?? null;
}

const DIAS_RECETAS = 90;

/** How many dishes the menu has left out for three months; null while it is too short to tell, or when they are few. */
export function sinCocinar(recetas: readonly Receta[], plan: Plan, hoy: string): number | null {
  const desde = sumaDias(hoy, -DIAS_RECETAS);
  const dias = Object.entries(plan).filter(([iso]) => iso >= desde);
  const usadas = new Set(dias.flatMap(([, dia]) => Object.values(dia ?? {}).map(hueco => hueco?.r)));
  const faltan = recetas.filter(({ id, base, componente }) => !base && !componente && !usadas.has(id)).length;
  return dias.length < 60 || faltan < 5 ? null : faltan;
}

/** Minutes asleep a night, over the nights with a reading. */
export function suenoDelMes(
  sueno: PorDia<Noche> | undefined,
  hoy: string,
): { media: number; noches: number } | null {
  const desde = sumaDias(hoy, 1 - MES_DESDE);
  const minutos = Object.entries(sueno ?? {}).flatMap(([iso, noche]) =>
    iso >= desde && iso <= hoy && noche?.min ? noche.min : [],
  );
  const total = minutos.reduce((a, b) => a + b, 0);
  return total > 0 ? { media: Math.round(total / minutos.length), noches: minutos.length } : null;
}
