// The instalments to come of the loans that one has noted, and the charges by which the bank tells of them.

import { estadoDeuda, SUBS_DEUDA } from '../../../nucleo/dinero/deuda';
import type { Recurrente } from '../../../nucleo/dinero/finanzas';
import { lejos } from '../../../nucleo/dinero/finanzas/unPago';
import { sumaMeses } from '../../../nucleo/meses';
import type { Deuda } from '../../../nucleo/tipos/dinero';
import { fin } from './libro';

export const esPrestamo = ({ sub = '' }: { sub?: string }): boolean => SUBS_DEUDA.includes(sub);

/** The debts that have an instalment to come, each until its last one. */
export const deudasPorPagar = (hoy: string): Deuda[] =>
  (fin().deudas ?? []).flatMap(deuda => {
    const quedan = deuda.cerrada ? 0 : estadoDeuda(deuda, hoy)?.quedan;
    if (quedan === 0) return [];
    // As many as were left when somebody last counted them.
    return { ...deuda, ...(quedan && deuda.pagadasEl && { fin: sumaMeses(deuda.pagadasEl, quedan) }) };
  });

/** By how much of an instalment its charge may differ: a review changes that of a loan. A larger step is another charge. */
const margenDe = (cargo: Recurrente): number => (esPrestamo(cargo) ? 0.15 : 0.05);

/** The charge by which the bank tells of a debt: monthly, about its day, and of the amount nearest to its own. */
function cargoDe({ cuotaCents, diaPago }: Deuda, cargos: readonly Recurrente[]) {
  // Such a debt is not expected itself: its charge is all that tells of it.
  if (!cuotaCents || !diaPago) return undefined;
  const difiere = ({ cents }: Recurrente) => Math.abs(cents - cuotaCents);
  return cargos
    .filter(
      cargo =>
        cargo.vigente &&
        cargo.periodo === 'mes' &&
        difiere(cargo) <= cuotaCents * margenDe(cargo) &&
        lejos(Number(cargo.ultimo.slice(8)), diaPago) <= 5,
    )
    .sort((a, b) => difiere(a) - difiere(b))[0];
}

/** Each instalment once: of what the bank charges now, on the day that was noted. */
export function sinRepetirCuotas(deudas: readonly Deuda[], cargos: readonly Recurrente[]) {
  const suyos = deudas.map(deuda => cargoDe(deuda, cargos));
  return {
    deudas: deudas.map((deuda, i) => ({ ...deuda, cuotaCents: suyos[i]?.cents ?? deuda.cuotaCents })),
    recurrentes: cargos.filter(cargo => !suyos.includes(cargo)),
  };
}
