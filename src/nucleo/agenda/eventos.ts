// The user's own events: on which days they fall, when they ring, and who sits at the table with guests.

import { combinaDietas, unionVetos } from '../comida/dieta';
import { diaSemana, enMinutos, sumaDias } from '../fechas';
import { sinTildes } from '../formato';
import { nombreDe } from '../hogar/cumples/titulos';
import { diasDelMes } from '../meses';
import type { Evento, EventoDia } from '../tipos/casa';
import type { Alergeno, Dieta } from '../tipos/comida';

/** How long before an event one may be told of it: minutes, and how that reads. */
export const ANTELACIONES: readonly (readonly [minutos: number, texto: string])[] = [
  [0, 'a la hora'],
  [10, '10 min antes'],
  [30, '30 min antes'],
  [60, '1 h antes'],
  [180, '3 h antes'],
  [720, '12 h antes'],
  [1440, 'el día antes'],
  [2880, '2 días antes'],
  [10080, 'una semana antes'],
];

export const textoAntelacion = (minutos: number): string =>
  ANTELACIONES.find(([suyos]) => suyos === minutos)?.[1] ?? `${minutos} min antes`;

/** Whether an own event falls on a day. A series starts on its own date and has no end. */
export function caeEn({ fecha, repite }: Pick<Evento, 'fecha' | 'repite'>, dia: string): boolean {
  if (!fecha) return false;
  if (fecha === dia) return true;
  if (!repite || fecha > dia) return false;
  if (repite === 'semanal') return diaSemana(fecha) === diaSemana(dia);
  if (repite === 'anual') return fecha.slice(5) === dia.slice(5);
  // The 31st falls on the last day of the shorter months.
  if (repite === 'mensual')
    return Math.min(Number(fecha.slice(8, 10)), diasDelMes(dia)) === Number(dia.slice(8, 10));
  return false;
}

/** Eight years: a 29 February skips a century's leap year. */
const TOPE_DIAS = 2923;

/** The first day from `desde` on, on which an event falls; its own date when it is over. */
export function proximaVez(ev: Pick<Evento, 'fecha' | 'repite'>, desde: string): string {
  if (!ev.repite || ev.fecha >= desde) return ev.fecha;
  for (let i = 0, dia = desde; i < TOPE_DIAS; i++, dia = sumaDias(dia, 1)) if (caeEn(ev, dia)) return dia;
  return ev.fecha;
}

/** Before five it is lunch; without an hour, dinner. */
export const comidaDe = (hora: string | null | undefined): 'comida' | 'cena' =>
  (hora || '21:00') < '17:00' ? 'comida' : 'cena';

/** Minutes after the midnight before it at which an event ends, those of the next day too; null when nobody said. */
export function minutoFinal({ hora, hasta, inicioMs, finMs }: EventoDia): number | null {
  const empieza = enMinutos(hora ?? '');
  if (inicioMs !== undefined && finMs) return empieza + (finMs - inicioMs) / 60_000;
  if (!hasta) return null;
  const acaba = enMinutos(hasta);
  return acaba < empieza ? acaba + 1440 : acaba;
}

export interface Visita {
  /** How many come to the fuller of the two meals. */
  n: number;
  /** What nobody who comes that day can eat. */
  vetos: { alergias: Alergeno[]; dieta: Dieta } | null;
}

/** What all the guests of a date ask of its table; null without any. */
export function visitaDe(eventos: readonly Evento[], dia: string): Visita | null {
  const visitas = eventos.flatMap(({ fecha, invitados }) => (fecha === dia && invitados ? invitados : []));
  if (!visitas.length) return null;
  const vienenA = (cual: string) =>
    visitas.filter(({ hueco }) => hueco === cual).reduce((total, { n }) => total + n, 0);
  const alergias = visitas.reduce<Alergeno[]>((todas, uno) => unionVetos(todas, uno.alergias), []);
  const dieta = visitas.reduce<Dieta>((todas, uno) => combinaDietas(todas, uno.dieta), '');
  return {
    n: Math.max(vienenA('comida'), vienenA('cena')),
    vetos: alergias.length || dieta ? { alergias, dieta } : null,
  };
}

/** Google's events without the birthdays that the day already tells of: whole days, by the person's name. */
export function sinCumplesRepetidos<E extends EventoDia>(
  deGoogle: readonly E[],
  cumples: readonly EventoDia[],
): readonly E[] {
  if (!cumples.length) return deGoogle;
  const quien = ({ que }: EventoDia) => sinTildes(nombreDe(que));
  const quienesCumplen = new Set(cumples.map(quien));
  return deGoogle.filter(ev => !ev.todoElDia || !quienesCumplen.has(quien(ev)));
}
