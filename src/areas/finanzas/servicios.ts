// What other areas ask of the money.

import { D, memoPintado, S, V } from '../../cascara';
import {
  haCaducado,
  mesDeISO,
  previsionMes,
  recurrentes,
  rentaDisponible,
} from '../../nucleo/dinero/finanzas';
import { hoyISO } from '../../nucleo/fechas';
import { anotar } from '../../nucleo/registro';
import type { Categoria, Centimos, Movimiento } from '../../nucleo/tipos/dinero';
import './vista';

/** The movements that count: all but the captures that the bank never confirmed. */
export const movimientos = (): Movimiento[] => (S.fin?.movimientos ?? []).filter(m => !haCaducado(m));

/** The tree of spending categories. */
export const catsGasto = (): Categoria[] => D.categorias_gasto?.categorias ?? [];

/** The month that the money screens show: with nothing yet of this one, the latest that has something. */
export function mesActual(): string {
  const meses = movimientos().map(m => mesDeISO(m.fecha));
  const este = mesDeISO(hoyISO());
  return V.finMes || (!meses.length || meses.includes(este) ? este : meses.reduce((a, b) => (a > b ? a : b)));
}

function calculaDisponible(): Centimos | null {
  const hoy = hoyISO();
  const movs = movimientos();
  const cats = catsGasto();
  const prevision = previsionMes(movs, recurrentes(movs, hoy), mesActual(), hoy, cats);
  return prevision?.disponible ?? rentaDisponible(movs, hoy, cats)?.mediaMes ?? null;
}

/** What is left to spend this month; null when the money does not tell. It reads every movement. */
export const disponibleDelMes = (): Centimos | null =>
  memoPintado('disponible-del-mes', () => {
    try {
      return calculaDisponible();
    } catch (error) {
      anotar('disponible', error);
      return null;
    }
  });
