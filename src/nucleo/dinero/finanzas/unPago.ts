// What counts as one payment: what comes on one day, or in one month.

import { porClave } from '../../listas';
import { mesDeISO } from '../../meses';
import { mediana, redondea, suma } from './importes';

export interface Pago {
  fecha: string;
  cents: number;
}

export const diaDe = (p: Pago): number => Number(p.fecha.slice(8, 10));
/** Days of the month between two: the 30th and the 1st are neighbours. */
export const lejos = (a: number, b: number): number => Math.min(Math.abs(a - b), 30 - Math.abs(a - b));

/** What comes on one day counts as one, as two pensions, or the fees of two flats. */
export function deUnaVez<P extends Pago>(pagos: readonly P[]): P[] {
  const dias = [...porClave(pagos, p => p.fecha).values()];
  const habitual = mediana(dias.map(delDia => delDia.length));
  const normal = mediana(pagos.map(p => p.cents));
  const desvio = (p: P): number => Math.abs(p.cents - normal);
  // On a day with more than usual an extra pay is among them, a charge made twice, or something else bought there.
  const elDeSiempre = (delDia: P[]): P => delDia.reduce((a, b) => (desvio(b) < desvio(a) ? b : a));
  const juntos = (delDia: P[]): P => {
    const parte = Math.min(1, habitual / delDia.length);
    return { ...delDia[0]!, cents: redondea(suma(delDia, p => p.cents) * parte) };
  };
  return dias.map(habitual === 1 ? elDeSiempre : juntos);
}

/** On how many days of a month there is something to pay: on the 1st and the 31st it is one bill that a weekend moved. */
function diasDePago(delMes: readonly Pago[]): number {
  const dias = [...new Set(delMes.map(diaDe))];
  return dias.length - Number(dias.at(-1)! - dias[0]! >= 28);
}

/** Two or three bills of one company, each on its own day of the month, count as one a month. The oldest comes first. */
export function deUnMes<P extends Pago>(pagos: readonly P[]): readonly P[] {
  const meses = [...porClave(pagos, p => mesDeISO(p.fecha)).values()];
  const dias = mediana(meses.map(diasDePago));
  if (dias < 2 || dias > 3) return pagos;
  // Most come again a month later, but for a weekend; those of a shop do not.
  const guardanSuDia = meses
    .slice(1)
    .flatMap((delMes, i) => delMes.map(p => meses[i]!.some(otro => lejos(diaDe(otro), diaDe(p)) <= 2)));
  if (guardanSuDia.filter(Boolean).length * 5 < guardanSuDia.length * 4) return pagos;
  return meses.map(delMes => ({ ...delMes[0]!, cents: suma(delMes, p => p.cents) }));
}
