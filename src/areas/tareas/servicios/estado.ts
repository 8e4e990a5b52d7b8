// What the document knows of each task, handed to the rules.

import { D, memoPintado, S } from '../../../cascara';
import { type CuentaAtras, plazoConAusencias, ultimaConAusencias } from '../../../nucleo/agenda/ausencias';
import * as reglas from '../../../nucleo/casa/tareas';
import { hoyISO } from '../../../nucleo/fechas';
import type { Pospuesta, Tarea } from '../../../nucleo/tipos/casa';

export const tareaDe = (id: string): Tarea | undefined => D.iTarea.get(id);

export const ultimaDe = (id: string): string | undefined => S.tareas[id]?.ultima;
/** How often, in days: as the user chose, else as the task says. */
export const frecDe = (id: string): number => S.frec[id] ?? tareaDe(id)?.frecuencia ?? 7;
export const cadenaDe = (id: string): string | null => S.cadenas[id]?.vence ?? null;
export const pospuestaDe = (id: string): Pospuesta | null => S.pospuestas[id] ?? null;
export const hechaEl = (id: string, dia = hoyISO()): boolean => reglas.hechaEl(S.tareas[id], dia);

/**
 * Whether somebody gave it its day, or an hour to be done at. The days that a new home starts with are nobody's choice, and
 * come without any done.
 */
function elegidaDe(id: string): boolean {
  const { movida, hechas } = S.tareas[id] ?? {};
  const { propia, hora } = tareaDe(id) ?? {};
  return !!(movida && hechas) || !!S.horasTarea[id] || !!(propia && hora);
}

/** All that the rules ask of the past. The trips are read once a pass: a month asks for thirty-one lists. */
export const historia = (): reglas.Historia => ({
  ultimaDe,
  frecDe,
  cadenaDe,
  pospuestaDe,
  elegidaDe,
  fuera: S.fuera.length ? memoPintado('tareas-plazo', () => plazoConAusencias(S.fuera)) : null,
});
/** Counts back only the days at home. */
export const cuentaAtras = (): CuentaAtras => ultimaConAusencias(S.fuera);

/** How often it is really done. What comes after another task has no frequency to change. */
export const ritmoDe = ({ id, meses, encadenada }: Tarea): reglas.Ritmo | null =>
  reglas.ritmoReal(S.tareas[id]?.hechas, encadenada ? null : frecDe(id), meses);

export function estadoTarea(t: Tarea): reglas.EstadoTarea {
  const pospuesta = pospuestaDe(t.id);
  return reglas.estadoTarea(t, {
    ultima: ultimaDe(t.id),
    frec: frecDe(t.id),
    hoy: hoyISO(),
    cadena: cadenaDe(t.id),
    pospuestaHasta: pospuesta?.hasta,
    pospuesta: pospuesta?.veces,
    fuera: historia().fuera,
  });
}
