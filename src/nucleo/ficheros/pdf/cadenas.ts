// The strings of a PDF: "(text)" and "<hexadecimal>".

import { deHexa } from './filtros';

export interface Cadena {
  bytes: ArrayLike<number>;
  /** What follows the string. */
  fin: number;
}

const ABRE = 40;
const CIERRA = 41;
const ESCAPE = 92;
const SALTO = 10;

const ESCAPES = new Map([...'nrtbf'].map((letra, i) => [letra.charCodeAt(0), [10, 13, 9, 8, 12][i]!]));

/** A plain list is faster for the few letters that strings have; a huge one would take eight times its size. */
const lista = (largo: number): number[] | Uint8Array => (largo < 4096 ? [] : new Uint8Array(largo));

function leeHexa(texto: string, i: number): Cadena | null {
  const cierre = texto.indexOf('>', i);
  if (cierre < 0) return null;
  const bytes = lista(cierre - i);
  let n = 0;
  let alta = -1;
  for (let k = i + 1; k < cierre; k++) {
    const cifra = deHexa(texto.charCodeAt(k));
    if (cifra < 0) continue;
    if (alta >= 0) bytes[n++] = alta * 16 + cifra;
    alta = alta < 0 ? cifra : -1;
  }
  if (alta >= 0) bytes[n++] = alta * 16;
  return { bytes: n < bytes.length ? bytes.slice(0, n) : bytes, fin: cierre + 1 };
}

/** Where the ")" stands that closes the "(" at `i`, or -1. */
function cierreDe(texto: string, i: number): number {
  let hondo = 0;
  for (let k = i; k < texto.length; k++) {
    const c = texto.charCodeAt(k);
    if (c === ESCAPE) k++;
    else if (c === ABRE) hondo++;
    else if (c === CIERRA && --hondo === 0) return k;
  }
  return -1;
}

const esOctal = (c: number): boolean => c >= 48 && c <= 55;

function leeLiteral(texto: string, i: number): Cadena | null {
  const cierre = cierreDe(texto, i);
  if (cierre < 0) return null;
  const bytes = lista(cierre - i);
  let n = 0;
  for (let k = i + 1; k < cierre; k++) {
    let c = texto.charCodeAt(k);
    if (c === ESCAPE) {
      c = texto.charCodeAt(++k);
      if (c === SALTO) continue;
      if (esOctal(c)) {
        let valor = c - 48;
        for (let cifra = 1; cifra < 3 && esOctal(texto.charCodeAt(k + 1)); cifra++)
          valor = valor * 8 + texto.charCodeAt(++k) - 48;
        c = valor & 0xff;
      } else c = ESCAPES.get(c) ?? c;
    }
    bytes[n++] = c;
  }
  return { bytes: n < bytes.length ? bytes.slice(0, n) : bytes, fin: cierre + 1 };
}

/** The string that begins at `i`, or null when none does or it never ends. */
export function leeCadena(texto: string, i: number): Cadena | null {
  if (texto[i] === '(') return leeLiteral(texto, i);
  return texto[i] === '<' && texto[i + 1] !== '<' ? leeHexa(texto, i) : null;
}

/**
 * Marks the "(" from `desde` on that no ")" closes, one bit for each character. Reading each of them to the end
 * of the text to find that out would cost the square of its length.
 */
export function sinCerrar(texto: string, desde: number): (i: number) => boolean {
  const marcas = new Uint8Array((texto.length >> 3) + 1);
  let cierres = 0;
  for (let i = texto.length - 1; i >= desde; i--) {
    const c = texto.charCodeAt(i);
    if (c !== ABRE && c !== CIERRA) continue;
    let barras = i;
    while (barras > desde && texto.charCodeAt(barras - 1) === ESCAPE) barras--;
    const escapado = (i - barras) % 2 === 1;
    if (c === ABRE && !cierres) marcas[i >> 3]! |= 1 << (i & 7);
    else if (!escapado) cierres += c === CIERRA ? 1 : -1;
  }
  return i => (marcas[i >> 3]! & (1 << (i & 7))) !== 0;
}
