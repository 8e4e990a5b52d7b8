// Birthdays: those noted by hand and those that the calendar already holds, and the presents to think of in time.

import { difDias, sumaDias } from '../fechas';
import { diasDelMes } from '../meses';
import type { CalendarioGoogle, EventoCal } from '../tipos/casa';
import type { Persona } from '../tipos/modulos';
import {
  esCalendarioDeCumples,
  esCumpleDeGoogle,
  esFestivoDePersona,
  nombreDe,
  nombreDeFestivo,
  pareceCumple,
} from './cumples/titulos';

export * from './cumples/titulos';

/** A birthday as it shows, never stored. Screens address it by `idMano`, else by `id`. */
export interface Cumple extends Partial<Omit<Persona, 'id' | 'nombre' | 'dia' | 'mes' | 'anio'>> {
  id: string;
  nombre: string;
  dia: number;
  mes: number;
  anio: number | null;
  origen: 'google' | 'mano' | 'festivo';
  idMano?: string;
  /** A saint's day or an anniversary: its present is asked for as such. */
  festivo?: true;
  que?: string;
  unaVez?: true;
}

/** A saint's day or an anniversary goes by its own title. */
export const comoSeLlama = ({ festivo, que, nombre }: Cumple): string => (festivo && que) || nombre;

const clave = ({ nombre, mes, dia }: Pick<Persona, 'nombre' | 'mes' | 'dia'>): string =>
  [nombre.trim().toLowerCase(), mes, dia].join('|');

/** A yearly series without a birth year is repeated from the current year on: its years say nothing. */
const ANIOS_QUE_DICEN = 3;

type EventoDeCumple = Pick<EventoCal, 'que' | 'fecha' | 'todoElDia' | 'tipoEvento' | 'cumple'> &
  Partial<Pick<EventoCal, 'id' | 'cal'>>;

export function deLosEventos(
  eventos: readonly EventoDeCumple[],
  calendarios: readonly (Pick<CalendarioGoogle, 'id' | 'nombre'> | string)[] = [],
  hoy = '',
): Cumple[] {
  const deCumples = new Set(calendarios.map(cal => (typeof cal === 'string' ? cal : cal.id)));
  const vistos = new Map<string, Cumple>();
  for (const ev of eventos) {
    const [anio = 0, mes = 0, dia = 0] = (ev.fecha ?? '').split('-').map(Number);
    const esCumple =
      esCumpleDeGoogle(ev) ||
      pareceCumple(ev) ||
      (!!ev.cal && (deCumples.has(ev.cal) || esCalendarioDeCumples(ev.cal)));
    if (!mes || !dia || !ev.todoElDia || !esCumple) continue;
    const nombre = nombreDe(ev.que);
    const suClave = clave({ nombre, mes, dia });
    const visto = vistos.get(suClave);
    if (visto) visto.anio = Math.min(visto.anio ?? anio, anio);
    else
      vistos.set(suClave, {
        id: `g:${suClave}`,
        nombre,
        dia,
        mes,
        anio,
        origen: 'google',
        ...(esFestivoDePersona(ev) && { festivo: true as const, que: ev.que.trim() }),
      });
  }
  const limite = Number(hoy.slice(0, 4)) - ANIOS_QUE_DICEN;
  return [...vistos.values()].map(cumple => ({
    ...cumple,
    anio: hoy && cumple.anio! <= limite ? cumple.anio : null,
  }));
}

/** One record a person: the calendar's date, with what was noted by hand. */
export function fusionar(deMano: readonly Persona[], deGoogle: readonly Cumple[]): Cumple[] {
  const calendario = new Map(deGoogle.map(cumple => [clave(cumple), cumple]));
  const porNombre = (nombre: string) =>
    deGoogle.find(cumple => cumple.nombre.toLowerCase() === nombre.toLowerCase());
  const todos = new Map(calendario);
  for (const mano of deMano) {
    // Its date may have been corrected in the contacts since.
    const google = calendario.get(clave(mano)) ?? (mano.enGoogle ? porNombre(mano.enGoogle) : undefined);
    const suya = clave(google ?? mano);
    // Two phones may have noted the same person, and one of them the year.
    const anio = google?.anio ?? mano.anio ?? todos.get(suya)?.anio ?? null;
    todos.set(suya, { ...mano, ...(google ? { ...google, idMano: mano.id } : { origen: 'mano' }), anio });
  }
  return [...todos.values()];
}

const conCeros = (n: number, cifras: number): string => String(n).padStart(cifras, '0');

/** Whether that month has that day, in some year. */
export const esDiaDelAnio = (dia: number, mes: number): boolean =>
  Number.isInteger(dia) && dia >= 1 && mes >= 1 && mes <= 12 && dia <= diasDelMes(`2024-${conCeros(mes, 2)}`);

type Dia = Pick<Persona, 'dia' | 'mes'>;

/** The next time it falls, today included; 29 February is 1 March in common years. */
export function proximaFecha({ dia, mes }: Dia, hoy: string): string | null {
  if (!dia || !mes) return null;
  const en = (anio: number): string =>
    mes === 2 && dia === 29 && diasDelMes(`${anio}-02`) < 29
      ? `${conCeros(anio, 4)}-03-01`
      : `${conCeros(anio, 4)}-${conCeros(mes, 2)}-${conCeros(dia, 2)}`;
  const anio = Number(hoy.slice(0, 4));
  return en(anio) >= hoy ? en(anio) : en(anio + 1);
}

export function edadEn({ anio }: Pick<Persona, 'anio'>, dia: string): number | null {
  const edad = Number(dia.slice(0, 4)) - (anio ?? 0);
  return anio && anio >= 1900 && edad >= 0 && edad < 130 ? edad : null;
}

export interface Proximo {
  p: Cumple;
  fecha: string;
  dias: number;
  edad: number | null;
}
export function proximos(cumples: readonly Cumple[], hoy: string, limite = 0): Proximo[] {
  const todos = cumples
    .flatMap(p => {
      const fecha = proximaFecha(p, hoy);
      return fecha ? [{ p, fecha, dias: difDias(hoy, fecha), edad: edadEn(p, fecha) }] : [];
    })
    .sort((a, b) => a.dias - b.dias);
  return limite > 0 ? todos.slice(0, limite) : todos;
}

export const delDia = (cumples: readonly Cumple[], dia: string): Cumple[] =>
  cumples.filter(p => proximaFecha(p, dia) === dia);

export function fechasDeAviso(p: Dia & Pick<Persona, 'avisoDias'>, hoy: string, siNo = 3): string[] {
  const fecha = proximaFecha(p, hoy);
  const antes = p.avisoDias ?? siNo;
  if (!fecha) return [];
  return [...(antes > 0 ? [sumaDias(fecha, -antes)] : []), fecha].filter(dia => dia >= hoy);
}

/** Less than this is a date corrected, not the next birthday. */
const MEDIO_ANIO = 180;
/** The idea for a present, while it is still for the coming birthday. */
export const ideaPara = (
  { regalo = '', regaloPara }: Pick<Cumple, 'regalo' | 'regaloPara'>,
  fecha: string,
): string => (regaloPara && difDias(regaloPara, fecha) > MEDIO_ANIO ? '' : regalo);

export const claveRegalo = (p: Pick<Persona, 'nombre' | 'mes' | 'dia'>, fecha: string): string =>
  `${clave(p)}|${fecha.slice(0, 4)}`;

export interface PreguntaRegalo extends Proximo {
  clave: string;
}
interface OpcionesRegalo {
  dias?: number;
  resueltos?: Readonly<Record<string, 'si' | 'no'>>;
}
const cerca = (dias: number, hasta: number): boolean => dias >= 0 && dias <= hasta;

export const necesitanRegalo = (
  cumples: readonly Cumple[],
  hoy: string,
  { dias = 10, resueltos = {} }: OpcionesRegalo = {},
): PreguntaRegalo[] =>
  proximos(cumples, hoy)
    .map(proximo => ({ ...proximo, clave: claveRegalo(proximo.p, proximo.fecha) }))
    .filter(
      proximo =>
        cerca(proximo.dias, dias) &&
        !proximo.p.festivo &&
        !ideaPara(proximo.p, proximo.fecha) &&
        !Object.hasOwn(resueltos, proximo.clave),
    );

export function personaDeFestivo(ev: Pick<EventoCal, 'id' | 'que' | 'fecha'>): Cumple | null {
  const [, mes, dia] = (ev.fecha ?? '').split('-').map(Number);
  if (!mes || !dia) return null;
  return {
    id: `f:${ev.id}`,
    nombre: nombreDeFestivo(ev.que),
    dia,
    mes,
    anio: null,
    origen: 'festivo',
    que: ev.que.trim(),
    unaVez: true,
  };
}

/** Weddings, christenings… happen once, on their own date. */
export function festivosQuePidenRegalo(
  eventos: readonly (EventoDeCumple & Pick<EventoCal, 'id'>)[],
  hoy: string,
  { dias: hasta = 10, resueltos = {} }: OpcionesRegalo = {},
): PreguntaRegalo[] {
  const preguntas = new Map<string, PreguntaRegalo>();
  for (const ev of eventos) {
    const p = esFestivoDePersona(ev) ? personaDeFestivo(ev) : null;
    if (!p) continue;
    const dias = difDias(hoy, ev.fecha);
    const pregunta = `f|${p.nombre.toLowerCase()}|${ev.fecha}`;
    if (cerca(dias, hasta) && !preguntas.has(pregunta) && !Object.hasOwn(resueltos, pregunta))
      preguntas.set(pregunta, { p, fecha: ev.fecha, dias, edad: null, clave: pregunta });
  }
  return [...preguntas.values()].sort((a, b) => a.dias - b.dias);
}
