/** Plain records for tests: name only what the case is about. */

import type { Producto, Receta } from '../../tipos/comida';

export const unProducto = (id: string, datos: Partial<Producto> = {}): Producto => ({
  id,
  nombre: id,
  pasillo: 'despensa',
  unidad: 'g',
  formato: 1000,
  tienda: 'mercadona',
  ...datos,
});

export const unaReceta = (id: string, datos: Partial<Receta> = {}): Receta => ({
  id,
  nombre: id,
  minutos: 10,
  equipo: [],
  momento: ['comida'],
  nutricion: { kcal: 0, prot: 0, carb: 0, gras: 0 },
  raciones: 1,
  ingredientes: [],
  ...datos,
});
