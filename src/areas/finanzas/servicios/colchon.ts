// How long the cash would last without an income.

import { colchon, evolucion, mediana, mesMenos } from '../../../nucleo/dinero/finanzas';
import { fijosCombinados } from '../../../nucleo/dinero/suscripciones';
import type { Centimos } from '../../../nucleo/tipos/dinero';
import { catsGasto, fin, movimientos } from './libro';
import { esteMes, recurrentesDeHoy } from './meses';

/** What a month of the last year usually costs; nothing while there are not three of them. */
function gastoHabitual(): number {
  const filas = evolucion(movimientos(), mesMenos(esteMes(), 1), 12, catsGasto());
  const gastos = filas.flatMap(fila => fila.gastos ?? []);
  return gastos.length < 3 ? 0 : mediana(gastos);
}

interface Colchon {
  /** Null while the cash or the fixed costs are not known. */
  meses: number | null;
  alMes: number;
  /** What a month costs: one still eats. The fixed costs alone count only while nothing else is known. */
  de: 'gastos' | 'gastos fijos';
}
export function colchonDeHoy(efectivo: Centimos | null): Colchon {
  const { suscripciones, bajas } = fin();
  const { mensual: fijos } = fijosCombinados(recurrentesDeHoy(), suscripciones, bajas);
  const habitual = gastoHabitual();
  const todo = fijos > 0 && habitual > fijos;
  const alMes = todo ? habitual : fijos;
  return {
    meses: efectivo === null ? null : colchon(Math.max(0, efectivo), alMes),
    alMes,
    de: todo ? 'gastos' : 'gastos fijos',
  };
}
