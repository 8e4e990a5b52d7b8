// What other areas ask of the money.

import { D, S } from '../../cascara';
import { haCaducado } from '../../nucleo/finanzas';
import type { Categoria, Movimiento } from '../../nucleo/tipos/dinero';

/** The movements that count: all but the captures that the bank never confirmed. */
export const movimientos = (): Movimiento[] => (S.fin?.movimientos ?? []).filter(m => !haCaducado(m));

/** The tree of spending categories. */
export const catsGasto = (): Categoria[] => D.categorias_gasto?.categorias ?? [];
