import type { Html } from './html';

const ENTIDADES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** Any value as text that is safe inside markup, in a text or in an attribute. */
export const esc = (valor: unknown): Html =>
  (valor == null ? '' : String(valor).replace(/[&<>"']/g, signo => ENTIDADES[signo] ?? signo)) as Html;

const formateadores = new Map<string, Intl.NumberFormat>();

/** The number in Spanish, in groups from four digits on and never "-0". Building a formatter is slow: one a form. */
function escrito(valor: number, minimumFractionDigits: number, maximumFractionDigits: number): string {
  const clave = `${minimumFractionDigits} ${maximumFractionDigits}`;
  let formateador = formateadores.get(clave);
  if (!formateador) {
    formateador = new Intl.NumberFormat('es-ES', {
      minimumFractionDigits,
      maximumFractionDigits,
      useGrouping: 'always',
    });
    formateadores.set(clave, formateador);
  }
  const texto = formateador.format(valor);
  return /^-[0,]*$/.test(texto) ? texto.slice(1) : texto;
}

/** A number the Spanish way, with at most `dec` decimals. */
export const num = (valor: number, dec = 0): Html => escrito(valor, 0, dec) as Html;

/** An amount in euros with exactly that many decimals: "1.240,50 €". */
export const enEuros = (euros: number, dec = 2): Html => `${escrito(euros, dec, dec)} €` as Html;

/** Cents as an amount in euros, cents always written; a missing one is "0,00 €". */
export const cts = (cents: number | null | undefined): Html => enEuros((cents ?? 0) / 100);

/** Cents in whole euros, halves upwards: for big figures. */
export const ctsCorto = (cents: number): Html => enEuros(Math.round(cents / 100), 0);

/** A percentage; the value is the percentage itself (12.5 gives "12,5 %"). */
export const pct = (valor: number, dec = 1, { signo = false } = {}): Html =>
  `${signo && valor > 0 ? '+' : ''}${num(valor, dec)} %` as Html;

/** "1 cosa", "3 cosas", "2,5 raciones". */
export const cuantos = (n: number, uno: string, varios: string, decimales = 2): string =>
  `${num(n, decimales)} ${n === 1 ? uno : varios}`;

/** By its first word: "Frutos de cáscara" are many, "ropa interior" is one thing. */
export const enPlural = (nombre: string): boolean => /^\S+s\b/.test(nombre);

const lista = new Intl.ListFormat('es');
/** "a, b y c"; "Ana e Inés". Empty ones are left out. */
export const listar = (textos: readonly (string | false | 0 | undefined)[]): string =>
  lista.format(textos.filter(texto => !!texto) as string[]);

export const mayuscula = (texto: string): string => texto.charAt(0).toUpperCase() + texto.slice(1);
/** To stand in the middle of a sentence: names further on keep their capitals. */
export const minuscula = (texto: string): string => texto.charAt(0).toLowerCase() + texto.slice(1);

/** A name after "a" or "de": "del coche", "a la comida". La Coruña and El Escorial keep their article. */
export const tras = (preposicion: 'a' | 'de', nombre: string): string =>
  `${preposicion} ${nombre.replace(/^(El|La|Los|Las) (?=\p{Ll})/u, articulo => minuscula(articulo))}`.replace(
    /^(a|de) el /,
    '$1l ',
  );

/** Each word with a capital: fingerprints are kept in lower case, and the name of a person is not. */
export const conMayuscula = (texto: string | null | undefined): string =>
  (texto ?? '').replace(/(^|\s)\S/gu, letra => letra.toUpperCase());

/** In lower case and without accents, to compare texts that people type. */
export const sinTildes = (texto: string | null | undefined): string =>
  (texto ?? '').normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/** Thousands come in threes, and are parted by another sign than the decimals: "1.234.567", "1.200,50", "1 200". */
const EN_MILES = /^[-+]?[1-9]\d{0,2}(?:(?:\.\d{3})+(?=,|$)|(?:,\d{3})+(?=\.)|(?: \d{3})+(?=[.,]|$))/;

/**
 * A number as people type it; null when it holds none, or when it may be several: "12 50". The comma is decimal, as are
 * the signs that people write for it ("12'50", "12€50"), and so is a point, save before exactly three digits, where it
 * marks thousands, as an apostrophe does. `puntoDecimal`: it never does, as in litres ("38.512").
 */
export function leerNumero(texto: string | null | undefined, { puntoDecimal = false } = {}): number | null {
  const limpio = (texto ?? '')
    .replace(/(?<=\d)\s?['’´`€]\s?(?=\d\d?\D*$)/, ',')
    .replace(/(?<=\d)['’´`](?=\d{3})/g, '.')
    .replace(/[€%\s]+|['’´`]\s*$/g, ' ')
    .replace(/ (?!\d)|(?<!\d) /g, '')
    .replace(/^[−–—]/, '-');
  const miles = EN_MILES.exec(limpio)?.[0] ?? '';
  const cifra =
    puntoDecimal && miles === limpio ? limpio : miles.replace(/[., ]/g, '') + limpio.slice(miles.length);
  return /^[-+]?(\d+([.,]\d*)?|[.,]\d+)$/.test(cifra) ? Number(cifra.replace(',', '.')) : null;
}

/** A stored number as it stands in a field: without groups, with a comma; empty for none. */
export const enCampo = (valor: number | null | undefined): string =>
  valor == null || !Number.isFinite(valor) ? '' : String(valor).replace('.', ',');
