// A slice taken apart into its entries, and what was last agreed on about each of them.

import { esMapa, type Mapa } from '../../mapa';
import type { LineaCompra } from '../../tipos/compra';
import type { Huellas } from '../../tipos/hogar';
import { quienLosDa } from '../ambos';
import { estable } from '../huella';
import { dice, huellaDe } from './contenido';

export const idDe = (uno: { id?: unknown }): string =>
  typeof uno?.id === 'string' || typeof uno?.id === 'number' ? String(uno.id) : '';

/** A line of the shopping is known by its product, else by its name, by its batch and by who alone asks for it. */
export function claveCompra({ p, nombre, tanda, pide }: Partial<LineaCompra>): string {
  const suya = String(p || nombre || '')
    .toLowerCase()
    .trim();
  return suya && `${suya}${tanda ? `#${tanda}` : ''}${pide ? `@${pide}` : ''}`;
}

/** Each under its name; those called alike are numbered, and those without a name left out. */
export function porNombre<T>(lista: readonly T[], nombre: (uno: T) => string): Map<string, T> {
  const veces = new Map<string, number>();
  const todas = new Map<string, T>();
  for (const uno of lista) {
    const suyo = nombre(uno);
    const vez = (veces.get(suyo) ?? 0) + 1;
    veces.set(suyo, vez);
    if (suyo) todas.set(vez > 1 ? `${suyo} ${vez}` : suyo, uno);
  }
  return todas;
}

/** What tells an entry of a list from the others: its id, a line's product, the day that it is of, else all it holds. */
function quien(uno: unknown): string {
  if (!esMapa(uno)) return estable(uno);
  if (idDe(uno)) return idDe(uno);
  if ('cant' in uno) return claveCompra(uno);
  const dia = uno.iso ?? uno.fecha;
  return dia ? estable([dia, uno.que]) : estable(uno);
}

type Entradas = Map<string, unknown>;

/** How a slice is taken apart. */
export interface Corte {
  /** So many levels down, each entry has a fingerprint of its own; what lies deeper goes whole. */
  hondo: number;
  /** An entry may hold null, which is not the same as not being there. */
  conNulos?: true;
  /** What is missing was not removed by anybody. */
  nadieQuita?: true;
  /** The slice in whose entries some fields say one thing together. */
  juntos?: string;
}

export const entradasDe = (valor: object, { conNulos }: Pick<Corte, 'conNulos'> = {}): Entradas =>
  Array.isArray(valor)
    ? porNombre<unknown>(valor, quien)
    : new Map(Object.entries(valor).filter(([k, x]) => dice(k, x) || (conNulos && x === null)));

export function huellasDe(valor: unknown, corte: Corte, hondo = corte.hondo): Huellas | undefined {
  if (valor === undefined) return undefined;
  if (!hondo || typeof valor !== 'object' || valor === null) return huellaDe(valor);
  const suyas = [...entradasDe(valor, corte)].map(([k, x]) => [k, huellasDe(x, corte, hondo - 1)] as const);
  return Object.fromEntries(suyas) as Huellas;
}

export const hija = (huellas: Huellas | undefined, clave: string): Huellas | undefined =>
  typeof huellas === 'object' && Object.hasOwn(huellas, clave) ? huellas[clave] : undefined;

/** From then on nobody has agreed on that entry. */
export function olvidaHuella(huellas: Huellas | undefined, ...ruta: string[]) {
  const [clave = '', ...resto] = ruta;
  if (typeof huellas !== 'object') return;
  if (resto.length) olvidaHuella(hija(huellas, clave), ...resto);
  else delete huellas[clave];
}

export function iguales(a: Huellas | undefined, b: Huellas | undefined): boolean {
  if (typeof a !== 'object' || typeof b !== 'object') return a === b;
  const claves = Object.keys(a);
  return claves.length === Object.keys(b).length && claves.every(k => iguales(a[k], hija(b, k)));
}

/**
 * The entries of a list as they were called when both sides agreed. Where somebody has taken away the first of two cartons
 * of milk, the other must not pass for it.
 */
function comoSeLlamaban(valor: object, acordado: Huellas | undefined, corte: Corte, hondo: number): Entradas {
  const entradas = entradasDe(valor, corte);
  if (!Array.isArray(valor) || typeof acordado !== 'object') return entradas;
  for (const segunda of Object.keys(acordado)) {
    const primera = segunda.endsWith(' 2') ? segunda.slice(0, -2) : '';
    const queda = entradas.get(primera);
    if (queda === undefined || entradas.has(segunda)) continue;
    const suya = huellasDe(queda, corte, hondo - 1);
    if (iguales(suya, hija(acordado, primera)) || !iguales(suya, hija(acordado, segunda))) continue;
    entradas.delete(primera);
    entradas.set(segunda, queda);
  }
  return entradas;
}

const monta = (entradas: Entradas, comoEste: object): object =>
  Array.isArray(comoEste) ? [...entradas.values()] : Object.fromEntries(entradas);

/**
 * Both versions, each with what only the other side has touched since the fingerprints were taken: what was added,
 * changed or removed there. What is still different has been touched on both sides.
 */
export function ponerAlDia(
  acordado: Huellas | undefined,
  local: unknown,
  remoto: unknown,
  corte: Corte,
  hondo = corte.hondo,
): [local: unknown, remoto: unknown] {
  const [suyas, otras] = [huellasDe(local, corte, hondo), huellasDe(remoto, corte, hondo)];
  if (iguales(suyas, otras) || iguales(otras, acordado)) return [local, local];
  if (iguales(suyas, acordado)) return [remoto, remoto];
  const juntos = [local, remoto];
  if (!hondo || !(juntos.every(Array.isArray) || juntos.every(esMapa))) return [local, remoto];
  const deEste = (lado: unknown) => comoSeLlamaban(lado as object, acordado, corte, hondo);
  const [mias, ajenas] = [deEste(local), deEste(remoto)];
  const comoEra = (uno: Mapa, campo: string) =>
    iguales(hija(uno === local ? suyas : otras, campo), hija(acordado, campo));
  const dan = quienLosDa(corte.juntos ?? '', Object(local), Object(remoto), comoEra);
  for (const clave of new Set([...mias.keys(), ...ajenas.keys()])) {
    const falta = !mias.has(clave) || !ajenas.has(clave);
    if (falta && corte.nadieQuita && hondo === corte.hondo) continue;
    const da = dan.get(clave);
    const [mia, ajena] = da
      ? [da[clave], da[clave]]
      : ponerAlDia(hija(acordado, clave), mias.get(clave), ajenas.get(clave), corte, hondo - 1);
    for (const [entradas, valor] of [
      [mias, mia],
      [ajenas, ajena],
    ] as const)
      if (valor === undefined) entradas.delete(clave);
      else entradas.set(clave, valor);
  }
  return [monta(mias, local as object), monta(ajenas, remoto as object)];
}
