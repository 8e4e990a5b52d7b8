// What two values hold, whatever way they took: the cloud returns fields in an order of its own, and what was not there as null.

import type { Mapa } from '../../mapa';
import { huellaDeTexto } from '../huella';

/** Fields that are null where there is none, and not left out. */
const CON_NULO = ['p', 'anio', 'movId'];
/** Whether a field is there at all. */
export const dice = (campo: string, v: unknown): boolean =>
  v !== undefined && (v !== null || CON_NULO.includes(campo));

/** Nothing written down: null, the empty text, a list or a record without anything in it. */
export const vacio = (v: unknown): boolean =>
  v == null || v === '' || (typeof v === 'object' && !Object.keys(v).length);

/**
 * A text that is the same for the same content: fields by name, without those that say nothing. Each pass reads
 * thousands of records with it, so that it is no JSON: a text goes behind its length.
 */
function contenido(v: unknown): string {
  if (typeof v === 'string') return `${v.length}:${v}`;
  if (typeof v !== 'object' || v === null) return `${v};`;
  if (Array.isArray(v)) return `[${v.map(contenido).join('')}]`;
  const mapa = v as Mapa;
  let texto = '{';
  for (const k of Object.keys(mapa).sort()) if (mapa[k] != null) texto += `${k}=${contenido(mapa[k])}`;
  return `${texto}}`;
}

export const huellaDe = (v: unknown): string => huellaDeTexto(contenido(v));
export const mismo = (a: unknown, b: unknown): boolean => a === b || contenido(a) === contenido(b);
