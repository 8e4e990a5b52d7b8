// The catalogues merged with what the user has of their own.

import { recetasAjenas } from '../nucleo/comida/ajenas';
import type { SemanaTipo } from '../nucleo/tipos/casa';
import type { Producto, Receta } from '../nucleo/tipos/comida';
import { memoPintado } from './memo';
import { D, S } from './mundo';

let IPROD_PROP = new Map<string, Producto>();
const deProductos = new Map<string, unknown>();

/** Rebuilds the index of own products. Call it after `prodProp` changes. */
export function refrescarProductos() {
  IPROD_PROP = new Map((S.prodProp ?? []).map(p => [p.id, p]));
  deProductos.clear();
}

/** A value that depends on the products alone: it outlives all other changes. */
export function memoProductos<T>(clave: string, fn: () => T): T {
  if (!deProductos.has(clave)) deProductos.set(clave, fn());
  return deProductos.get(clave) as T;
}

export const recetas = (): Receta[] => [...D.recetas.recetas, ...(S.recetas ?? [])];
export const productos = (): Producto[] => [...D.productos.productos, ...(S.prodProp ?? [])];

export function receta(id: string | null | undefined): Receta | undefined {
  if (!id) return undefined;
  const conId = (buscado: string) => D.iReceta.get(buscado) ?? (S.recetas ?? []).find(r => r.id === buscado);
  const vivo = D.iAlias.get(id);
  const conocida = conId(id) ?? (vivo ? conId(vivo) : undefined);
  return conocida ?? memoPintado('recetas-ajenas', () => recetasAjenas(S.plan)).get(id);
}

/** Never absent: an unknown id gives a record named by itself. */
export function producto(id: string): Producto {
  const conocido = D.iProd.get(id) ?? IPROD_PROP.get(id);
  if (conocido) return conocido;
  const comun = { id, unidad: 'ud', formato: 1 } as const;
  return typeof id === 'string' && id.startsWith('libre:')
    ? { ...comun, nombre: id.slice(6), pasillo: 'otros', tienda: '', libre: true }
    : { ...comun, nombre: id, pasillo: 'despensa', tienda: 'mercadona' };
}

/** The week type in force: the list itself, not a copy. */
export const semanaTipo = (): SemanaTipo => S.tipo ?? D.disponibilidad.dias;

/** Whether the kitchen has a piece of equipment; what needs none always can be made. */
export const equipoDe = (id: string): boolean =>
  id === 'crudo' || !!(S.equipo?.[id] ?? D.disponibilidad.equipo.find(pieza => pieza.id === id)?.tiene);
