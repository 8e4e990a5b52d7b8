// The typefaces of a written PDF: a TrueType font embedded whole, or the viewer's own Helvetica.

import { CP1252 } from './glifos';

/** Byte of each character beyond Latin-1 that Windows-1252 has. */
const BYTE_DE = new Map([...CP1252].map(([byte, letra]) => [letra, byte]));

/** Widths of Helvetica from the blank on, in thousandths. */
const HELVETICA = [
  '278 278 355 556 556 889 667 191 333 333 389 584 278 333 278 278 556 556 556 556 556 556 556 556 556 556 278 278',
  '584 584 584 556 1015 667 667 722 722 667 611 778 722 278 500 667 556 833 722 778 667 778 722 667 611 722 667',
  '944 667 667 611 278 278 278 469 556 333 556 556 500 556 556 278 556 556 222 222 500 222 833 556 556 556 556 333',
  '500 278 556 500 722 500 500 500 334 260 334 584 0 556 0 222 556 333 1000 556 556 333 1000 667 333 1000 0 611 0',
  '0 222 222 333 333 350 556 1000 333 1000 500 333 944 0 500 667 278 333 556 556 556 556 260 556 333 737 370 556',
  '584 333 737 333 400 584 333 333 333 556 537 278 333 333 365 556 834 834 834 611 667 667 667 667 667 667 1000',
  '722 667 667 667 667 278 278 278 278 722 722 778 778 778 778 778 584 778 722 722 722 722 667 667 611 556 556 556',
  '556 556 556 889 500 556 556 556 556 278 278 278 278 556 556 556 556 556 556 556 584 611 556 556 556 556 500 556',
  '500',
]
  .join(' ')
  .split(' ')
  .map(Number);

export interface Letra {
  /** Width of each byte, in thousandths of the size; 0 for what the font lacks. */
  anchos: readonly number[];
  /** Only of an embedded font. */
  fichero?: Uint8Array;
  descriptor?: string;
}

export const helvetica: Letra = { anchos: [...Array<number>(32).fill(0), ...HELVETICA] };

const unicodeDe = (byte: number): number => CP1252.get(byte)?.codePointAt(0) ?? byte;

/** Reads what a PDF must say of a TrueType font. It raises on anything else. */
export function leerLetra(fichero: Uint8Array): Letra {
  const v = new DataView(fichero.buffer, fichero.byteOffset, fichero.byteLength);
  const tablas = new Map<string, number>();
  for (let i = 0; i < v.getUint16(4); i++) {
    const fila = 12 + 16 * i;
    tablas.set(String.fromCharCode(...fichero.subarray(fila, fila + 4)), v.getUint32(fila + 8));
  }
  const tabla = (nombre: string): number => {
    const donde = tablas.get(nombre);
    if (donde === undefined) throw new Error(`a la letra le falta la tabla ${nombre}`);
    return donde;
  };
  const [head, hhea, hmtx, cmap] = [tabla('head'), tabla('hhea'), tabla('hmtx'), tabla('cmap')];
  const mil = 1000 / v.getUint16(head + 18);
  const medida = (i: number): number => Math.round(v.getInt16(i) * mil);

  /** The subtable of Unicode characters, in segments. */
  let segmentos = 0;
  for (let i = 0; i < v.getUint16(cmap + 2); i++) {
    const fila = cmap + 4 + 8 * i;
    const aqui = cmap + v.getUint32(fila + 4);
    if ([0, 3].includes(v.getUint16(fila)) && v.getUint16(aqui) === 4) segmentos = aqui;
  }
  if (!segmentos) throw new Error('la letra no dice qué signos tiene');
  const glifo = (codigo: number): number => {
    const n = v.getUint16(segmentos + 6);
    for (let k = 0; k < n; k += 2) {
      const fin = segmentos + 14 + k;
      if (codigo > v.getUint16(fin)) continue;
      const [inicio, delta, salto] = [fin + 2 + n, fin + 2 + 2 * n, fin + 2 + 3 * n];
      const desde = v.getUint16(inicio);
      if (codigo < desde) return 0;
      const desvio = v.getUint16(salto);
      if (!desvio) return (codigo + v.getUint16(delta)) & 0xffff;
      const indice = v.getUint16(salto + desvio + 2 * (codigo - desde));
      return indice && (indice + v.getUint16(delta)) & 0xffff;
    }
    return 0;
  };
  const conAncho = v.getUint16(hhea + 34);
  const anchos = Array.from({ length: 256 }, (_, byte) => {
    const indice = byte < 32 ? 0 : glifo(unicodeDe(byte));
    return indice && Math.round(v.getUint16(hmtx + 4 * Math.min(indice, conAncho - 1)) * mil);
  });
  const caja = [36, 38, 40, 42].map(lado => medida(head + lado)).join(' ');
  const [sube, baja] = [medida(hhea + 4), medida(hhea + 6)];
  return {
    anchos,
    fichero,
    descriptor: `/Flags 32 /FontBBox [${caja}] /ItalicAngle 0 /Ascent ${sube} /Descent ${baja} /CapHeight ${Math.round(sube * 0.7)} /StemV 80`,
  };
}

/** Letters that do not take apart into a plain one and its mark. */
const LLANAS: Readonly<Record<string, string>> = { Ł: 'L', ł: 'l', Đ: 'D', đ: 'd', Ħ: 'H', ħ: 'h', ı: 'i' };

/**
 * The bytes of a text. What the font lacks becomes its plain letter or, like an emoji, is left out: never another
 * sign.
 */
export function enBytes(texto: string, { anchos }: Letra): number[] {
  const byte = (letra: string): number => {
    const codigo = letra.codePointAt(0)!;
    const posible =
      BYTE_DE.get(letra) ?? ((codigo >= 32 && codigo < 127) || (codigo >= 160 && codigo < 256) ? codigo : 0);
    return anchos[posible] ? posible : 0;
  };
  const bytes: number[] = [];
  for (const letra of texto.normalize('NFC').replace(/\s/gu, ' ')) {
    const escrito = byte(letra) || byte(LLANAS[letra] ?? letra.normalize('NFD')[0]!);
    if (escrito) bytes.push(escrito);
  }
  return bytes;
}
