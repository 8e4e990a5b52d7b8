// What the headings of a bank's table say of its columns: a proposal, which the user can correct.

import type { ColumnaExtracto, Columnas } from './tipos';

const PISTAS_CABECERA = /fecha|concepto|importe|descrip|movimiento|saldo|debe|haber|cargo|abono/i;

/** Whose account it is and when it was asked for may stand above in as many cells, which name no column of amounts. */
export function buscaCabecera(filas: readonly (readonly string[])[]): number {
  const llenas = filas.slice(0, 25).map(fila => (fila.filter(Boolean).length >= 3 ? fila : []));
  const entera = llenas.findIndex(
    fila =>
      fila.some(celda => ES_FECHA.test(celda)) && fila.some(encaja('importe', 'debe', 'haber', 'saldo')),
  );
  return entera >= 0 ? entera : llenas.findIndex(fila => fila.some(celda => PISTAS_CABECERA.test(celda)));
}

const ES_FECHA = /^(?:fecha|f(?:\. ?| )\p{L}{3}|date|buchungstag|valuta|(?:eragiketa-)?data\b)|date$/iu;
const ES_FECHA_VALOR = /^(?:(?:f(?:\.|echa)?|data) ?(?:de )?valor|value date)/i;

/** "Cargo (€)" and "Importe cargo EUR" are headings too. */
const deUnLado = (celda: string): string =>
  celda.replace(/^import(?:e|es)? /i, '').replace(/(?<!\s)\s*(?:\([^()]*\)|EUR|€)$/i, '');
export const esDebe = (celda: string): boolean =>
  /^(?:debe|carg(?:ad)?os?|gastos?|salidas?|pagos?|d[eé]bitos?|debits?|c[aà]rrecs?|deure|soll|out)$/i.test(
    deUnLado(celda),
  );
export const esHaber = (celda: string): boolean =>
  /^(?:haber|abon(?:ad)?os?|entradas?|ingresos?|cr[eé]ditos?|credits?|abonaments?|haver|haben|in)$/i.test(
    deUnLado(celda),
  );

/** Beside the amount some banks tell what it was in the money of the shop; "Divisa" alone only says which. */
export const ES_DE_FUERA = /^(?!(?:divisa|moneda)$).*(?:divisa|moneda|orig)/i;

const CLAVES: [ColumnaExtracto, (celda: string) => boolean][] = [
  ['fecha', celda => ES_FECHA.test(celda) && !ES_FECHA_VALOR.test(celda)],
  [
    'concepto',
    celda =>
      !ES_FECHA.test(celda) &&
      !/^import/i.test(celda) &&
      /concept[oe]|kontzeptua|mugimendua|descripci|detalle|movimi?ent|referencia|beneficiario|comercio|establecimiento|description|reference|payee|note|type|verwendungszweck|buchungstext|empf[äa]nger|^(?:nombre|name|details)$/i.test(
        celda,
      ),
  ],
  // "Value Date" is a day, even when another column is the date already.
  [
    'importe',
    celda =>
      /^(?:importe?s?\b|zenbatekoa|cantidad|amount|value|betrag|contravalor|total|neto?$)/i.test(celda) &&
      !ES_FECHA.test(celda) &&
      !ES_DE_FUERA.test(celda) &&
      !esDebe(celda) &&
      !esHaber(celda),
  ],
  ['debe', esDebe],
  ['haber', esHaber],
  ['saldo', celda => /^(?:saldo(?! ant)|balance|kontostand)/i.test(celda)],
];

const encaja =
  (...claves: ColumnaExtracto[]) =>
  (celda: string): boolean =>
    CLAVES.some(([clave, es]) => claves.includes(clave) && es(celda));

/** What names the concept outright, before what only sounds like it: a number, a kind of movement. */
const ES_CONCEPTO = /^(?:concept[oe](?! com[uú]n)|descripci|description|payee|partner name)/i;

/** Some banks tell the kind of movement in one column and with whom it was in another, or else in their remarks. */
export const ES_DETALLE =
  /^(?:movimi?ent|m[aá]s datos|m[eé]s dades|descripci|detalle|details|nombre$|name$|comercio|establecimiento|concepto(?! com[uú]n))/i;
export const ES_COMERCIO = /^(?:comercio|establecimiento)/i;
export const ES_NOTA = /observaci|referencia|beneficiario/i;

export function proponerColumnas(cabecera: readonly string[]): Columnas {
  const cols: Columnas = {};
  cabecera.forEach((celda, i) => {
    for (const [clave, encaja] of CLAVES) if (encaja(celda)) cols[clave] ??= i;
  });
  const concepto = cabecera.findIndex(celda => ES_CONCEPTO.test(celda));
  if (concepto >= 0) cols.concepto = concepto;
  // It says more than a reference; beside other words it is a number or a kind of movement, and in front the day.
  const operacion = cabecera.findIndex(celda => /^operaci[oó]n?$/i.test(celda));
  if (operacion > 0 && /^referencia/i.test(cabecera[cols.concepto ?? -1] ?? '')) cols.concepto = operacion;
  // "Eff. Date" may stand before "Date", and the day that the bank counted it before that of the purchase.
  const suDia = [/^f(?:\.|echa) ?(?:de )?(?:la )?oper/i, /^(?:fecha|date|data)$/i]
    .map(patron => cabecera.findIndex(celda => patron.test(celda)))
    .find(i => i >= 0);
  if (suDia !== undefined) cols.fecha = suDia;
  const valor = cabecera.findIndex(celda => ES_FECHA_VALOR.test(celda));
  if (valor >= 0) cols.fecha ??= valor;
  return cols.fecha === undefined && cols.concepto === undefined
    ? { fecha: 0, concepto: 1, importe: 2 }
    : cols;
}

/** Some tables print every amount without its sign, and beside it whether it came or went: by a code, or in a word. */
export const ES_SIGNO = /^(?:signo|d ?\/ ?[hc]|(?:clave )?debe ?\/ ?haber|cargo ?\/ ?abono)$/i;
