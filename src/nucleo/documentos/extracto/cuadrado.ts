// A PDF statement whose figures add up. The balances tell whether an amount came or went, and that no row is missing.

import { conceptoLimpio } from '../../dinero/finanzas/conceptoLimpio';
import { suma } from '../../dinero/finanzas/importes';
import { vanSinSigno } from '../../dinero/finanzas/tarjetas';
import { porFecha } from '../../listas';
import { centimos, type FotoSaldo } from '../../tipos/dinero';
import { esDivisa, MONTO } from './celdas';
import { cifrasSueltas, entreSaldos, type Fila, filasEn } from './filas';
import { bancoEn, cuentaDelPie, cuentaEn, enLineas, NADA } from './listado';
import type { Leido } from './tipos';

const SIN_NADA = new RegExp(`^${NADA}\\n(?=${MONTO}$)`, 'gim');

/** What the whole account is in, where a bank says so. */
const MONEDA = /\b(?:divisa|moneda):?\s+([A-Z]{3})\b/i;

/** So many rows without a balance have too many ways to add up. */
const SIN_SALDO = 10;

/** All that amounts without a sign may mean. */
const conSignos = ([uno, ...mas]: readonly number[]): number[][] =>
  uno === undefined
    ? [[]]
    : conSignos(mas).flatMap(resto => [
        [uno, ...resto],
        [-uno, ...resto],
      ]);

const total = (cents: readonly number[]): number => suma(cents, n => n);

/** Without any balance among them, rows with a sign lead from the first one to the last, which stand elsewhere. */
function sinSaldos(filas: readonly Fila[], otras: readonly Fila[]): number[] | null {
  const apuntes = filas.map(({ detalle, cifras }) => ({ concepto: detalle, cents: cifras[0]! }));
  const cents = apuntes.map(apunte => apunte.cents);
  const movido = total(cents);
  // What a card paid leads to what one owes.
  return movido && entreSaldos(otras).has(movido) && !vanSinSigno(apuntes) ? cents : null;
}

/**
 * What each row changed, the oldest first, and null where the balances do not tell. `sueltas`: the other figures of the
 * text, of which one may be the balance before. Null unless every balance is the one before and what moved since.
 */
function saltosDe(filas: readonly Fila[], sueltas: ReadonlySet<number>): (number | null)[] | null {
  const conSigno = filas.some(({ cifras }) => cifras[0]! < 0);
  const saltos: (number | null)[] = [];
  let previo: number | null = null;
  let grupo: number[] = [];
  for (const {
    cifras: [cents, saldo],
  } of filas) {
    grupo.push(cents!);
    if (saldo === undefined) continue;
    if (!conSigno && grupo.length > SIN_SALDO) return null;
    const unaConSigno = conSigno && grupo.length === 1;
    const caben = (conSigno ? [grupo] : conSignos(grupo)).filter(opcion => {
      const antes = saldo - total(opcion);
      return previo === null ? unaConSigno || sueltas.has(antes) : antes === previo;
    });
    if (previo !== null && !caben.length) return null;
    saltos.push(...(caben.length === 1 ? caben[0]! : grupo.map(() => null)));
    previo = saldo;
    grupo = [];
  }
  return [...saltos, ...grupo.map(() => null)];
}

/** What may be the rows: a heading may tell the day of several, and a summary looks like one. */
const SON_FILAS: ((fila: Fila) => boolean)[] = [
  ({ cifras }) => cifras.length > 1,
  ({ cifras, conDia }) => cifras.length > 1 && conDia,
  ({ conDia }) => conDia,
];

interface Cuadradas {
  /** Oldest first. */
  filas: (Fila & { salto: number | null })[];
  /** What looks like a row and stands outside of the sum. */
  fuera: Fila[];
}

function cuadra(lineas: readonly string[]): Cuadradas | null {
  if (esDivisa(MONEDA.exec(lineas.join('\n'))?.[1])) return null;
  const todas = filasEn(lineas);
  for (const esFila of SON_FILAS) {
    const filas = todas.filter(fila => (fila.fecha || fila.conDia) && !fila.deSaldo && esFila(fila));
    const enteras = filas.every(f => f.fecha && f.cifras[0] && /\p{L}{2}/u.test(f.detalle));
    if (filas.length < 2 || !enteras) continue;
    const otras = todas.filter(fila => !filas.includes(fila));
    const sueltas = cifrasSueltas(lineas, otras);
    for (const [orden, resto] of [
      [filas, otras],
      [[...filas].reverse(), [...otras].reverse()],
    ] as const) {
      const saltos = filas.some(({ cifras }) => cifras.length > 1)
        ? saltosDe(orden, sueltas)
        : sinSaldos(orden, resto);
      // What only grows may be what a card has spent.
      if (!saltos?.some(salto => salto !== null && salto < 0)) continue;
      // Equal amounts of one day add up from either end.
      const [primera, ultima] = [orden[0]!.fecha, orden.at(-1)!.fecha];
      if (primera < ultima || (primera === ultima && saltos[0] !== null))
        return {
          filas: orden.map((fila, i) => ({ ...fila, salto: saltos[i]! })),
          fuera: otras.filter(({ conDia, deSaldo, cifras }) => conDia && !deSaldo && cifras.length < 2),
        };
    }
  }
  return null;
}

const lineasDe = (texto: string): string[] =>
  enLineas(texto).filter(Boolean).join('\n').replace(SIN_NADA, '').split('\n');

/** The day of each row, where they add up. */
export const diasCuadrados = (texto: string): string[] =>
  cuadra(lineasDe(texto))?.filas.flatMap(({ fecha, conDia }) => (conDia ? fecha : [])) ?? [];

/** What the account held after the last row before that day. */
export function saldoCuadrado(texto: string, hoy: string): FotoSaldo | null {
  const { filas = [], fuera = [] } = cuadra(lineasDe(texto)) ?? {};
  const ultima = filas.findLast(({ fecha }) => fecha < hoy);
  const cents = ultima?.cifras[1];
  return cents === undefined || fuera.length ? null : { iso: ultima!.fecha, cents };
}

/** Null for any other text. */
export function leerCuadrado(texto: string): Leido | null {
  const lineas = lineasDe(texto);
  const cuadradas = cuadra(lineas);
  if (!cuadradas) return null;

  const { filas, fuera } = cuadradas;
  // The rows may name the accounts of others.
  const encima = lineas.slice(0, Math.min(...filas.map(({ linea }) => linea))).join('\n');
  const cuenta = cuentaEn(encima) || cuentaDelPie(texto);
  const movimientos = filas.flatMap(({ fecha, detalle, salto }) =>
    salto === null
      ? []
      : {
          fecha,
          concepto: conceptoLimpio(detalle),
          detalle,
          cents: centimos(salto),
          ...(cuenta && { cuenta }),
        },
  );
  movimientos.sort(porFecha);
  const sinLeer = [...filas.filter(({ salto }) => salto === null), ...fuera];
  return {
    movimientos,
    descartadas: sinLeer.map(({ fecha, detalle }) => `${fecha} ${detalle}`),
    cabecera: [],
    cols: {},
    sep: null,
    desde: movimientos[0]!.fecha,
    hasta: movimientos.at(-1)!.fecha,
    pdf: true,
    banco: bancoEn(texto),
    cuenta,
  };
}
