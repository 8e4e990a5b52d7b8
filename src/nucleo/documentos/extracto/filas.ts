// The text of a PDF statement, cut into what may be its rows: a day, a concept and figures, in whatever order.

import { pagadorDe } from '../../dinero/finanzas/concepto';
import { difDias } from '../../fechas';
import { diasDelMes } from '../../meses';
import { compara } from '../../orden';
import { type Centimos, centimos } from '../../tipos/dinero';
import {
  aISOFecha,
  DIA,
  diaEscrito,
  esSaldo,
  IMPORTE,
  importeEn,
  MONTO,
  mesEscrito,
  PIDE_FECHA,
} from './celdas';

export interface Fila {
  /** Its own, or else that of the row before. */
  fecha: string;
  conDia: boolean;
  /** The line that its concept begins with. */
  linea: number;
  /** "SALDO ANTERIOR" is no movement. */
  deSaldo: boolean;
  detalle: string;
  /** The amount, and the balance after it: some banks tell only how each day ended, or the whole month. */
  cifras: Centimos[];
}

const ES_MONTO = new RegExp(`^${MONTO}$`, 'i');
export const esMonto = (linea: string): boolean => ES_MONTO.test(linea);

/** "47,83-" and "47,83 D" went. */
export const centsDe = (monto: string): Centimos => importeEn(monto.replace(/D/i, '-')) ?? centimos(0);

const ES_DIA = new RegExp(`^${DIA}$`);
/** "30 JUN 2026", "Sábado, 21 de marzo de 2026", "5 SEP"; others are "dom, 30/08/26" and "01.02." */
const DIA_ESCRITO = /^(?:\p{L}+,? )?(\d{1,2}) (?:de )?(\p{L}{3,10})\.?(?: (?:de )?(\d{4}))?$/iu;
/** The same in figures. */
function enCifras(linea: string): string {
  const [, dia, palabra = '', anio] = DIA_ESCRITO.exec(linea) ?? [];
  const mes = mesEscrito(palabra);
  if (!dia || !mes) return linea.replace(/^\p{L}+, (?=\d)|\.$/gu, '');
  return [dia, mes, ...(anio ? [anio] : [])].map(n => `${n}`.padStart(2, '0')).join('/');
}
/** A day with its year, or nothing. */
export const diaDe = (linea: string): string => aISOFecha(enCifras(linea)) ?? '';
export const esDia = (linea: string): boolean => ES_DIA.test(enCifras(linea));

/** The last day of each "marzo de 2026". */
const mesesEn = (texto: string): string[] =>
  [...texto.matchAll(/(?<!\p{L})(\p{L}{3,10}) (?:de )?(\d{4})\b/giu)].flatMap(([, mes, anio]) => {
    const primero = diaEscrito('1', mes!, anio!);
    return primero ? primero.slice(0, 8) + diasDelMes(primero) : [];
  });

/** A statement without years tells of one quarter at most. */
const TRIMESTRE = 92;

/** "02/11" is of the year that brings it near the newest day, or month, that the text tells whole. */
export function lectorDeDias(texto: string): (dia: string) => string {
  const enteros = texto.match(/\b\d{2}[/.-]\d{2}[/.-]\d{4}\b/g) ?? [];
  const dias = [...enteros.flatMap(dia => aISOFecha(dia) ?? []), ...mesesEn(texto)];
  const [cierre = ''] = dias.sort((a, b) => compara(b, a));
  const anio = Number(cierre.slice(0, 4));
  const cerca = (dia: string | null) => dia && dia <= cierre && difDias(dia, cierre) <= TRIMESTRE;
  const sinAnio = (dia: string) => [anio, anio - 1].map(a => aISOFecha(`${dia}/${a}`)).find(cerca);
  return dia => (esDia(dia) && (diaDe(dia) || sinAnio(enCifras(dia)))) || '';
}

/** Figures on lines in a row, and what stands between them and those before. */
interface Tramo {
  encima: string[];
  montos: string[];
}

function tramosEn(lineas: readonly string[]): Tramo[] {
  let tramo: Tramo = { encima: [], montos: [] };
  const tramos = [tramo];
  for (const [i, linea] of lineas.entries()) {
    if (esMonto(linea)) {
      tramo.montos.push(linea);
      continue;
    }
    if (tramo.montos.length) tramos.push((tramo = { encima: [], montos: [] }));
    const { encima } = tramo;
    // Right above the amount it is the value date.
    const sigue = !esMonto(lineas[i + 1] ?? '');
    const esConcepto = sigue && esDia(linea) && PIDE_FECHA.test(encima.at(-1) ?? '') && encima.some(esDia);
    encima.push(esConcepto ? `${encima.pop()} ${linea}` : linea);
  }
  return tramos;
}

/** The last text above an amount, the days on either side of it, and all that stands before it. */
function partes(encima: readonly string[]) {
  const fin = encima.findLastIndex(linea => !esDia(linea)) + 1;
  const inicio = encima.findLastIndex((linea, i) => i < fin && esDia(linea)) + 1;
  const cabeza = encima.slice(0, inicio);
  return {
    cabeza,
    antes: cabeza.slice(cabeza.findLastIndex(linea => !esDia(linea)) + 1),
    concepto: encima.slice(inicio, fin),
    despues: encima.slice(fin),
  };
}

/** The last headings of a table: what stands above them is no concept. "SALDO ANTERIOR" may be one. */
const TITULO = /^(?:importe|cantidad|saldo|fecha)(?: \p{L}+)?$/iu;
const FECHA_VALOR = /^(?:fecha|f\.) ?(?:de )?valor\b.*\d/i;
/** What may also stand below a row, where the page ends. */
const PIE = /\d,\d{2}|^(?:p[áa]g(?:ina|\.)|hoja|saldo|suma)(?!\p{L})/iu;

export function filasEn(lineas: readonly string[]): Fila[] {
  const aFecha = lectorDeDias(lineas.join('\n'));
  const tramos = tramosEn(lineas).map(tramo => ({ ...tramo, ...partes(tramo.encima) }));
  const conDias = tramos.filter(({ antes, despues }) => antes.length || despues.length);
  const conSaldo = conDias.filter(({ montos }) => montos.length > 1);
  const tipicos = conSaldo.length * 2 > conDias.length ? conSaldo : conDias;
  const vaDetras = tipicos.filter(({ antes }) => !antes.length).length * 2 > tipicos.length;
  const diasDe = ({ antes, despues }: (typeof tramos)[number]) => (vaDetras ? despues : antes);
  // The value date comes second, unless it stands below the balance of the row before.
  const cuantos = Math.min(...tipicos.map(tramo => diasDe(tramo).length || Infinity));
  // Each page may begin alike.
  const cabeza = new Set(tipicos[0]?.cabeza);

  let fecha = '';
  let linea = 0;
  return tramos.flatMap((tramo, i) => {
    const { encima, montos, concepto } = tramo;
    const dia = diasDe(tramo).at(-cuantos);
    if (dia) fecha = aFecha(dia);
    const titulos = concepto.slice(0, -1).findLastIndex(texto => TITULO.test(texto)) + 1;
    const inicio = linea + tramo.cabeza.length + titulos;
    linea += encima.length + montos.length;
    if (!montos.length) return [];

    const textos = concepto.slice(titulos).filter(texto => !cabeza.has(texto) && !FECHA_VALOR.test(texto));
    const detalle = textos.join(' ').replace(/\s+/g, ' ');
    const sigue = tramos[i + 1];
    const [debajo = ''] = (sigue?.montos.length ? sigue.cabeza : sigue?.encima) ?? [];
    const quien = vaDetras || esDia(debajo) || PIE.test(debajo) ? '' : debajo;
    return {
      fecha,
      conDia: !!dia,
      linea: inicio,
      deSaldo: esSaldo(textos.at(-1) ?? ''),
      detalle: pagadorDe(detalle) || !pagadorDe(quien) ? detalle : `${detalle} ${quien}`,
      cifras: montos.map(centsDe),
    };
  });
}

/** The figures that stand in sentences and in rows such as these: a total, or a balance. */
export const cifrasSueltas = (lineas: readonly string[], filas: readonly Fila[]): ReadonlySet<number> =>
  new Set([
    ...lineas.flatMap(linea =>
      esMonto(linea) ? [] : (linea.match(new RegExp(IMPORTE, 'g')) ?? []).map(centsDe),
    ),
    ...filas.flatMap(({ cifras }) => cifras),
  ]);

/** As many are those of the rows. */
const SALDOS = 20;
/** What has moved between any two of the balances that stand among the rows. */
export function entreSaldos(filas: readonly Fila[]): ReadonlySet<number> {
  const saldos: number[] = filas.flatMap(({ detalle, cifras }) =>
    /\b(?:saldo|deuda)\b/i.test(detalle) ? cifras : [],
  );
  if (saldos.length > SALDOS) return new Set();
  return new Set(saldos.flatMap((antes, i) => saldos.slice(i + 1).map(despues => despues - antes)));
}
