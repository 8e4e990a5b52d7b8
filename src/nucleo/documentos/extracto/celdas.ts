// Dates and amounts as Spanish documents write them. What cannot be read is null, never a guess.

import { aCents } from '../../dinero/finanzas/importes';
import { diasDelMes } from '../../meses';
import type { Centimos } from '../../tipos/dinero';

const ANIO_DELANTE = /^(?<anio>\d{4})[-/](?<mes>\d{1,2})[-/](?<dia>\d{1,2})/;
/** "20260105" */
const TODO_JUNTO = /^(?<anio>20\d{2})(?<mes>\d{2})(?<dia>\d{2})$/;
const DIA_DELANTE = /^(?<dia>\d{1,2})[-/.](?<mes>\d{1,2})[-/.](?<anio>\d{2,4})/;

/** The day of its parts, if the calendar has it. */
function diaReal(anio: string, mes: string, dia: string): string | null {
  const iso = `${anio.length === 2 ? `20${anio}` : anio}-${mes.padStart(2, '0')}-${dia.padStart(2, '0')}`;
  const existe = iso.length === 10 && +mes >= 1 && +mes <= 12 && +dia >= 1 && +dia <= diasDelMes(iso);
  return existe ? iso : null;
}

/** The day that the text begins with; what follows (a time, say) is ignored. */
export function aISOFecha(txt: unknown): string | null {
  const texto = String(txt ?? '').trim();
  const partes = (ANIO_DELANTE.exec(texto) ?? DIA_DELANTE.exec(texto) ?? TODO_JUNTO.exec(texto))?.groups;
  return partes ? diaReal(partes.anio!, partes.mes!, partes.dia!) : null;
}

const aISOConMesDelante = (txt: string): string | null =>
  aISOFecha(txt.trim().replace(/^(\d{1,2})([-/.])(\d{1,2})(?=\2)/, '$3$2$1'));

/** "03/14/2026" says that the month stands first in its whole column, where each day up to the 12th could be another. */
export function lectorDeFechas(columna: readonly string[]): typeof aISOConMesDelante {
  const leidas = (lee: typeof aISOConMesDelante) => columna.filter(lee).length;
  return leidas(aISOConMesDelante) > leidas(aISOFecha) ? aISOConMesDelante : aISOFecha;
}

/** Banks print the minus sign in three ways. */
export const MENOS = '[-−–]';

/** "1.234,56", for the patterns of the readers. The decimals are what tells it from other numbers. */
export const IMPORTE = `${MENOS}?\\d[\\d.]*,\\d{2}`;

/** "+ 120,00": what is no amount leaves its place to the balance. */
export const SIGNO = `(?:(?:${MENOS}|\\+) ?)?`;
/** A day, in some statements without its year. */
export const DIA =
  '(?:\\d{1,2}[/.-]\\d{1,2}[/.-]\\d{4}|\\d{4}[/-]\\d{2}[/-]\\d{2}|\\d{2}[/.-]\\d{2}(?:[/.-]\\d{2}|\\.)?)';
/** "RETIRADA DE EFECTIVO EL", and the day that follows is still the concept. */
export const PIDE_FECHA = /(?:^|\s)(?:el|del|d[ií]a|de|a)$/i;
/** An amount, in some without its currency: "47,83-" and "47,83 D" went. */
export const MONTO = `${SIGNO}\\d{1,3}(?:\\.?\\d{3})*,\\d{2}(?: ?(?:${MENOS}|[+DH]))?(?: ?(?:EUR|€))?`;

/**
 * The last mark is the decimal one, unless three digits follow it; every other mark is of thousands. Spreadsheets
 * store −45,20 as -45.200000000000003.
 */
export function aCentsTxt(txt: unknown): Centimos | null {
  const texto = String(txt ?? '')
    .replace(/[€\s]/g, '')
    .replace(/[−–]/g, '-');
  const negativo = /^-|-$|^\(.*\)$/.test(texto);
  const cifra = texto.replace(/[()+-]/g, '');
  // "2026-01-05" and "05.01.2026" are days: thousands come in threes.
  if (!cifra || /\d-+\d|[.,]\d\d?[.,]/.test(texto)) return null;
  const [, enteros = cifra, decimales = ''] = /^(.*)[.,](\d\d?|\d{4,})$/.exec(cifra) ?? [];
  const numero = `${enteros.replace(/[.,]/g, '')}.${decimales}`;
  if (!/^\d*\.\d*$/.test(numero)) return null;
  return aCents(Number(`0${numero}`) * (negativo ? -1 : 1));
}

/**
 * Some statements begin and end with the balance, on a row like those of the movements. It is told of as one that could
 * not be read; "Saldo final del viaje" is what a friend paid.
 */
export const esSaldo = (concepto: string): boolean =>
  /^(?:(?:saldo|deuda) (?:anterior|inicial|final|actual|pendiente)|(?:nuevo )?saldo(?= al? \d|$))(?: al? \d.*|\P{L}*)$/iu.test(
    concepto,
  );

/** The amount of a cell that also holds a currency or stray signs. A number such as 1E-14 is no amount. */
export function importeEn(txt: unknown): Centimos | null {
  const texto = String(txt ?? '');
  return /\de[-+]?\d/i.test(texto) ? null : aCentsTxt(texto.replace(/[^\d,.−–-]/g, ''));
}

/** Euros as the doubts quote them: "-12.50 €". */
export const conPunto = (cents: number): string => `${(cents / 100).toFixed(2)} €`;

/** In a column of currencies. */
export const OTRA_MONEDA = /^(?!EUR)[A-Z]{3}$/i;
/** Elsewhere a word may have three letters, too. */
export const esDivisa = (palabra = ''): boolean =>
  OTRA_MONEDA.test(palabra) && Intl.supportedValuesOf('currency').includes(palabra.toUpperCase());

/** Without accents, in capitals, each run of blanks one space; the lines stay. */
export const enMayusculas = (texto: string): string =>
  texto
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^\S\n]+/g, ' ')
    .toUpperCase();

/** The lines that hold something, trimmed. */
export const lineasLlenas = (texto: string): string[] =>
  texto
    .split('\n')
    .map(linea => linea.trim())
    .filter(Boolean);

/** The end of an account's old number, which is that of its IBAN. */
export const finalDeCuenta = (texto: string): string =>
  /(?<!\d|[A-Z]\d\d )(?:\d{4}[ -]?\d{4}[ -]?\d{2}[ -]?\d{6}|(?:\d{4}[ -]?){4})(\d{4})(?!\d)/.exec(
    texto,
  )?.[1] ?? '';

/** "ES45 2100 **** **** **** 9876" */
const IBAN_TAPADO = /\b[A-Z]{2}\d{2}(?: ?[\dX*•]{4}){4} ?(\d{4})(?!\d)/g;
export const finalDeIbanTapado = (texto: string): string => [...texto.matchAll(IBAN_TAPADO)][0]?.[1] ?? '';

const DE_CUENTA = /\b(?:cuenta|cta|compte)\b[^\n\d]{0,40}\d{4}(?!\d)/gi;
/** The end of a card's number, of which no more is told: "4548 71** **** 9012", "tarjeta *9012", "terminada en 9012". */
export const finalDeTarjeta = (texto: string): string =>
  /(?:(?<![•*x·_])[•*x·_]{2}[\s•*x·_-]{0,30}\d?|tarjeta[^\n]{0,40}\s[•*·]|(?:termina|acaba)da en )(\d{4})(?!\d)/i.exec(
    texto.replace(IBAN_TAPADO, '').replace(DE_CUENTA, ''),
  )?.[1] ?? '';

/** In Catalan and in English, too. */
const MESES = 'ene gen jan,feb,mar,abr apr,may mai,jun,jul,ago aug,sep set,oct,nov,dic des dec'.split(',');
/** The number of a month that is a word, of which the first three letters count; 0 for any other word. */
export const mesEscrito = (palabra: string): number =>
  MESES.findIndex(mes => mes.split(' ').includes(palabra.slice(0, 3).toLowerCase())) + 1;

/** The day of a date whose month is a word. */
export const diaEscrito = (dia: string, mes: string, anio: string): string | null =>
  diaReal(anio, `${mesEscrito(mes)}`, dia);
