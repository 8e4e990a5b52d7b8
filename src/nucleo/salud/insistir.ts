// How long a dose is asked for: until it is taken, or until the next one of the same medicine is nearer.

import { sumaDias } from '../fechas';
import { sinTildes } from '../formato';
import type { Tratamiento } from '../tipos/cuidados';
import { activos } from './botiquin';
import { MOMENTOS_SUPL, type Momento } from './tomas';

/** The instant of an hour of a day, in the zone that one is in by then. */
type En = (iso: string, hora: string) => Date | null | undefined;

/** One dose: of what, on which day and at which of its moments. */
export interface TomaDebida {
  t: Tratamiento;
  iso: string;
  m: Momento;
}

/** When the same medicine is due again, also where each of its doses stands as a treatment of its own. */
export function tocaOtraVez({ t, iso, m }: TomaDebida, tratamientos: readonly Tratamiento[], en: En): number {
  const iguales = activos(tratamientos, iso).filter(otro => sinTildes(otro.que) === sinTildes(t.que));
  const momentos = MOMENTOS_SUPL.filter(({ id }) => iguales.some(igual => igual.momentos.includes(id)));
  const otro = momentos.find(({ hora }) => hora > m.hora);
  return Number(otro ? en(iso, otro.hora) : en(sumaDias(iso, 1), momentos[0]!.hora));
}

/** Until the next of some doses is nearer than the one that was forgotten, but not into the night. */
export function insisteHasta(
  tomas: readonly TomaDebida[],
  tratamientos: readonly Tratamiento[],
  en: En,
): number {
  const aMedias = tomas.map(
    una => (Number(en(una.iso, una.m.hora)) + tocaOtraVez(una, tratamientos, en)) / 2,
  );
  return Math.min(Math.max(...aMedias), Number(en(sumaDias(tomas[0]!.iso, 1), '00:00')));
}
