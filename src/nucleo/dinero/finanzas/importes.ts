import { type Centimos, centimos, type Euros } from '../../tipos/dinero';

/** To the nearest whole number, halves towards plus infinity; never minus zero. */
export const redondea = (n: number): number => Math.round(n) + 0;

/** Euros to cents. What does not read as a plain number (a decimal comma, say) gives 0. */
export function aCents(eur: unknown): Centimos {
  const cents = redondea(Number(eur) * 100);
  return centimos(Number.isFinite(cents) ? cents : 0);
}

export const aEuros = (cents: unknown): Euros => redondea(Number(cents)) / 100;

/** The whole cents of a stored amount; absent or not a number counts 0. */
export const enCents = (valor: unknown): Centimos => centimos(redondea(Number(valor)) || 0);

/** Sum in cents; an absent or non-numeric amount counts 0. */
export function suma<T>(lista: Iterable<T>, importe: (x: T) => number | null | undefined): Centimos {
  let total = 0;
  for (const x of lista) total += Number(importe(x)) || 0;
  return centimos(total);
}

/** Whole percentage. The quotient goes first: 29 of 200 is 14, not 15. */
export const porCiento = (parte: number, total: number): number => redondea((parte / total) * 100);

/** Percentage with one decimal, halves up; null without a total to take it of. */
export const porCientoFino = (parte: number, total: number): number | null =>
  total ? redondea((parte / total) * 1000) / 10 : null;

/** The upper of the two middle values when the count is even; 0 for none. */
export const mediana = (valores: readonly number[]): Centimos =>
  centimos(new Float64Array(valores).sort()[Math.floor(valores.length / 2)] ?? 0);
