// The text of a PDF statement that prints no currency. The balance after each row tells its amount from other numbers,
// and whether it came or went.

import { pagadorDe } from '../../dinero/finanzas/concepto';
import { conceptoLimpio } from '../../dinero/finanzas/conceptoLimpio';
import { difDias } from '../../fechas';
import { porFecha } from '../../listas';
import { compara } from '../../orden';
import { type Centimos, centimos } from '../../tipos/dinero';
import { aISOFecha, esDivisa, importeEn } from './celdas';
import { cuentaEn, DIA, enLineas, MONTO, NADA } from './listado';
import type { Leido } from './tipos';

interface Fila {
  fecha: string;
  detalle: string;
  cents: Centimos;
  saldo: Centimos;
}

/** Some programs draw each word by itself. */
const CONCEPTO = `(?:(?!${DIA}$).+\\n){1,39}?`;
/** A day or two, the concept, maybe the value date, the amount, the balance, and what the bank adds below. */
const FILA = new RegExp(
  `^(${DIA})\\n(?:(${DIA})\\n)?(${CONCEPTO})(?:${DIA}\\n)?(${MONTO})\\n(${MONTO})$(?:\\n(?!${DIA}$)(.+))?`,
  'gm',
);
/** What may also stand there, where the page ends. */
const PIE = /\d,\d{2}|^(?:p[áa]g(?:ina|\.)|hoja|saldo|suma)(?!\p{L})/iu;
/** One without its balance. */
const SUELTA = new RegExp(`^${DIA}\\n${CONCEPTO}${MONTO}$`, 'gm');
const SIN_NADA = new RegExp(`^${NADA}\\n(?=${MONTO}$)`, 'gm');
const ANTERIOR = new RegExp(`^saldo (?:anterior|inicial)\\n(${MONTO})$`, 'im');

/** What the whole account is in, where a bank says so. */
const MONEDA = /\b(?:divisa|moneda):?\s+([A-Z]{3})\b/i;

/** "47,83-" and "47,83 D" went. */
const centsDe = (monto: string): Centimos => importeEn(monto.replace('D', '-')) ?? centimos(0);

/** A statement without years tells of one quarter at most. */
const TRIMESTRE = 92;

/** "02/11" is of the year that brings it near the newest whole date. */
function lectorDeDias(texto: string): (dia: string) => string {
  const enteros = texto.match(/\b\d{2}[/.-]\d{2}[/.-]\d{4}\b/g) ?? [];
  const [cierre = ''] = enteros.flatMap(dia => aISOFecha(dia) ?? []).sort((a, b) => compara(b, a));
  const anio = Number(cierre.slice(0, 4));
  const cerca = (dia: string | null) => dia && dia <= cierre && difDias(dia, cierre) <= TRIMESTRE;
  return dia => aISOFecha(dia) ?? [anio, anio - 1].map(a => aISOFecha(`${dia}/${a}`)).find(cerca) ?? '';
}

function filasEn(texto: string): Fila[] {
  const diaDe = lectorDeDias(texto);
  const halladas = [...texto.matchAll(FILA)];
  // Where the first row has one day, a second one above another row is the value date of the row before.
  const conDos = !!halladas[0]?.[2];
  return halladas.map(([, uno = '', otro = uno, trozos = '', monto = '', saldo = '', debajo = '']) => {
    const concepto = trozos.trim().replace(/\s+/g, ' ');
    const quien = PIE.test(debajo) ? '' : debajo;
    return {
      fecha: diaDe(conDos ? uno : otro),
      detalle: pagadorDe(concepto) || !pagadorDe(quien) ? concepto : `${concepto} ${quien}`,
      cents: centsDe(monto),
      saldo: centsDe(saldo),
    };
  });
}

/** Oldest first, each with what it changed; null unless every balance is the one before and the amount. */
function conSaltos(filas: readonly Fila[], anterior: Centimos | null) {
  const conSigno = filas.some(fila => fila.cents < 0);
  const [primera, ultima] = [filas[0]!, filas.at(-1)!];
  const antes = conSigno ? primera.saldo - primera.cents : anterior;
  const saltos = filas.map(({ saldo }, i) => {
    const previo = i ? filas[i - 1]!.saldo : antes;
    return previo === null ? null : centimos(saldo - previo);
  });
  const cuadran = filas.every(({ fecha, detalle, cents }, i) => {
    const salto = saltos[i]!;
    const igual = salto === null || (conSigno ? salto : Math.abs(salto)) === cents;
    return fecha && cents && igual && /\p{L}{2}/u.test(detalle);
  });
  // Equal amounts of one day add up from either end.
  const enOrden = primera.fecha < ultima.fecha || (primera.fecha === ultima.fecha && antes !== null);
  // What only grows may be what a card has spent.
  return cuadran && enOrden && saltos.some(salto => salto !== null && salto < 0)
    ? filas.map((fila, i) => ({ ...fila, salto: saltos[i]! }))
    : null;
}

/** Null for any other text. */
export function leerCuadrado(entero: string): Leido | null {
  const texto = enLineas(entero).filter(Boolean).join('\n').replace(SIN_NADA, '');
  const leidas = filasEn(texto);
  if (leidas.length < 2 || esDivisa(MONEDA.exec(texto)?.[1])) return null;
  const saldo = ANTERIOR.exec(texto)?.[1];
  const anterior = saldo ? centsDe(saldo) : null;
  const filas = conSaltos(leidas, anterior) ?? conSaltos([...leidas].reverse(), anterior);
  if (!filas) return null;

  const cuenta = cuentaEn(texto.slice(0, texto.search(FILA)));
  const movimientos = filas.flatMap(({ fecha, detalle, salto }) =>
    salto === null
      ? []
      : { fecha, concepto: conceptoLimpio(detalle), detalle, cents: salto, ...(cuenta && { cuenta }) },
  );
  movimientos.sort(porFecha);
  const sinSigno = filas.filter(fila => fila.salto === null).map(fila => `${fila.fecha} ${fila.detalle}`);
  const sinSaldo = texto.replace(FILA, '').match(SUELTA) ?? [];
  return {
    movimientos,
    descartadas: [...sinSigno, ...sinSaldo.map(fila => fila.replace(/\n/g, ' '))],
    cabecera: [],
    cols: {},
    sep: null,
    desde: movimientos[0]!.fecha,
    hasta: movimientos.at(-1)!.fecha,
    pdf: true,
    cuenta,
  };
}
