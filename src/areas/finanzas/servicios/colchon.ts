// How long the cash would pay the fixed costs.

import { reparto } from '../../../nucleo/dinero/cartera';
import { colchon } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import type { Centimos } from '../../../nucleo/tipos/dinero';
import { clasesActivo, fin } from './libro';
import { fijosDeHoy } from './meses';

/** The cash that one has, in euros; null while none is noted. */
function enEfectivo(): Centimos | null {
  const { clases } = reparto(fin().posiciones, fin().cotiz, clasesActivo(), hoyISO());
  return clases.find(({ id }) => id === 'efectivo')?.cents ?? null;
}

export function colchonDeHoy() {
  const { mensual } = fijosDeHoy();
  const efectivo = enEfectivo();
  return { efectivo, mensual, meses: efectivo === null ? null : colchon(Math.max(0, efectivo), mensual) };
}
