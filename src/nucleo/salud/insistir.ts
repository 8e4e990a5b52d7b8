// How long a dose is asked for: until it is taken, or until the next one of the same medicine is nearer.

import { sumaDias } from '../fechas';
import { sinTildes } from '../formato';
import type { Tratamiento } from '../tipos/cuidados';
import { activos } from './botiquin';
import { MOMENTOS_SUPL, type Momento } from './tomas';

/** The instant of an hour of a day, in the zone that one is in by then. */
type En = (iso: string, hora: string) => Date | null | undefined;

const HORA = 3_600_000;

/** Whoever takes ten units at breakfast and eight at lunch writes down two treatments of one medicine. */
const sinCantidad = (que: string) =>
  sinTildes(que)
    .replace(/\b\d[\d.,/]*/g, '')
    .trim();

/** When the same medicine is due again, also where each of its doses stands as a treatment of its own; never after the last. */
function tocaOtraVez(t: Tratamiento, iso: string, m: Momento, tratamientos: readonly Tratamiento[], en: En) {
  const momentosDe = (dia: string) => {
    const iguales = activos(tratamientos, dia).filter(otro => sinCantidad(otro.que) === sinCantidad(t.que));
    return MOMENTOS_SUPL.filter(({ id }) => iguales.some(igual => igual.momentos.includes(id)));
  };
  const otro = momentosDe(iso).find(({ hora }) => hora > m.hora);
  if (otro) return Number(en(iso, otro.hora));
  const manana = sumaDias(iso, 1);
  const [primero] = momentosDe(manana);
  return primero ? Number(en(manana, primero.hora)) : Number.POSITIVE_INFINITY;
}

export interface TomaDebida {
  t: Tratamiento;
  /** When the same medicine is due again. */
  siguiente: number;
  /** Until when this one rings again: until the next one is nearer, but not into the night. */
  insisteHasta: number;
}

/** The dose of a treatment on a day, at one of its moments. */
export function tomaDebida(
  t: Tratamiento,
  iso: string,
  m: Momento,
  tratamientos: readonly Tratamiento[],
  en: En,
): TomaDebida {
  const siguiente = tocaOtraVez(t, iso, m, tratamientos, en);
  const aMedias = (Number(en(iso, m.hora)) + siguiente) / 2;
  // Before a flight to the east, the next day begins by its clock while this one is still on.
  const medianoche = Math.max(Number(en(iso, '23:59')), Number(en(sumaDias(iso, 1), '00:00')));
  return { t, siguiente, insisteHasta: Math.min(aMedias, medianoche) };
}

/**
 * Which doses of one moment to ask for when its notice rings. Whoever is asked for two of the same medicine may take
 * them at once: lunch's insulin does not ring shortly before dinner's because a pill beside it is still to be taken.
 */
export function loQueSePide(tomas: readonly TomaDebida[], suena: number): TomaDebida[] {
  const separadas = tomas.filter(({ siguiente }) => siguiente - suena >= HORA / 2);
  // It may have been put off for an hour.
  const aTiempo = separadas.filter(({ insisteHasta }) => suena <= insisteHasta + HORA);
  return aTiempo.length ? aTiempo : separadas;
}

/** Until when the phone may ring late with all of them, if it was off at their hour. */
export const pedidasHasta = (tomas: readonly TomaDebida[]): number =>
  Math.min(...tomas.flatMap(({ siguiente, insisteHasta }) => [siguiente - HORA / 2, insisteHasta + HORA]));

/**
 * What the notice may have asked for when it rang, and may go on saying in the tray: what it asks for now, beside some or
 * all of what it has left out since. What is due again soonest was left out first.
 */
export const loQuePudoPedir = (tomas: readonly TomaDebida[], pide: readonly TomaDebida[]): TomaDebida[][] =>
  tomas
    .map(una => tomas.filter(({ siguiente }) => siguiente >= una.siguiente))
    .filter(unas => pide.every(una => unas.includes(una)));
