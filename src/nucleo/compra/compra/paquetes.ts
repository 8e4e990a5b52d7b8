import { paquetesPara, redondeoA } from '../../redondeo';
import type { Uso } from './necesidades';

/** What an earlier shop leaves of its packages, and until when it keeps. */
export interface Resto {
  cant: number;
  vence: string;
}

/** How much of some uses it still reaches. */
export function delResto(resto: Resto | undefined, usos: readonly Uso[], pedido: number): number {
  if (!resto) return 0;
  const aTiempo = usos.filter(({ iso }) => iso <= resto.vence).reduce((suma, { cant }) => suma + cant, 0);
  return Math.min(resto.cant, aTiempo, pedido);
}

/**
 * Packages for what is missing. The last one is not opened for less than a tenth of it, when the dish that it is
 * for has most of what it takes.
 */
export function paquetesJustos(falta: number, ultimo: Uso | undefined, formato: number): number {
  const paquetes = paquetesPara(falta, formato);
  const delUltimo = redondeoA(falta - (paquetes - 1) * formato, 3);
  const plato = ultimo ? ultimo.cant / ultimo.rs.length : 0;
  return delUltimo < formato / 10 && delUltimo <= plato / 2 ? Math.max(0, paquetes - 1) : paquetes;
}
