import { compara } from './orden';

export type Lista<T> = readonly T[] | null | undefined;

/** The entries that are there: an absent list is empty. Always a new list, free to be sorted. */
export const presentes = <T>(lista: Lista<T>): T[] => (lista ?? []).filter(x => x != null);

/** Groups in the order in which they are first met. */
export function porClave<T, C>(lista: Iterable<T>, clave: (x: T) => C): Map<C, T[]> {
  const grupos = new Map<C, T[]>();
  for (const x of lista) {
    const c = clave(x);
    const grupo = grupos.get(c);
    if (grupo) grupo.push(x);
    else grupos.set(c, [x]);
  }
  return grupos;
}

/** Each distinct value with how often it appears, most frequent first; ties in the order first met. */
export const frecuencias = <T>(valores: Iterable<T>): [T, number][] =>
  [...porClave(valores, x => x)]
    .map(([x, veces]): [T, number] => [x, veces.length])
    .sort((a, b) => b[1] - a[1]);

/** The one that has most; none if none has any. Of equal ones, the first. */
export function elMayor<T>(lista: Iterable<T>, cuanto: (x: T) => number): T | undefined {
  let [mayor, tope]: [T | undefined, number] = [undefined, 0];
  for (const x of lista) {
    const n = cuanto(x);
    if (n > tope) [mayor, tope] = [x, n];
  }
  return mayor;
}

/** Oldest first; equal days keep their order. */
export const porFecha = (a: { fecha?: string }, b: { fecha?: string }): number =>
  compara(a.fecha ?? '', b.fecha ?? '');

export const porIso = (a: { iso: string }, b: { iso: string }): number => compara(a.iso, b.iso);

/** Reads a stored map whose keys are outside texts, by own keys only. */
export const propio = <T>(mapa: Record<string, T> | null | undefined, clave: string): T | undefined =>
  mapa && Object.hasOwn(mapa, clave) ? mapa[clave] : undefined;
