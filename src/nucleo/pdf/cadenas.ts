// The strings of a PDF: "(text)" and "<hexadecimal>".

import { deHexa } from './filtros';

export interface Cadena {
  bytes: number[];
  /** What follows the string. */
  fin: number;
}

const ABRE = 40;
const CIERRA = 41;
const ESCAPE = 92;
const SALTO = 10;

const ESCAPES: Record<string, number> = { n: 10, r: 13, t: 9, b: 8, f: 12 };

function leeHexa(texto: string, i: number): Cadena | null {
  const cierre = texto.indexOf('>', i);
  if (cierre < 0) return null;
  const bytes: number[] = [];
  let alta = -1;
  for (let k = i + 1; k < cierre; k++) {
    const cifra = deHexa(texto.charCodeAt(k));
    if (cifra < 0) continue;
    if (alta >= 0) bytes.push(alta * 16 + cifra);
    alta = alta < 0 ? cifra : -1;
  }
  if (alta >= 0) bytes.push(alta * 16);
  return { bytes, fin: cierre + 1 };
}

/** The string that begins at `i`, or null when none does or it never ends. */
export function leeCadena(texto: string, i: number): Cadena | null {
  if (texto[i] === '<') return texto[i + 1] === '<' ? null : leeHexa(texto, i);
  if (texto[i] !== '(') return null;
  const bytes: number[] = [];
  let hondo = 1;
  for (let k = i + 1; k < texto.length; k++) {
    const c = texto.charCodeAt(k);
    if (c === ESCAPE) {
      if (++k === texto.length) return null;
      const octal = /^[0-7]{1,3}/.exec(texto.slice(k, k + 3))?.[0];
      if (octal) {
        bytes.push(Number.parseInt(octal, 8) % 256);
        k += octal.length - 1;
      } else if (texto.charCodeAt(k) !== SALTO) {
        bytes.push(ESCAPES[texto[k]!] ?? texto.charCodeAt(k));
      }
      continue;
    }
    if (c === ABRE) hondo++;
    else if (c === CIERRA && --hondo === 0) return { bytes, fin: k + 1 };
    bytes.push(c);
  }
  return null;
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
