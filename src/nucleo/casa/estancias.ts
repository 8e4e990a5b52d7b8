// The rooms of the home, and which of their chores are up to date.

import type { Estancia, Tarea } from '../tipos/casa';
import type { EstadoTarea } from './tareas';

export const ZONA_A_ESTANCIA: Record<string, string> = {
  diario: 'casa',
  cocina: 'cocina',
  ropa: 'colada',
  bano: 'bano',
  general: 'casa',
  fuera: 'fuera',
  fondo: 'casa',
  mascotas: 'animales',
};

type Situada = Pick<Tarea, 'estancia' | 'zona'>;

export function estanciaDe(tarea: Situada, conocidas: ReadonlySet<string>): string {
  if (tarea.estancia && conocidas.has(tarea.estancia)) return tarea.estancia;
  return Object.hasOwn(ZONA_A_ESTANCIA, tarea.zona) ? ZONA_A_ESTANCIA[tarea.zona]! : 'casa';
}

/** Null for a chore asleep, which counts neither way. */
export const alDia = (e: EstadoTarea | null | undefined): boolean | null =>
  !e || e.dormida ? null : !e.nunca && e.dias >= 0;

export interface GrupoEstancia<T> {
  estancia: Estancia;
  tareas: (T & { alDia: boolean | null })[];
  /** How many of them count, and how many of those are up to date. */
  cuentan: number;
  alDia: number;
}

export function porEstancia<T extends { t: Situada; e: EstadoTarea }>(
  entradas: readonly T[],
  catalogo: readonly Estancia[],
  { fuera = [] }: { fuera?: Iterable<string> } = {},
): GrupoEstancia<T>[] {
  const conocidas = new Set(catalogo.map(({ id }) => id));
  const quitadas = new Set(fuera);
  const grupos = new Map<string, GrupoEstancia<T>>();
  const abre = (estancia: Estancia) => {
    const grupo: GrupoEstancia<T> = { estancia, tareas: [], cuentan: 0, alDia: 0 };
    grupos.set(estancia.id, grupo);
    return grupo;
  };
  catalogo.forEach(abre);
  for (const entrada of entradas) {
    const id = estanciaDe(entrada.t, conocidas);
    const grupo = grupos.get(id) ?? abre({ id, nombre: id, icono: 'casa' });
    const bien = alDia(entrada.e);
    grupo.tareas.push({ ...entrada, alDia: bien });
    if (bien !== null) grupo.cuentan++;
    if (bien) grupo.alDia++;
  }
  return [...grupos.values()].filter(({ estancia, tareas }) => tareas.length && !quitadas.has(estancia.id));
}

export function tareasDeEstancia<T extends Situada>(
  tareas: readonly T[],
  id: string,
  catalogo: readonly Estancia[],
): T[] {
  const conocidas = new Set(catalogo.map(estancia => estancia.id));
  return tareas.filter(tarea => estanciaDe(tarea, conocidas) === id);
}
