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
  const producto = String(p || nombre || '')
    .toLowerCase()
    .trim();
  return producto && `${producto}${tanda ? `#${tanda}` : ''}${pide ? `@${pide}` : ''}`;
}

/** Each under its name; those called alike are numbered, and those without a name left out. */
export function porNombre<T>(lista: readonly T[], nombre: (uno: T) => string): Map<string, T> {
  const veces = new Map<string, number>();
  const todos = new Map<string, T>();
  for (const entrada of lista) {
    const base = nombre(entrada);
    const vez = (veces.get(base) ?? 0) + 1;
    veces.set(base, vez);
    if (base) todos.set(vez > 1 ? `${base} ${vez}` : base, entrada);
  }
  return todos;
}

/**
 * What tells a record of a list from the others: its id, else the day that it is of and its words, for its figures may be
 * corrected. Empty when it has neither.
 */
export function nombreDe(registro: Mapa): string {
  const dia = registro.iso ?? registro.fecha;
  if (idDe(registro) || !dia) return idDe(registro);
  const campos = Object.keys(registro).sort();
  const palabras = campos.map(campo => registro[campo]).filter(x => typeof x === 'string' && x !== dia);
  return estable([dia, palabras.join('\n') || undefined]);
}

function claveEnLista(entrada: unknown): string {
  if (!esMapa(entrada)) return estable(entrada);
  const esCompra = 'cant' in entrada && !idDe(entrada);
  return esCompra ? claveCompra(entrada) : nombreDe(entrada) || estable(entrada);
}

type Entradas = Map<string, unknown>;

/** How a slice is taken apart. */
export interface Corte {
  /** How many levels down each entry has a fingerprint of its own; what lies deeper goes whole. */
  hondo: number;
  /** An entry may hold null, which is not the same as not being there. */
  conNulos?: true;
  /** What is missing was not removed by anybody. */
  nadieQuita?: true;
  /** The slice in whose entries some fields say one thing together. */
  juntos?: string;
}

const entradasDe = (valor: object, { conNulos }: Pick<Corte, 'conNulos'> = {}): Entradas =>
  Array.isArray(valor)
    ? porNombre<unknown>(valor, claveEnLista)
    : new Map(Object.entries(valor).filter(([k, x]) => dice(k, x) || (conNulos && x === null)));

export function huellasDe(valor: unknown, corte: Corte, hondo = corte.hondo): Huellas | undefined {
  if (valor === undefined) return undefined;
  if (!hondo || typeof valor !== 'object' || valor === null) return huellaDe(valor);
  return Object.fromEntries(
    [...entradasDe(valor, corte)].map(([clave, entrada]) => [clave, huellasDe(entrada, corte, hondo - 1)]),
  ) as Huellas;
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
export function comoSeLlamaban(
  entradas: Entradas,
  antes: Iterable<string>,
  eraEsa: (uno: unknown, clave: string) => boolean,
): Entradas {
  let conSuNombre = entradas;
  for (const segunda of antes) {
    const primera = segunda.endsWith(' 2') ? segunda.slice(0, -2) : '';
    const queda = conSuNombre.get(primera);
    if (queda === undefined || conSuNombre.has(segunda)) continue;
    if (eraEsa(queda, primera) || !eraEsa(queda, segunda)) continue;
    conSuNombre = new Map([...conSuNombre].map(([clave, uno]) => [clave === primera ? segunda : clave, uno]));
  }
  return conSuNombre;
}

const montar = (entradas: Entradas, comoEste: object): object =>
  Array.isArray(comoEste) ? [...entradas.values()] : Object.fromEntries(entradas);

const poner = (entradas: Entradas, clave: string, valor: unknown) =>
  valor === undefined ? entradas.delete(clave) : entradas.set(clave, valor);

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
  const [aqui, alli] = [huellasDe(local, corte, hondo), huellasDe(remoto, corte, hondo)];
  if (iguales(aqui, alli) || iguales(alli, acordado)) return [local, local];
  if (iguales(aqui, acordado)) return [remoto, remoto];
  const sonListas = Array.isArray(local) && Array.isArray(remoto);
  if (!hondo || !(sonListas || (esMapa(local) && esMapa(remoto)))) return [local, remoto];

  // Both sides have touched something in it: each entry is looked at by itself.
  const eraEsa = (entrada: unknown, clave: string) =>
    iguales(huellasDe(entrada, corte, hondo - 1), hija(acordado, clave));
  const entradas = (valor: object) =>
    sonListas
      ? comoSeLlamaban(entradasDe(valor, corte), Object.keys(Object(acordado)), eraEsa)
      : entradasDe(valor, corte);
  const [locales, remotas] = [entradas(local), entradas(remoto)];
  const comoEra = (lado: unknown, campo: string) =>
    iguales(hija(lado === local ? aqui : alli, campo), hija(acordado, campo));
  const juntos = quienLosDa(corte.juntos ?? '', Object(local), Object(remoto), comoEra);
  for (const clave of new Set([...locales.keys(), ...remotas.keys()])) {
    const falta = !locales.has(clave) || !remotas.has(clave);
    if (falta && corte.nadieQuita && hondo === corte.hondo) continue;
    const lado = juntos.get(clave);
    const [deAqui, deAlli] = lado
      ? [lado[clave], lado[clave]]
      : ponerAlDia(hija(acordado, clave), locales.get(clave), remotas.get(clave), corte, hondo - 1);
    poner(locales, clave, deAqui);
    poner(remotas, clave, deAlli);
  }
  return [montar(locales, local), montar(remotas, remoto)];
}
