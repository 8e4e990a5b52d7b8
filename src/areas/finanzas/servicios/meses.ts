// The month that the money screens look at, and its figures.

import { memoPintado, unaVezPorPasada, V } from '../../../cascara';
import {
  buscaRecurrentes,
  type ComparaCategoria,
  comparaConMedia,
  loDiceElBanco,
  mesDeISO,
  type Recurrente,
  recurrentes,
  ventanaMeses,
} from '../../../nucleo/dinero/finanzas';
import { fijosCombinados } from '../../../nucleo/dinero/suscripciones';
import { hoyISO, sumaDias } from '../../../nucleo/fechas';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import '../vista';
import { catsGasto, fin, movimientos, subDe } from './libro';
import { adelantar, conCalma } from './memoria';

export const esteMes = (): string => mesDeISO(hoyISO());

/** This month, or with nothing yet of it the latest before it that has something. */
function ultimoConAlgo(): string {
  const este = esteMes();
  // Beyond this month only a wrong date can lie.
  const meses = movimientos()
    .map(m => mesDeISO(m.fecha))
    .filter(mes => mes && mes <= este);
  return meses.length ? meses.reduce((a, b) => (a > b ? a : b)) : este;
}

/** The month that the money screens show. */
export const mesActual = (): string => V.finMes || unaVezPorPasada('último mes', ultimoConAlgo);

/** This month, or a later one that has movements. */
export const ultimoMes = (): string =>
  movimientos().reduce(
    (ultimo, { fecha }) => (mesDeISO(fecha) > ultimo ? mesDeISO(fecha) : ultimo),
    esteMes(),
  );

/** The day on which the strip of months and the bars of a month end. */
export function finalDeTira(): string {
  const ultimo = ventanaMeses(mesActual(), ultimoMes()).at(-1)!;
  return ultimo >= esteMes() ? hoyISO() : `${ultimo}-28`;
}

/** The spending of the viewed month by category, against the three months before. */
export function comparativa(): ComparaCategoria[] {
  const mes = mesActual();
  return memoPintado(`comparativa ${mes}`, () => comparaConMedia(movimientos(), mes, catsGasto()));
}

/** The last day that the bank has told of each account. */
export function ultimosDelBanco(movs: readonly Movimiento[]): Map<string | undefined, string> {
  const ultimos = new Map<string | undefined, string>();
  for (const m of movs)
    if (m.fecha > (ultimos.get(m.cuenta) ?? '') && loDiceElBanco(m)) ultimos.set(m.cuenta, m.fecha);
  return ultimos;
}

/**
 * Until when the bank has told of the account that pays a charge: one that was not seen since then has not gone. After a
 * quarter without a statement it has; after 45 days where other accounts have had one since, as with a change of bank.
 */
function hastaDondeSeSabe(movs: readonly Movimiento[], hoy: string): (cargo: Movimiento) => string {
  const ultimos = ultimosDelBanco(movs);
  const masNuevo = [...ultimos.values()].sort().at(-1) ?? hoy;
  const antes = [sumaDias(hoy, -92), sumaDias(masNuevo, -45)].sort().at(-1)!;
  return ({ cuenta }) => {
    const ultimo = ultimos.get(cuenta) || hoy;
    return ultimo > hoy ? hoy : ultimo < antes ? antes : ultimo;
  };
}

function datosDeCargos(hoy: string): Parameters<typeof recurrentes> {
  const movs = movimientos();
  return [movs, hoy, { visto: hastaDondeSeSabe(movs, hoy), porNombre: true }];
}

/** The charges that come back, as of today, with what moves to one's own savings. */
export function cargosDeHoy(): Recurrente[] {
  const hoy = hoyISO();
  return conCalma(`recurrentes ${hoy}`, () => recurrentes(...datosDeCargos(hoy)));
}
export function adelantarCargos(): Promise<void> {
  const hoy = hoyISO();
  return adelantar(`recurrentes ${hoy}`, () => buscaRecurrentes(...datosDeCargos(hoy)));
}
/** Those that cost something. */
export const recurrentesDeHoy = (): Recurrente[] => cargosDeHoy().filter(({ sub }) => !subDe(sub)?.traspaso);

/** Without those that were given up. */
export function sinBajas(recs: readonly Recurrente[]): Recurrente[] {
  const fuera = new Set(fin().bajas);
  return recs.filter(({ huella }) => !fuera.has(huella));
}

/** What leaves by itself every month, each thing counted once. */
export const fijosDeHoy = () => fijosCombinados(recurrentesDeHoy(), fin().suscripciones, fin().bajas);
