// From the bytes of a string to its text. They are mostly numbers of glyphs, which only the font's own map
// translates.

export interface MapaGlifos {
  /** Code → text. */
  mapa: Map<number, string>;
  /** How many bytes one code takes. */
  bytes: number;
  /** How wide the letter of a code is, in thousandths of its height. */
  ancho?: (codigo: number) => number;
}

const POR_RANGO = 65_536;
const POR_FUENTE = 1_000_000;

// biome-ignore format: in the order of the bytes from 0x80; the blanks are unassigned.
const DESDE_80 = [
  '€', '', '‚', 'ƒ', '„', '…', '†', '‡', 'ˆ', '‰', 'Š', '‹', 'Œ', '', 'Ž', '',
  '', '‘', '’', '“', '”', '•', '–', '—', '˜', '™', 'š', '›', 'œ', '', 'ž', 'Ÿ',
];

/** Windows-1252 from 0x80 to 0x9F. */
export const CP1252: ReadonlyMap<number, string> = new Map(
  DESDE_80.flatMap((letra, i): [number, string][] => (letra ? [[0x80 + i, letra]] : [])),
);

const LETRAS = Array.from({ length: 256 }, (_, byte) =>
  byte >= 0x80 && byte <= 0x9f ? (CP1252.get(byte) ?? '') : String.fromCharCode(byte),
);

/** The empty text for the five bytes that Windows-1252 leaves unassigned. */
export const deCP1252 = (caracter: string): string => LETRAS[caracter.charCodeAt(0)] ?? caracter;

/** What stands between each pair of marks. */
function* bloques(texto: string, abre: string, cierra: string): Generator<string> {
  for (let i = texto.indexOf(abre); i >= 0; i = texto.indexOf(abre, i)) {
    const fin = texto.indexOf(cierra, i);
    if (fin < 0) return;
    yield texto.slice(i + abre.length, fin);
    i = fin;
  }
}

const HEXA = '<([\\da-f\\s]*)>';
const CADENAS = new RegExp(HEXA, 'gi');
const PARES = new RegExp(`${HEXA}\\s*${HEXA}`, 'gi');
const LISTAS = new RegExp(`${HEXA}\\s*${HEXA}\\s*\\[([^\\][]*)\\]`, 'gi');
const TERNAS = new RegExp(`${HEXA}\\s*${HEXA}\\s*${HEXA}`, 'gi');

const numero = (hexa: string): number => Number.parseInt(hexa.replace(/\s+/g, ''), 16);

/** Four digits, one UTF-16 unit: a ligature gives several letters. */
const deUtf16 = (hexa: string): string =>
  (hexa.replace(/\s+/g, '').match(/.{4}/g) ?? [])
    .map(unidad => String.fromCharCode(Number.parseInt(unidad, 16)))
    .join('');

/** Reads a font's glyph map, of at most `tope` codes. */
export function leeCMap(texto: string, tope = POR_FUENTE): MapaGlifos {
  const mapa = new Map<number, string>();
  let quedan = tope;
  const pon = (codigo: number, letra: string) => {
    if (quedan-- > 0 && !Number.isNaN(codigo)) mapa.set(codigo, letra);
  };

  for (const bloque of bloques(texto, 'beginbfchar', 'endbfchar'))
    for (const [, de, a] of bloque.matchAll(PARES)) pon(numero(de!), deUtf16(a!));

  for (const bloque of bloques(texto, 'beginbfrange', 'endbfrange')) {
    for (const [, de, , lista] of bloque.matchAll(LISTAS)) {
      let codigo = numero(de!);
      for (const [, a] of lista!.matchAll(CADENAS)) pon(codigo++, deUtf16(a!));
    }
    // Without the lists, whose first strings would read as a range.
    for (const [, de, hasta, base] of bloque.replace(LISTAS, ' ').matchAll(TERNAS)) {
      const inicio = numero(de!);
      const primera = numero(base!);
      const cuantos = Math.min(numero(hasta!) - inicio + 1, POR_RANGO, quedan);
      for (let k = 0; k < cuantos; k++) pon(inicio + k, String.fromCharCode(primera + k));
    }
  }

  const [espacio] = bloques(texto, 'begincodespacerange', 'endcodespacerange');
  const codigo = espacio && new RegExp(HEXA, 'i').exec(espacio)?.[1]?.replace(/\s+/g, '');
  const ancho = () => {
    for (const usado of mapa.keys()) if (usado > 255) return 2;
    return 1;
  };
  return { mapa, bytes: codigo ? Math.max(1, Math.round(codigo.length / 2)) : ancho() };
}

/** How wide a string is, in thousandths of a letter's height. */
export function anchoDe(bytes: ArrayLike<number>, glifos?: MapaGlifos | null): number {
  const { bytes: paso = 1, ancho = () => 500 } = glifos ?? {};
  let total = 0;
  for (let i = 0; i + paso <= bytes.length; i += paso) {
    let codigo = 0;
    for (let k = 0; k < paso; k++) codigo = codigo * 256 + bytes[i + k]!;
    total += ancho(codigo);
  }
  return total;
}

/** In pieces: a text grown letter by letter takes thirty times its size until it is read. */
const TROZO = 4096;

/**
 * Many fonts only map their ligatures: what is left are letters. Of two-byte codes a missing one gives nothing: a
 * mark in its place would spoil the amounts.
 */
export function aTexto(bytes: ArrayLike<number>, glifos?: MapaGlifos | null): string {
  const conMapa = !!glifos?.mapa.size;
  const ancho = conMapa ? glifos.bytes : 1;
  let texto = '';
  let letras: string[] = [];
  for (let i = 0; i + ancho <= bytes.length; i += ancho) {
    let codigo = 0;
    for (let k = 0; k < ancho; k++) codigo = codigo * 256 + bytes[i + k]!;
    const esLetra = !conMapa || (ancho === 1 && codigo >= 32);
    letras.push(
      (conMapa ? glifos.mapa.get(codigo) : undefined) ?? (esLetra ? LETRAS[codigo] : undefined) ?? '',
    );
    if (letras.length === TROZO) {
      texto += letras.join('');
      letras = [];
    }
  }
  return texto + letras.join('');
}
