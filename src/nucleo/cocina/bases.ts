// How many portions of each base recipe the planned dishes use, and which of them the freezer already holds.

import { HUECOS } from '../comida/huecos';
import type { BuscaReceta, HuecoId, HuecoPlan, Plan } from '../tipos/comida';

/** Frozen portions of a base that spare cooking it. */
const MIN_CONGELADO = 3;

export type Congelador = ReadonlyMap<string, { raciones: number }> | Record<string, { raciones: number }>;

export interface PlatoDeBase {
  iso: string;
  hueco: HuecoId;
  id: string;
  nombre: string;
  raciones: number;
}

export interface Necesidad {
  raciones: number;
  platos: PlatoDeBase[];
  /** The free frozen portions, when they spare cooking it: the list has what more its dishes take. */
  yaHay?: number;
}
export type Necesidades = Map<string, Necesidad>;

/** The active slots of those days, in order. */
export function* huecosDe(
  dias: readonly string[],
  plan: Plan,
): Generator<{ iso: string; hueco: HuecoId; h: HuecoPlan | null | undefined }> {
  for (const iso of dias) for (const hueco of HUECOS) yield { iso, hueco, h: plan[iso]?.[hueco] };
}

function congeladas(congelador: Congelador, id: string): number {
  const entrada =
    congelador instanceof Map
      ? congelador.get(id)
      : Object.hasOwn(congelador, id)
        ? (congelador as Record<string, { raciones: number }>)[id]
        : undefined;
  return Number(entrada?.raciones) || 0;
}

export function basesQueHacenFalta({
  dias,
  plan,
  receta,
  congelador = null,
  minCongelado = MIN_CONGELADO,
  porHacer = false,
}: {
  dias: readonly string[];
  plan: Plan;
  receta: BuscaReceta;
  congelador?: Congelador | null;
  minCongelado?: number;
  /** Without those that a session has made already. */
  porHacer?: boolean;
}): Necesidades {
  const bases: Necesidades = new Map();
  for (const { iso, hueco, h } of huecosDe(dias, plan)) {
    // A leftover spent its base the day it was cooked; a lunch bought at work never used one.
    if (!h?.r || h.sobras || h.porHabitual) continue;
    const r = receta(h.r);
    if (!r) continue;
    const raciones = h.rac || r.raciones || 1;
    for (const id of r.usa_base ?? []) {
      if (porHacer && h.bases?.includes(id)) continue;
      const base = bases.get(id) ?? { raciones: 0, platos: [] };
      base.raciones += raciones;
      base.platos.push({ iso, hueco, id: r.id, nombre: r.nombre, raciones });
      bases.set(id, base);
    }
  }
  if (congelador) {
    for (const [id, base] of bases) {
      const hay = congeladas(congelador, id);
      if (hay >= minCongelado) base.yaHay = hay;
    }
  }
  return bases;
}

/** The bases that have to be cooked. */
export const necesariasDe = (bases: Necesidades | null | undefined): Set<string> =>
  new Set([...(bases ?? [])].filter(([, base]) => !base.yaHay).map(([id]) => id));

export const yaCongeladas = (bases: Necesidades): { id: string; raciones: number; platos: PlatoDeBase[] }[] =>
  [...bases].flatMap(([id, { yaHay, platos }]) => (yaHay ? [{ id, raciones: yaHay, platos }] : []));

/** A text that changes when what the session has to cook changes. */
export const firmaDe = (dias: readonly string[], plan: Plan): string =>
  dias
    .map(iso =>
      [...huecosDe([iso], plan)]
        .map(({ h }) =>
          !h?.r || h.sobras ? '' : `${h.r}:${h.rac ?? ''}${h.enSesion && !h.cocinado ? ':s' : ''}`,
        )
        .join(','),
    )
    .join('|');
