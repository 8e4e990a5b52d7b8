// All training sessions, whatever brought them, and what the plan asks of a day.

import { D, memoPintado, modulo, S, vecinos } from '../../cascara';
import { horaAhora, hoyISO, sumaDias } from '../../nucleo/fechas';
import { num } from '../../nucleo/formato';
import { anotar, intenta } from '../../nucleo/registro';
import { ultimoDia } from '../../nucleo/salud/carrera';
import * as nucleo from '../../nucleo/salud/deporte';
import type { EventoDia } from '../../nucleo/tipos/casa';
import type { Ejercicio, Sesion } from '../../nucleo/tipos/cuidados';
import { entrenosHC, pesoActual } from '../salud/servicios';
import { dep, depRegistro, depStrava, sesionesDeporte } from './estado';
import './vista';

/** What is known of the user's weight, in kilos. */
export const pesoConocido = (): number | null => pesoActual() ?? S.pesoManual;

/** The sports that the agenda of a day names. The plan's own events are left out: they would ask for this again. */
export function sesionesDeAgenda(iso: string): Sesion[] {
  if (!modulo('deporte') || !D.deportes?.deportes?.length) return [];
  const eventos = () => (vecinos.eventosBase?.(iso) ?? []).filter(ev => !nucleo.noSeEntrena(ev));
  return intenta('deportes-agenda', () => nucleo.sesionesDeAgenda(eventos(), iso, D.deportes), []);
}

const porLlegar = ({ hora }: Sesion) => !!hora && hora.padStart(5, '0') > horaAhora();

/** Those that count as done: their hour has come. */
export function sesionesDeAgendaHechas(iso: string): Sesion[] {
  const hoy = hoyISO();
  if (iso > hoy) return [];
  const todas = sesionesDeAgenda(iso);
  return iso < hoy ? todas : todas.filter(s => !porLlegar(s));
}

export function sesionesDeAgendaEntre(desde: string, hasta: string): Sesion[] {
  const lista: Sesion[] = [];
  for (let iso = desde; iso <= hasta; iso = sumaDias(iso, 1)) lista.push(...sesionesDeAgendaHechas(iso));
  return lista;
}

const DIAS_AGENDA = 42;

/** Every session once, newest day first. */
export const todasLasSesiones = (): Sesion[] =>
  memoPintado('todasLasSesiones', () => {
    const hoy = hoyISO();
    const propias = [
      ...sesionesDeporte(),
      ...depStrava().sesiones,
      ...sesionesDeAgendaEntre(sumaDias(hoy, -DIAS_AGENDA), hoy),
    ];
    return nucleo.fundirSesiones(propias, entrenosHC());
  });

/** One's own of a day, and what was done of its agenda. */
const propiasDe = (iso: string): Sesion[] => [
  ...[...sesionesDeporte(), ...depStrava().sesiones].filter(s => s.iso === iso),
  ...sesionesDeAgendaHechas(iso),
];
const deSaludDe = (iso: string) => entrenosHC().filter(({ dia }) => dia === iso);

/** The sessions of a day, each once: without looking through those of all years. */
export const sesionesDe = (iso: string): Sesion[] => nucleo.fundirSesiones(propiasDe(iso), deSaludDe(iso));

const TIPO_HC: Readonly<Record<string, string>> = { correr: 'running', gimnasio: 'strengthTraining' };

function comoEjercicio(s: Sesion, kg: number | null): Ejercicio {
  const { iso: dia, tipo, nombre = '', min, km = null, kcal, hc } = s;
  if (s.deSalud) return { dia, hora: '', tipo: nombre, min, kcal: kcal ?? null, km };
  return {
    dia,
    hora: s.hora ?? '',
    tipo: TIPO_HC[tipo] ?? hc ?? 'other',
    nombre,
    min,
    kcal: kcal ?? nucleo.kcalDeSesion(s, kg),
    km,
  };
}

/** The exercise done on a day. */
export const ejercicioDe = (iso: string): Ejercicio[] =>
  memoPintado(`ejercicio:${iso}`, () => {
    const deSalud = deSaludDe(iso);
    if (!modulo('deporte')) return deSalud;
    const propias = propiasDe(iso).map(s => nucleo.conMet(s, D.deportes?.deportes ?? []));
    if (!propias.length) return deSalud;
    const kg = pesoConocido();
    return nucleo.fundirSesiones(propias, deSalud).map(s => comoEjercicio(s, kg));
  });

const FUERZA = /strength|weight|pesas|functional|gimnasio/i;
const CARRERA = /run|correr|jog/i;

/** What the plan asks of a day and was done on it, from whatever source. */
export function planHecho(iso: string): { gim: boolean; carrera: boolean } {
  const hechas = iso > hoyISO() ? [] : ejercicioDe(iso);
  const hecha = (cual: RegExp) => hechas.some(({ tipo }) => cual.test(tipo));
  const conSeries = Object.keys(depRegistro()[iso] ?? {}).length > 0;
  return { gim: conSeries || hecha(FUERZA), carrera: hecha(CARRERA) };
}

/** Energy that is still to be burnt on a day: what was done already is in the exercise of that day. */
export function gastoPrevistoDe(iso: string): number {
  const hoy = hoyISO();
  if (!modulo('deporte') || iso < hoy) return 0;
  let suma = 0;
  try {
    const kg = pesoConocido();
    const hecho = planHecho(iso);
    const gim = vecinos.gimDe?.(iso);
    if (gim && !hecho.gim) suma += nucleo.kcalDeSesion({ tipo: 'gimnasio', min: gim.min }, kg);
    const carrera = vecinos.carreraDe?.(iso);
    if (carrera && !hecho.carrera) suma += nucleo.kcalDeSesion({ tipo: 'correr', min: carrera.min }, kg);
    for (const s of sesionesDeAgenda(iso)) if (iso > hoy || porLlegar(s)) suma += nucleo.kcalDeSesion(s, kg);
  } catch (error) {
    anotar('gasto-previsto', error);
  }
  return Math.round(suma);
}

/** A session never ends on the next day. */
function sumaMinutos(hora: string, min: number): string {
  const total = Math.min(24 * 60 - 1, (nucleo.minutosHora(hora) ?? 0) + min);
  return [Math.floor(total / 60), total % 60].map(n => String(n).padStart(2, '0')).join(':');
}

const EJERCICIOS_NOMBRADOS = 4;

/** An event that the training plan puts into the agenda. */
export interface EventoPlan extends EventoDia {
  plan: NonNullable<EventoDia['plan']>;
  hora: string | null;
  hasta: string | null;
  min: number;
  nota: string;
}

const delPlan = (
  plan: EventoPlan['plan'],
  que: string,
  hora: string | undefined,
  min: number,
  detalle: string,
): EventoPlan => ({
  plan,
  que,
  hora: hora || null,
  hasta: hora ? sumaMinutos(hora, min) : null,
  deporte: true,
  tipo: 'deporte',
  min,
  nota: `${num(min)} min · ${detalle}`,
});

/** What the plan asks of a day, as events of its agenda: the gym first. */
export function eventosDeporte(iso: string): EventoPlan[] {
  if (!modulo('deporte')) return [];
  const eventos: EventoPlan[] = [];
  const gim = vecinos.gimDe?.(iso);
  if (gim) {
    const { ejercicios } = gim;
    const mas = ejercicios.length - EJERCICIOS_NOMBRADOS;
    const nombres = ejercicios.slice(0, EJERCICIOS_NOMBRADOS).join(', ');
    const detalle = mas > 0 ? `${nombres} y ${num(mas)} más` : nombres;
    eventos.push(delPlan('gim', `Gimnasio · ${gim.nombre}`, dep().gim?.hora, gim.min, detalle));
  }
  const carrera = vecinos.carreraDe?.(iso);
  if (carrera) {
    const { nombre, min, semana, semanas, tramos } = carrera;
    const detalle = `semana ${num(semana)} de ${num(semanas)} · ${tramos}`;
    eventos.push(delPlan('carrera', `Correr · ${nombre}`, dep().carrera?.hora, min, detalle));
  }
  return eventos;
}

/** Whether that day's agenda holds sport: the month marks it, whether sport is on or not. */
export const hayDeporte = (eventos: readonly EventoDia[]): boolean =>
  eventos.some(ev => ev.deporte || nucleo.deporteDeEvento(ev, D.deportes));

/** Whether one trains by a plan: that of a race is over some day. */
export function conPlan(): boolean {
  const plan = dep().carrera?.plan;
  return !!dep().gim?.rutina || (!!plan?.desde && hoyISO() <= ultimoDia(plan));
}

/** What today's plan is called, for the line under "Salud"; empty without a routine and without a running plan. */
export function planDeHoy(): string[] {
  if (!modulo('deporte')) return [];
  const hoy = hoyISO();
  const sesiones = [vecinos.gimDe?.(hoy), vecinos.carreraDe?.(hoy)].flatMap(s => (s ? [s.nombre] : []));
  if (sesiones.length)
    return sesiones.map(nombre => `hoy ${nombre.charAt(0).toLowerCase()}${nombre.slice(1)}`);
  return conPlan() ? ['hoy descanso'] : [];
}
