// When to go to bed. Times are minutes after midnight; where nothing is known, nothing is said.

import { minutoFinal } from '../agenda/eventos';
import type { EventoDia } from '../tipos/casa';
import type { Noche, PorDia } from '../tipos/cuidados';

const DIA = 1440;
const dosCifras = (n: number) => String(n).padStart(2, '0');

/** Minutes as "HH:MM"; what goes past midnight starts over. */
export function hhmm(min: number): string {
  const total = ((Math.round(min) % DIA) + DIA) % DIA;
  return `${dosCifras(Math.floor(total / 60))}:${dosCifras(total % 60)}`;
}

/** A length of time, minutes always told: "7 h 05", "7 h 00". */
export const horasMin = (min: number): string =>
  `${Math.floor(Math.round(min) / 60)} h ${dosCifras(Math.round(min) % 60)}`;

/** A length of time: "7 h 05", "7 h"; empty for none. */
export function horasTexto(min: number | null | undefined): string {
  if (!min || !(min > 0)) return '';
  return horasMin(min).replace(' h 00', ' h');
}

function leeHora(hora: unknown): number | null {
  const [, h, m] = (typeof hora === 'string' && /^(\d{1,2}):(\d{2})$/.exec(hora)) || [];
  return h ? Number(h) * 60 + Number(m) : null;
}

/** Who gets up by then has slept a night. */
const DESDE = 4 * 60;
const HASTA = 13 * 60;
const esDespertar = (min: number) => min >= DESDE && min < HASTA;

/** What gets nobody out of bed: it is no appointment of the morning, or no time of the day at all. */
const noLevanta = ({ todoElDia, continua, cumple, fijo, tipo }: EventoDia) =>
  todoElDia || continua || cumple || (fijo && tipo === 'trabajo');

export interface Cita {
  min: number;
  que: string;
  fijo: boolean;
}
/** The first event with an hour. The usual working day is part of the usual wake-up already. */
export function primeraCitaDe(eventos: readonly (EventoDia | null | undefined)[]): Cita | null {
  let primera: Cita | null = null;
  for (const ev of eventos) {
    const min = leeHora(ev?.hora);
    if (!ev || min === null || noLevanta(ev)) continue;
    if (!primera || min < primera.min) primera = { min, que: ev.que ?? '', fijo: !!ev.fijo };
  }
  return primera;
}

/** Those for which one would get up in the morning: neither a party at half past midnight nor a dinner. */
export const citasDeManana = (eventos: readonly EventoDia[], margen: number): EventoDia[] =>
  eventos.filter(({ hora }) => esDespertar((leeHora(hora) ?? Number.NaN) - Math.max(0, margen)));

export interface PlanDormir {
  acostarse: string;
  levantarse: string;
  porque: 'despertar' | 'cita';
  /** The appointment that decides. */
  que: string;
  /** Minutes earlier than usual. */
  adelanta: number;
}
interface Manana {
  /** The usual wake-up, "HH:MM". */
  despertar?: string | null;
  cita?: Pick<Cita, 'min' | 'que'> | null;
  /** From getting up to the appointment. */
  margen?: number;
  objetivoMin?: number;
}
/** When to go to bed for the sleep one wants. An appointment may pull the morning forward, never push it back. */
export function horaDeAcostarse({
  despertar,
  cita,
  margen = 60,
  objetivoMin = 480,
}: Manana = {}): PlanDormir | null {
  const usual = leeHora(despertar);
  const porCita = cita ? cita.min - Math.max(0, margen) : null;
  const mandaCita = porCita !== null && (usual === null || porCita < usual);
  const arriba = mandaCita ? porCita : usual;
  if (arriba === null || !(objetivoMin > 0)) return null;
  return {
    acostarse: hhmm(arriba - objetivoMin),
    levantarse: hhmm(arriba),
    porque: mandaCita ? 'cita' : 'despertar',
    que: (mandaCita && cita?.que) || '',
    adelanta: mandaCita && usual !== null ? usual - arriba : 0,
  };
}

/** Who works in shifts writes down just "Noche" or "N", too. */
const esTrabajo = ({ tipo, que }: EventoDia): boolean =>
  tipo === 'trabajo' || /(?:trabajo|turno|guardia)\b|^(?:n|noches?)$/i.test(que);
/** Shifts are also written over the whole day: "Turno noche", "Guardia 24h". */
const esTurnoDeNoche = (ev: EventoDia): boolean =>
  !!ev.todoElDia && esTrabajo(ev) && /(?:^| )n$|\b(?:noches?|nocturn[oa])\b|\b24 ?h/i.test(ev.que);
/** An event seldom says when it ends. Work that begins this late is a shift of the night. */
const [DE_NOCHE, TURNO] = [21 * 60, 8 * 60];

/** Whether one works during the hours in which one should sleep; `manana`, what the next day begins with. */
export function trabajaEsaNoche(
  hoy: readonly EventoDia[],
  manana: readonly EventoDia[],
  { acostarse, levantarse }: Pick<PlanDormir, 'acostarse' | 'levantarse'>,
): boolean {
  const trasLas = (desde: number, min: number) => (min < desde ? min + DIA : min);
  // In bed after midnight, at times.
  const cama = trasLas(DIA / 2, leeHora(acostarse)!);
  const arriba = trasLas(cama % DIA, leeHora(levantarse)!) + (cama >= DIA ? DIA : 0);
  const coincide = (ev: EventoDia, dia: number) => {
    const empieza = leeHora(ev.hora);
    if (empieza === null || ev.continua || !esTrabajo(ev)) return false;
    const deNoche = empieza >= DE_NOCHE || empieza < DESDE;
    const acaba = minutoFinal(ev) ?? empieza + (deNoche ? TURNO : 0);
    return dia + empieza < arriba && cama < dia + acaba;
  };
  return (
    hoy.some(ev => coincide(ev, 0) || esTurnoDeNoche(ev)) ||
    manana.some(ev => (leeHora(ev.hora) ?? DIA) < DESDE && coincide(ev, DIA))
  );
}

/** Mean minutes asleep of the last nights on record; null with too few. */
export function mediaSueno(
  sueno: PorDia<Noche> | null | undefined,
  { noches = 14, minimo = 3 } = {},
): number | null {
  const minutos = Object.keys(sueno ?? {})
    .sort()
    .slice(-noches)
    .map(dia => sueno?.[dia]?.min ?? 0)
    .filter(min => min > 0);
  return minutos.length < minimo ? null : Math.round(minutos.reduce((a, b) => a + b, 0) / minutos.length);
}

const CUATRO_HORAS = 4 * 60;
/** The usual wake-up, from when the nights ended; null with too few, or when that is no morning. */
export function horaHabitualDespertar(noches: readonly unknown[], minimo = 4): string | null {
  const finales = noches.filter((n): n is number => Number.isFinite(n)).sort((a, b) => a - b);
  if (!finales.length || finales.length < minimo) return null;
  const [antes, despues] = [
    finales[Math.ceil(finales.length / 2) - 1]!,
    finales[Math.floor(finales.length / 2)]!,
  ];
  const mediana = Math.round((antes + despues) / 2);
  // Half of them at eight and half at three, after nights of work: nobody gets up in between.
  return esDespertar(mediana) && despues - antes <= CUATRO_HORAS ? hhmm(mediana) : null;
}

/** When one went to bed that night. */
export function horaDormirDe(noche: Noche | null | undefined): number | null {
  if (noche?.largo) return noche.largo.de;
  if (!noche?.min || noche.finMin === undefined) return null;
  return (((noche.finMin - noche.min) % DIA) + DIA) % DIA;
}
/** When one got up. */
export const horaLevantarseDe = (noche: Noche | null | undefined): number | null =>
  noche?.largo?.a ?? noche?.finMin ?? null;
