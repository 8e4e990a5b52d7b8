// What comes in and goes out in a month of the years to come, from what the movements tell.

import { netoEntonces } from '../../../nucleo/dinero/deuda';
import { evolucion, mediana, mesDeISO, mesMenos, suma } from '../../../nucleo/dinero/finanzas';
import { type BaseMensual, baseMensual } from '../../../nucleo/dinero/proyeccion';
import { sumaMeses } from '../../../nucleo/meses';
import { centimos, type Deuda, type Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, fin, movimientos } from '../../finanzas/servicios';

/**
 * The debts that half of the last twelve full months paid for: one that was paid off since then costs nothing more, and
 * its instalments are no spending to come.
 */
function deudasDelAnio(hoy: string): Deuda[] {
  const antes = sumaMeses(hoy, -8, 31);
  const seDebia = (deuda: Deuda) => netoEntonces(centimos(0), [deuda], antes, hoy)! < 0;
  return (fin().deudas ?? []).map(deuda =>
    seDebia(deuda) ? { ...deuda, cerrada: undefined, pagadas: 0 } : deuda,
  );
}

/** Those of the months that tell what was spent: payslips alone say what a month brought, not what it cost. */
function deMesesConGasto(hoy: string): Movimiento[] {
  const anio = evolucion(movimientos(), hoy, 14, catsGasto());
  const meses = new Set(anio.flatMap(({ mes, gastos }) => (gastos ? mes : [])));
  return movimientos().filter(m => meses.has(mesDeISO(m.fecha)));
}

/**
 * Extra pays, holidays and yearly bills are in no middle month: once a whole year is known, its mean counts. What comes
 * once, as the sale of a car, is in it as no more than the usual month twice; the newest month may still lack its salary.
 */
function conElAnioEntero(base: BaseMensual, movs: readonly Movimiento[]): BaseMensual {
  const hasta = mesMenos(base.hasta, 1);
  const anio = evolucion(movs, hasta, 12, catsGasto());
  if (base.mesesConDatos < 10 || anio.some(({ n }) => !n)) return base;
  const media = (valores: readonly number[]) => {
    const tope = 2 * mediana(valores);
    return Math.round(suma(valores, valor => Math.min(valor, tope)) / 12);
  };
  return {
    ...base,
    ingreso: centimos(media(anio.map(({ ingresos }) => ingresos ?? 0))),
    gasto: centimos(media(anio.map(({ gastos }) => gastos ?? 0)) - base.cuotasEnGasto),
    mesesConDatos: 12,
    desde: anio[0]!.mes,
    hasta,
    medida: 'media',
  };
}

/** Null with less than three whole months that tell it. */
export function baseDeHoy(hoy: string): BaseMensual | null {
  const movs = deMesesConGasto(hoy);
  const base = baseMensual(movs, hoy, catsGasto(), deudasDelAnio(hoy));
  return base && conElAnioEntero(base, movs);
}
