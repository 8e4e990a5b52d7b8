// A debit card has no money of its own: the account that pays its purchases tells of them too, one by one.

import { type Apunte, BASTAN, esDeLaMisma, yaContadas } from '../../nucleo/dinero/finanzas';
import { porClave } from '../../nucleo/listas';
import type { Cuenta, Movimiento } from '../../nucleo/tipos/dinero';
import {
  cuentaPorId,
  cuentas,
  fin,
  movimientos,
  noEraTarjeta,
  quitarCuenta,
  tarjetasDeCredito,
} from '../finanzas/servicios';
import { esPorVenir, sinNombrar } from './fichas';

/** The account that pays the purchases of a listing; none for a credit card. */
export function cuentaQuePaga(compras: readonly Apunte[], filas: readonly Movimiento[]): string | undefined {
  const tarjetas = tarjetasDeCredito();
  const deBanco = filas.filter(({ cuenta }) => cuenta && !tarjetas.has(cuenta) && !esPorVenir(cuenta));
  return [...porClave(deBanco, m => m.cuenta)].find(([, suyos]) => esDeLaMisma(compras, suyos))?.[0];
}

/** The cards that were taken for credit cards before the statement of the account that pays them came. */
export function eranDeDebito(extracto: readonly Apunte[], cuenta: string): Cuenta[] {
  const tarjetas = tarjetasDeCredito();
  if (tarjetas.has(cuenta) || esPorVenir(cuenta)) return [];
  const liquidadas = new Set(fin().documentos?.flatMap(doc => (doc.importeCents && doc.cuenta) || []));
  return cuentas().filter(({ id }) => {
    if (!tarjetas.has(id) || liquidadas.has(id)) return false;
    const compras = movimientos().filter(m => m.cuenta === id && !m.provisional);
    // The account may well have paid as much as the only purchase of a credit card, on that day.
    return yaContadas(compras, extracto) >= BASTAN;
  });
}

/** What they paid belongs to that account. One that a person named stays as it is. */
export function juntarDebito(extracto: readonly Apunte[], cuenta: string) {
  if (!cuenta) return;
  for (const tarjeta of eranDeDebito(extracto, cuenta).filter(sinNombrar)) {
    noEraTarjeta(tarjeta.id);
    quitarCuenta(tarjeta, cuentaPorId(cuenta) ?? { id: cuenta });
  }
}
