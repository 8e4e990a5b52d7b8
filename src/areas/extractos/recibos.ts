// The one charge by which the bank collects a month of the card. Beside its purchases it must not count.

import { compraAlgo, LIQUIDACION, pareceLiquidacion, porFecha, seCobra } from '../../nucleo/dinero/finanzas';
import { type ExtractoTarjeta, esSuLiquidacion } from '../../nucleo/documentos/extracto_tarjeta';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import {
  apartarLiquidaciones,
  contarLosQueVanSolos,
  fin,
  movimientos,
  noEsGasto,
  subsGasto,
  tarjetasDeCredito,
} from '../finanzas/servicios';

type Liquidacion = Pick<ExtractoTarjeta, 'importeCents' | 'fechaCargo' | 'hasta'>;

/** It counts as an expense: whole, or by the parts it was split into. */
const cuenta = (recibo: Movimiento): boolean => !!recibo.desglosado || recibo.sub !== LIQUIDACION;

/** The bank's charges that may be the one for a settlement. A purchase of those days may have cost the same. */
function recibosDe(liquidacion: Liquidacion): Movimiento[] {
  const tarjetas = tarjetasDeCredito();
  const posibles = movimientos()
    .filter(m => !tarjetas.has(m.cuenta ?? '') && esSuLiquidacion(liquidacion, m))
    .sort(porFecha);
  const claros = posibles.filter(pareceLiquidacion);
  // The card of a shop goes by the shop's name, and is collected like a bill.
  return claros.length ? claros : posibles.filter(m => seCobra(m) || !compraAlgo(m, subsGasto()));
}

/** The one that still counts beside the purchases. */
export const reciboDe = (liquidacion: Liquidacion) => recibosDe(liquidacion).find(cuenta);
/** The one that no longer does. */
export const reciboApartado = (liquidacion: Liquidacion) => recibosDe(liquidacion).find(m => !cuenta(m));

/** The charges that came later than the purchases. Each settlement has one. */
export function reconocerRecibos() {
  for (const doc of fin().documentos ?? []) {
    if (doc.tipo !== 'tarjeta' || !doc.importeCents || doc.movId) continue;
    const recibo = reciboDe({ importeCents: doc.importeCents, fechaCargo: doc.fecha ?? '', hasta: '' });
    if (!recibo || recibo.subManual || recibo.desglosado) continue;
    noEsGasto(recibo);
    doc.movId = recibo.id;
  }
  apartarLiquidaciones();
  contarLosQueVanSolos();
}
