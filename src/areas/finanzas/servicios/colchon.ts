// How long the cash would last without an income.

import { colchon, evolucion, mediana, mesMenos } from '../../../nucleo/dinero/finanzas';
import { fijosCombinados } from '../../../nucleo/dinero/suscripciones';
import type { Centimos } from '../../../nucleo/tipos/dinero';
import { catsGasto, fin, movimientos } from './libro';
import { esteMes, recurrentesDeHoy } from './meses';

/** At what a month usually costs, as one still eats; at the fixed costs while no more than those is known. */
export function colchonDeHoy(efectivo: Centimos | null) {
  const { suscripciones, bajas } = fin();
  const { mensual: fijos } = fijosCombinados(recurrentesDeHoy(), suscripciones, bajas);
  const anio = evolucion(movimientos(), mesMenos(esteMes(), 1), 12, catsGasto());
  const habitual = mediana(anio.flatMap(({ gastos }) => gastos ?? []));
  const [alMes, de] = fijos && habitual > fijos ? [habitual, 'gastos'] : [fijos, 'gastos fijos'];
  return { alMes, de, meses: efectivo === null ? null : colchon(Math.max(0, efectivo), alMes) };
}
