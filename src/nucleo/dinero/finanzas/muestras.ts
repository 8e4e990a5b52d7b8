// What the tests of money share.

import datos from '../../../../public/data/categorias_gasto.json';
import { type Categoria, type ClaseActivo, centimos, type Movimiento } from '../../tipos/dinero';

export const CATS = datos.categorias as Categoria[];
export const CLASES = datos.clases_patrimonio as ClaseActivo[];

let cuenta = 0;
export const mv = (
  fecha: string,
  cents: number,
  concepto = 'MERCADONA',
  mas: Partial<Movimiento> = {},
): Movimiento => ({ id: `m${++cuenta}`, fecha, cents: centimos(cents), concepto, ...mas });
