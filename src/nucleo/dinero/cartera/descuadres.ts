// Broker statements do not record splits: the units that follow from the operations against those declared.

import { redondeoA } from '../../redondeo';
import type { Operacion, Posicion } from '../../tipos/dinero';
import { type Lista, presentes } from '../finanzas/listas';

/** The factors tried; the order decides which one wins. The inverse of each is the reverse split. */
export const FACTORES_SPLIT = [2, 3, 4, 5, 6, 7, 8, 10, 15, 20, 25, 50, 1.5, 2.5, 4 / 3] as const;

/** Fractional units carry tails: less than this is no difference. */
const MARGEN = 0.001;

const unidades = (operaciones: Lista<Operacion>): number =>
  presentes(operaciones).reduce((total, o) => total + (Number(o.unidades) || 0), 0);

export function factorSplit(calculadas: number, broker: number): number | null {
  if (!calculadas || !broker) return null;
  for (const f of FACTORES_SPLIT) {
    if (Math.abs(broker - calculadas * f) < MARGEN) return f;
    if (Math.abs(broker * f - calculadas) < MARGEN) return 1 / f;
  }
  return null;
}

export interface Descuadre {
  calculadas: number;
  broker: number;
  /** Broker minus computed. */
  dif: number;
  /** The split that explains it, or null: an operation is missing. */
  split: number | null;
}

export function descuadre(pos: Posicion): Descuadre | null {
  const broker = Number(pos.unidades) || 0;
  if (!broker || pos.cerrada || !(pos.lotes?.length || pos.ventas?.length)) return null;
  const calculadas = redondeoA(unidades(pos.lotes) - unidades(pos.ventas), 8);
  if (Math.abs(broker - calculadas) < MARGEN) return null;
  return {
    calculadas,
    broker,
    dif: redondeoA(broker - calculadas, 6),
    split: factorSplit(calculadas, broker),
  };
}

export const descuadres = (posiciones: Lista<Posicion>): (Descuadre & { id: string; nombre: string })[] =>
  presentes(posiciones).flatMap(pos => {
    const mal = descuadre(pos);
    return mal ? [{ id: pos.id, nombre: pos.nombre, ...mal }] : [];
  });
