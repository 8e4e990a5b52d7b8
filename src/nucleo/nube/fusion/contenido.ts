// What two values hold, whatever way they took: the cloud returns fields in an order of its own, and what was not there as null.

import { estable, huella } from '../huella';

export type Mapa = Record<string, unknown>;
export const esMapa = (v: unknown): v is Mapa => typeof v === 'object' && v !== null && !Array.isArray(v);
export const nada = (v: unknown): v is null | undefined => v === undefined || v === null;

/** Nothing written down: null, the empty text, a list or a record without anything in it. */
export const vacio = (v: unknown): boolean =>
  nada(v) || v === '' || (typeof v === 'object' && !Object.keys(v).length);

/** A record without the fields that say nothing. */
function sinNulos(v: unknown): unknown {
  if (Array.isArray(v)) return v.map(sinNulos);
  if (!esMapa(v)) return v;
  return Object.fromEntries(Object.entries(v).flatMap(([k, x]) => (nada(x) ? [] : [[k, sinNulos(x)]])));
}

export const huellaDe = (v: unknown): string => huella(sinNulos(v));
export const mismo = (a: unknown, b: unknown): boolean =>
  a === b || estable(sinNulos(a)) === estable(sinNulos(b));
