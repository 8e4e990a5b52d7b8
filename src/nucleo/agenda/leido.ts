// What was last read of the calendar, from which everything is painted: what a pass over the network brings into it,
// and what stays when a part of that pass failed.

import { sumaDias } from '../fechas';
import { esCalendarioDeCumples, esCumpleDeGoogle, esFestivoDePersona, pareceCumple } from '../hogar/cumples';
import type { Cal, CalendarioGoogle, EventoCal } from '../tipos/casa';
import { esVuelo } from './ausencias';
import { ultimoDia, unicos, vigentes } from './calendario';

/** What a pass over the network gives. A calendar that is gone counts as read: it has nothing. */
export interface Bajada {
  eventos: readonly EventoCal[];
  leidos: readonly string[];
  /** Those of a whole year; null when none could be read, which is not the same as none. */
  cumples: readonly EventoCal[] | null;
  leidosLargo: readonly string[];
}

const SEMANA_REAL = 28;

/** Of a year of events: birthdays, occasions of a person, flights and several days in a row. */
export function podarLargo(
  eventos: readonly EventoCal[],
  calendarios: readonly CalendarioGoogle[] = [],
): EventoCal[] {
  const deCumples = new Set(calendarios.filter(esCalendarioDeCumples).map(({ id }) => id));
  return eventos.filter(
    ev =>
      esCumpleDeGoogle(ev) ||
      pareceCumple(ev) ||
      esFestivoDePersona(ev) ||
      esVuelo(ev) ||
      // In a calendar of birthdays a title may be a bare name.
      (ev.todoElDia && (ultimoDia(ev) > ev.fecha || deCumples.has(ev.cal) || esCalendarioDeCumples(ev.cal))),
  );
}

/** Leaves only events of the chosen calendars. */
export function soloElegidos(cal: Cal): void {
  const esElegido = (ev: EventoCal) => cal.cals.includes(ev.cal);
  cal.eventos = cal.eventos.filter(esElegido);
  cal.cumples = cal.cumples.filter(esElegido);
  if (cal.pasados) cal.pasados = cal.pasados.filter(esElegido);
}

/** Brings in a pass. Calendars that it could not read keep what was stored of them. */
export function ponerAlDia(cal: Cal, { eventos, leidos, cumples, leidosLargo }: Bajada, hoy: string): void {
  const quedan = (antes: readonly EventoCal[], de: readonly string[]) =>
    vigentes(antes, hoy).filter(ev => !de.includes(ev.cal));
  const desde = sumaDias(hoy, -SEMANA_REAL);
  cal.pasados = unicos([...(cal.pasados ?? []), ...cal.eventos]).filter(
    ev => !ev.todoElDia && ultimoDia(ev) < hoy && ultimoDia(ev) >= desde,
  );
  cal.eventos = [...eventos, ...quedan(cal.eventos, leidos)];
  if (cumples) cal.cumples = [...podarLargo(cumples, cal.todos), ...quedan(cal.cumples, leidosLargo)];
  soloElegidos(cal);
}

/** What is read of an account: what was chosen before and is still there, else its own calendar; and all the birthdays. */
export function elegirCalendarios(
  cals: readonly string[],
  todos: readonly CalendarioGoogle[],
  ignora: Cal['ignora'] = {},
): string[] {
  const siguen = cals.filter(id => todos.some(cal => cal.id === id));
  const propios = siguen.length ? [] : todos.filter(({ principal }) => principal);
  const nuevos = [...propios, ...todos.filter(cal => esCalendarioDeCumples(cal) && !ignora[`cal:${cal.id}`])];
  return [...new Set([...siguen, ...nuevos.map(({ id }) => id)])];
}
