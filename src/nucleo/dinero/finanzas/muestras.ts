// What the tests of money share.

import datos from '../../../../public/data/categorias_gasto.json';
import { type Categoria, type ClaseActivo, centimos, type Movimiento } from '../../tipos/dinero';
import type { Recurrente, Ritmo } from './recurrentes';

export const CATS = datos.categorias as Categoria[];
export const CLASES = datos.clases_patrimonio as ClaseActivo[];

let cuenta = 0;
export const mv = (
  fecha: string,
  cents: number,
  concepto = 'MERCADONA',
  mas: Partial<Movimiento> = {},
): Movimiento => ({ id: `m${++cuenta}`, fecha, cents: centimos(cents), concepto, ...mas });

/** A charge that comes back. */
export const fijo = (cents: number, periodo: Ritmo | null, mas: Partial<Recurrente> = {}): Recurrente => ({
  huella: 'alquiler',
  cents: centimos(cents),
  veces: 5,
  meses: 5,
  ultimo: '2025-01-05',
  signo: '-',
  periodo,
  vigente: true,
  ...mas,
});
