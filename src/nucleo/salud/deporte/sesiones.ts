import { redondeoA } from '../../redondeo';
import type { DeporteConocido, Sesion } from '../../tipos/cuidados';

const MET = { correr: 9.8, otro: 5 };
/** Energy of a minute when the weight is not known. */
const KCAL_MINUTO = { correr: 11, otro: 6 };
const POR_MET = 1.15;

/** Energy of a session for a weight in kilos. */
export function kcalDeSesion(s: Pick<Sesion, 'tipo' | 'met' | 'min'>, kg?: number | null): number {
  const min = Number(s.min) || 0;
  const como = s.tipo === 'correr' ? 'correr' : 'otro';
  const propio = s.met && s.met > 0 ? s.met : null;
  if (kg && kg > 0) return Math.round(((propio ?? MET[como]) * kg * min) / 60);
  return Math.round(min * (propio ? propio * POR_MET : KCAL_MINUTO[como]));
}

/** The session with the energy cost of its sport, unless it has its own. */
export function conMet<S extends Pick<Sesion, 'tipo' | 'met'>>(
  s: S,
  deportes: readonly DeporteConocido[],
): S {
  const met = s.met || deportes.find(({ id }) => id === s.tipo)?.met;
  return s.met || !met ? s : { ...s, met };
}

export interface Carga {
  n: number;
  min: number;
  km: number;
}
/** Sessions, minutes and kilometres between two days, both included. */
export function cargaSemanal(sesiones: readonly Sesion[], desde: string, hasta: string): Carga {
  const dentro = sesiones.filter(({ iso }) => iso >= desde && iso <= hasta);
  const suma = (cuanto: (s: Sesion) => number | null | undefined) =>
    dentro.reduce((total, s) => total + (cuanto(s) || 0), 0);
  return {
    n: dentro.length,
    min: suma(s => s.min),
    km: redondeoA(
      suma(s => s.km),
      1,
    ),
  };
}
