import { difDias } from '../fechas';
import type { Congelado, HuecoId, Objetivos, Porciones, Receta } from '../tipos/comida';

export const AGUANTA_DEFECTO = 3;
/** Days a frozen portion keeps, counted from the day it was cooked. */
export const AGUANTA_CONGELADO = 90;
/** How many of a dish lie in the freezer. */
export const raciones = (congelador: readonly Congelado[], r: string): number =>
  congelador.reduce((suma, entrada) => suma + (entrada.r === r ? entrada.raciones : 0), 0);
export const MAX_COMENSALES = 8;
/** Home meals left in the fridge when the household cooks more and freezes the rest. */
export const NEVERA_CONGELA = 2;

export const comensalesDe = (valor: unknown): number =>
  Math.min(MAX_COMENSALES, Math.max(1, Math.round(Number(valor)) || 1));

/** Days a dish keeps in the fridge once cooked. */
export const aguantaDe = (receta: Receta): number =>
  receta.sobras ? Math.max(1, Number(receta.aguanta) || AGUANTA_DEFECTO) : 0;

export const esDivisible = (receta: Receta): boolean => receta.divisible !== false;

/** Home meals one cooking can cover, at one a day. */
export const comidasQueCaben = (receta: Receta): number => 1 + aguantaDe(receta);

/** Portions go in quarters, rounded up; never minus zero. */
const cuartos = (n: number): number => Math.ceil(n * 4 - 1e-9) / 4 + 0;

export interface PlanRaciones {
  /** Portions cooked. */
  rac: number;
  /** Home meals they feed, that of the day included. */
  comidas: number;
  /** Portions that make no whole meal. */
  sobrantes: number;
  /** Whether those may go into the freezer. */
  congelar: boolean;
  /** Less is cooked than the recipe as written. */
  reducida: boolean;
  /** Times the whole recipe is made. */
  tandas: number;
}

export interface OpcionesRaciones {
  /** Most meals it may cover. */
  tope?: number;
  /** Cook more and freeze. */
  congela?: boolean;
  /** Size of the serving on the cooking day. */
  porcion?: number;
}

/** What cooking a recipe means for so many diners. */
export function planDeRaciones(
  receta: Receta,
  comensales: unknown = 1,
  { tope = Number.POSITIVE_INFINITY, congela = false, porcion = 1 }: OpcionesRaciones = {},
): PlanRaciones {
  const base = receta.raciones || 1;
  const n = comensalesDe(comensales);
  const cabe = Math.max(1, Math.min(comidasQueCaben(receta), tope));
  // The bigger serving is for the cooking day only: leftovers count one portion a diner.
  const extra = cuartos(n * (Math.max(1, Number(porcion) || 1) - 1));
  const comidasDe = (rac: number, techo = cabe) =>
    Math.max(1, Math.min(techo, Math.floor((rac - extra) / n)));

  if (!esDivisible(receta)) {
    const tandas = Math.ceil((n + extra) / base);
    const rac = tandas * base;
    const comidas = comidasDe(rac);
    const sobrantes = cuartos(rac - extra - comidas * n);
    return { rac, comidas, sobrantes, congelar: sobrantes > 0 && !!receta.congela, reducida: false, tandas };
  }

  if (congela && receta.congela && receta.sobras) {
    const tanda = base <= 2 ? 2 * base : base;
    const rac = Math.max(n, Math.floor(tanda / n) * n) + extra;
    const comidas = comidasDe(rac, Math.min(cabe, NEVERA_CONGELA));
    const sobrantes = cuartos(rac - extra - comidas * n);
    if (sobrantes > 0) return { rac, comidas, sobrantes, congelar: true, reducida: rac < base, tandas: 1 };
  }

  const comidas = comidasDe(base);
  const rac = comidas * n + extra;
  return { rac, comidas, sobrantes: 0, congelar: false, reducida: rac < base, tandas: 1 };
}

/** Whether what was cooked on one date is still good on another. */
export function cabeLaSobra(
  origen: string,
  destino: string,
  receta: Receta,
  { congelada = false }: { congelada?: boolean } = {},
): boolean {
  const dias = difDias(origen, destino);
  if (!receta.sobras || !(dias >= 0)) return false;
  return congelada ? !!receta.congela && dias <= AGUANTA_CONGELADO : dias <= aguantaDe(receta);
}

/** How big the serving of a slot is on a day that asks for extra energy; 1 on the others. */
export function porcionDe(
  objetivos: Pick<Objetivos, 'extraKcal'> | null | undefined,
  porciones: Porciones | null | undefined,
  hueco: HuecoId,
): number {
  const extra = Number(objetivos?.extraKcal) || 0;
  if (!(extra > 0) || (porciones?.huecos && !porciones.huecos.includes(hueco))) return 1;
  const alcanzados = (porciones?.escalones ?? []).filter(({ desde = 0 }) => desde <= extra);
  return Math.max(1, ...alcanzados.map(({ factor }) => factor));
}
