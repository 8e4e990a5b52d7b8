// Months are texts "YYYY-MM" and compare as text.

import { MESES } from './fechas';
import { mayuscula } from './formato';

export const mesDeISO = (iso: string | null | undefined): string => (iso ?? '').slice(0, 7);

/** The month that lies `n` months before; a negative `n` goes forward. */
export function mesMenos(mes: string, n: number): string {
  const cuenta = Number(mes.slice(0, 4)) * 12 + Number(mes.slice(5, 7)) - 1 - n;
  const anio = Math.floor(cuenta / 12);
  return `${String(anio).padStart(4, '0')}-${String(cuenta - anio * 12 + 1).padStart(2, '0')}`;
}

/** The `n` months that end with the month of `hasta` (a day or a month), oldest first; none when it names none. */
export const mesesHasta = (hasta: string, n: number): string[] =>
  !/^\d{4}-(0[1-9]|1[0-2])/.test(hasta)
    ? []
    : Array.from({ length: Math.max(0, n) }, (_, i) => mesMenos(mesDeISO(hasta), n - 1 - i));

/** How many months lie from `a` to `b`, both days or months. */
export const mesesEntre = (a: string, b: string): number =>
  (Number(b.slice(0, 4)) - Number(a.slice(0, 4))) * 12 + Number(b.slice(5, 7)) - Number(a.slice(5, 7));

export const diasDelMes = (mes: string): number =>
  new Date(Date.UTC(Number(mes.slice(0, 4)), Number(mes.slice(5, 7)), 0)).getUTCDate();

/** The same day of the month `n` months later, or the last one that the month has. */
export function sumaMeses(iso: string, n: number, dia = Number(iso.slice(8, 10))): string {
  const mes = mesMenos(mesDeISO(iso), -n);
  return `${mes}-${String(Math.min(dia, diasDelMes(mes))).padStart(2, '0')}`;
}

export const MESES_CORTOS: readonly string[] = MESES.map(mes => mes.slice(0, 3));

/** "ene"; what names no month comes back as it was. */
export const nombreMesCorto = (mes: string): string => MESES_CORTOS[Number(mes.slice(5, 7)) - 1] ?? mes;

/** "Mayo de 2025" */
export const nombreMesLargo = (mes: string): string =>
  `${mayuscula(MESES[Number(mes.slice(5, 7)) - 1] ?? '')} de ${mes.slice(0, 4)}`;

/** "mayo de 2025", within a sentence. */
export const mesEnFrase = (mes: string): string => nombreMesLargo(mes).toLowerCase();

/** "may 2025", of a day or a month. */
export const mesCortoDe = (dia: string | null | undefined): string =>
  dia ? `${nombreMesCorto(mesDeISO(dia))} ${dia.slice(0, 4)}` : '';
