// What is said of a task in more than one place.

import { D, S } from '../../cascara';
import { type EstadoViva, colaDe as enlacesDe, esperaEnTexto, esVerano } from '../../nucleo/casa/tareas';
import { elCuando, hoyISO } from '../../nucleo/fechas';
import { cuantos, listar, minuscula } from '../../nucleo/formato';
import type { Tarea } from '../../nucleo/tipos/casa';
import { tareaDe } from './servicios/estado';

/** The name in the middle of a sentence; empty for a task that is gone. */
export const enFrase = (id: string | undefined): string => minuscula(tareaDe(id ?? '')?.nombre ?? '');
export const nombreZona = ({ zona }: Tarea): string => D.iZona.get(zona)?.nombre ?? '';

/** "2 días de retraso", "toca hoy", "toca el jueves". */
export const textoPlazo = ({ dias, vence }: EstadoViva): string =>
  dias < 0 ? `${cuantos(-dias, 'día', 'días')} de retraso` : `toca ${elCuando(dias ? vence : hoyISO())}`;

export const padreDe = (id: string): Tarea | undefined =>
  D.tareas.tareas.find(t => enlacesDe(t).some(({ tarea }) => tarea === id));

/** "1 h 30 min tras poner la lavadora" */
export function vieneDe({ id }: Tarea): string {
  const padre = padreDe(id);
  const enlace = padre && enlacesDe(padre).find(({ tarea }) => tarea === id);
  if (!enlace) return 'sin enganchar';
  const espera = (esVerano(hoyISO()) && enlace.minutos_verano) || enlace.minutos;
  return `${esperaEnTexto(espera)} tras ${enFrase(padre.id)}`;
}

/** The tasks that follow this one, as in "y detrás, tender la ropa". */
export const detras = (t: Tarea): string => listar(enlacesDe(t).map(({ tarea }) => enFrase(tarea)));
export const colaDe = (t: Tarea): string => (detras(t) ? ` · y detrás, ${detras(t)}` : '');

/** The parent that set a task going, when one did. */
export const deQuienSale = (id: string): string => enFrase(S.cadenas[id]?.de);
