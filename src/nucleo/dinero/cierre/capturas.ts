// The payments that the phone saw and the bank has not told of.

import { difDias } from '../../fechas';
import { type Lista, presentes } from '../../listas';
import type { Movimiento } from '../../tipos/dinero';

/** Whether the bank will tell of it: a receipt may have been paid in cash. */
export const esDelBanco = (m: Movimiento): boolean => !m.deTicket || Boolean(m.deCaptura);

/** Gives up the captures that the bank has not confirmed in time. Receipts never expire. */
export function caducar(
  movimientos: Lista<Movimiento>,
  hoy: string,
  dias = 45,
): { movimientos: Movimiento[]; n: number } {
  let n = 0;
  const lista = presentes(movimientos).map(m => {
    if (!m.provisional || m.caducada || m.deTicket || !m.fecha || difDias(m.fecha, hoy) <= dias) return m;
    n++;
    return { ...m, caducada: true };
  });
  return { movimientos: lista, n };
}
