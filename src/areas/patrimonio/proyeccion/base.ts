// What comes in and goes out in a month of the years to come, from what the movements tell.

import { netoEntonces } from '../../../nucleo/dinero/deuda';
import { evolucion, mesDeISO } from '../../../nucleo/dinero/finanzas';
import { type BaseMensual, baseMensual } from '../../../nucleo/dinero/proyeccion';
import { sumaMeses } from '../../../nucleo/meses';
import { centimos, type Deuda } from '../../../nucleo/tipos/dinero';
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

/** Payslips alone say what a month brought, not what it cost: such months tell nothing. */
export function baseDeHoy(hoy: string): BaseMensual | null {
  const anio = evolucion(movimientos(), hoy, 13, catsGasto());
  const conGasto = new Set(anio.flatMap(({ mes, gastos }) => (gastos ? mes : [])));
  const movs = movimientos().filter(m => conGasto.has(mesDeISO(m.fecha)));
  return baseMensual(movs, hoy, catsGasto(), deudasDelAnio(hoy));
}
