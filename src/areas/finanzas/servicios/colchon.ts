// How long the cash would last without an income.

import { reparto } from '../../../nucleo/dinero/cartera';
import { colchon, evolucion, mediana, mesMenos } from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import type { Centimos } from '../../../nucleo/tipos/dinero';
import { catsGasto, clasesActivo, fin, movimientos } from './libro';
import { esteMes, fijosDeHoy } from './meses';

/** The cash that one has, in euros; null while none is noted. */
function enEfectivo(): Centimos | null {
  const { clases } = reparto(fin().posiciones, fin().cotiz, clasesActivo(), hoyISO());
  return clases.find(({ id }) => id === 'efectivo')?.cents ?? null;
}

/** At what a month usually costs, as one still eats; at the fixed costs while no more than those is known. */
export function colchonDeHoy() {
  const { mensual: fijos } = fijosDeHoy();
  const anio = evolucion(movimientos(), mesMenos(esteMes(), 1), 12, catsGasto());
  // A month that only payslips tell of says nothing of what it cost.
  const habitual = mediana(anio.flatMap(({ gastos }) => gastos || []));
  const [alMes, de] = fijos && habitual > fijos ? [habitual, 'gastos'] : [fijos, 'gastos fijos'];
  const efectivo = enEfectivo();
  return { efectivo, alMes, de, meses: efectivo === null ? null : colchon(Math.max(0, efectivo), alMes) };
}
