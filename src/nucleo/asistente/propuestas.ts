// What a model may propose. The table is closed: nothing outside it ever becomes a button.

import { esDia } from '../fechas';
import { esMapa } from '../mapa';
import { listaDe, textoDe } from './json';

export type Cambio =
  | { que: 'rehacer'; dia: string }
  | { que: 'siempre'; hueco: string; platos: string[] }
  | { que: 'poner'; dia: string; hueco: string; plato: string };

/** The label comes from the model: the app says in its own words what a tap does. */
export type Propuesta = { texto: string } & (
  | { accion: 'abrir'; destino: string }
  | { accion: 'rehacer-dia'; dia: string }
  | { accion: 'a-la-compra'; nombre: string }
  | { accion: 'hacer-tarea'; tarea: string }
  | { accion: 'plan-comida'; cambios: Cambio[] }
);

export const ACCIONES: Record<Propuesta['accion'], { que: string; campo: string }> = {
  abrir: { que: 'abrir', campo: 'destino' },
  'rehacer-dia': { que: 'rehacer el menú de un día', campo: 'dia' },
  'a-la-compra': { que: 'añadir algo a la lista de la compra', campo: 'nombre' },
  'hacer-tarea': { que: 'marcar una tarea hecha', campo: 'tarea' },
  'plan-comida': { que: 'cambiar el menú', campo: 'cambios' },
};

/** A whole week: five meals, seven days. */
export const MAX_CAMBIOS = 35;
const MAX_PLATOS = 8;

const recorta = (x: unknown, letras = 80): string => textoDe(x).trim().slice(0, letras);

export function cambioValido(x: unknown): Cambio | null {
  if (!esMapa(x)) return null;
  const [dia, hueco, plato] = [recorta(x.dia, 10), recorta(x.hueco, 20).toLowerCase(), recorta(x.plato)];
  if (esDia(dia) && x.rehacer) return { que: 'rehacer', dia };
  if (hueco && Array.isArray(x.siempre)) {
    const platos = x.siempre
      .map(uno => recorta(uno))
      .filter(Boolean)
      .slice(0, MAX_PLATOS);
    return platos.length ? { que: 'siempre', hueco, platos } : null;
  }
  return esDia(dia) && hueco && plato ? { que: 'poner', dia, hueco, plato } : null;
}

function campoDe(accion: string, valor: unknown): string | Cambio[] | null {
  if (accion !== 'plan-comida') return recorta(valor) || null;
  const cambios = listaDe(valor).flatMap(uno => cambioValido(uno) ?? []);
  return cambios.length ? cambios.slice(0, MAX_CAMBIOS) : null;
}

/** Its form only: whether it can be carried out depends on the home, and on the moment. */
export function accionValida(x: unknown): Propuesta | null {
  if (!esMapa(x)) return null;
  const accion = textoDe(x.accion).trim();
  if (!Object.hasOwn(ACCIONES, accion)) return null;
  const { que, campo } = ACCIONES[accion as Propuesta['accion']];
  const valor = campoDe(accion, x[campo]);
  if (!valor) return null;
  return { accion, texto: recorta(x.texto, 60) || que, [campo]: valor } as Propuesta;
}
