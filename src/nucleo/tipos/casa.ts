// Records of the running home: chores, days, trips, reminders, the cooking session, timers and coffee.
// Days are texts "YYYY-MM-DD", hours "HH:MM", instants milliseconds.

import type { ModuloId } from '../modulos';
import type { Alergeno, Dieta, Equipo, HuecoId, Objetivos, Porciones } from './comida';

/** Where a tap lands: a tab, a screen, a day, a block to open, a row to flash. */
export interface Destino {
  panel?: string;
  sub?: string;
  pantalla?: string;
  tab?: string;
  fin?: string;
  /** The month that Money shows there. */
  mes?: string;
  iso?: string;
  abrir?: string;
  destello?: string;
  cocina?: string;
  cuidados?: string;
  receta?: string;
}

// ---------------------------------------------------------------- chores

export type Nivel = 1 | 2 | 3;

/** What doing a task sets going: the task and the wait before it. */
export interface Enlace {
  tarea: string;
  minutos: number;
  minutos_verano?: number | null;
  /** The wait was chosen by the user. */
  aMano?: true;
}

export interface Tarea {
  id: string;
  nombre: string;
  zona: string;
  estancia?: string;
  frecuencia: number;
  minutos: number;
  carga: Nivel;
  importancia?: Nivel;
  icono: string;
  consejos?: string[];
  dispara?: Enlace | Enlace[];
  /** It has no calendar of its own: it exists only while a chain date is set. */
  encadenada?: boolean;
  /** Proposed together with this other task. */
  con?: string;
  meses?: number[];
  hora?: string;
  al_despertar?: boolean;
  antes_de_invitados?: boolean;
  /** Own tasks: the one it comes after, and the wait. */
  trasDe?: { tarea: string; minutos: number };
  /** Own tasks: the day chosen for the first time. */
  empieza?: string;
  // Set when the live list is composed, never stored.
  propia?: true;
  ajustada?: true;
  obligatoria?: boolean;
  mascota?: string;
}

/** `movida`: `ultima` was written to place the due day, the task was not done on it. */
export interface HechaTarea {
  ultima?: string;
  hechas?: string[];
  movida?: true;
}

export interface Cadena {
  vence: string;
  hora?: string;
  de?: string;
}

export interface Pospuesta {
  hasta: string;
  veces: number;
}

export interface AjusteTarea {
  minutos?: number;
  carga?: Nivel;
  importancia?: Nivel;
  off?: boolean;
}

/** Parent task → child task → minutes. */
export type Esperas = Record<string, Record<string, number>>;

export interface Zona {
  id: string;
  nombre: string;
  icono: string;
}
export type Estancia = Zona;

export interface DatosTareas {
  nota?: string;
  zonas: Zona[];
  estancias?: Estancia[];
  tareas: Tarea[];
}

export interface DatosConsejos {
  nota?: string;
  bloques: { id?: string; titulo: string; icono: string; consejos: string[] }[];
}

// ---------------------------------------------------------------- undated lists

export interface ItemLista {
  id: string;
  texto: string;
  hecho: boolean;
  /** The day it was struck, empty while pending. */
  cuando: string;
}

export interface Lista {
  id: string;
  nombre: string;
  icono: string;
  items: ItemLista[];
  desde: string;
  /** The starter list, shown but not stored. */
  virtual?: true;
}

// ---------------------------------------------------------------- events and reminders

export type Repite = '' | 'semanal' | 'mensual' | 'anual';
export type TipoEvento = 'otro' | 'entreno' | 'trabajo' | 'cena-fuera' | 'en-casa' | 'salud';

export interface Invitados {
  n: number;
  alergias: Alergeno[];
  dieta: Dieta;
  personas: string[];
  hueco: HuecoId;
}

export interface Evento {
  id: string;
  fecha: string;
  hora: string;
  que: string;
  nota: string;
  tipo: TipoEvento | '';
  repite: Repite;
  /** Lead times in minutes, farthest first; absent in older records: the general one. */
  avisos?: number[];
  invitados?: Invitados;
}

/** An entry of a day's agenda, whatever it comes from. */
export interface EventoDia {
  que: string;
  /** "HH:MM"; none for what has no hour. */
  hora?: string | null;
  hasta?: string | null;
  nota?: string;
  tipo?: string;
  todoElDia?: boolean;
  /** A later day of an event that started before. */
  continua?: boolean;
  cumple?: boolean;
  /** A block of the usual week. */
  fijo?: boolean;
  /** Comes from the training plan. */
  deporte?: true;
  plan?: 'gim' | 'carrera';
  /** Comes from Google's calendar. */
  google?: true;
  inicioMs?: number;
  finMs?: number | null;
  // The user's own events are the stored records themselves.
  id?: string;
  avisos?: number[];
}

export interface Recordatorio {
  id: string;
  nombre: string;
  frecuencia: number;
  aviso: number;
  icono: string;
  nota: string;
  grupo?: 'salud' | 'papeles';
  modulo?: ModuloId;
  ultima?: string;
  /** `ultima` was written to place the due day: nobody knows of a last time. */
  movida?: true;
  off?: boolean;
}

/** What the user changed of a reminder of the catalogue. */
export type AjusteRecordatorio = Partial<Pick<Recordatorio, 'ultima' | 'frecuencia' | 'movida' | 'off'>>;

export interface DatosRecordatorios {
  nota?: string;
  recordatorios: Recordatorio[];
}

// ---------------------------------------------------------------- Google Calendar

/** An event read from Google, in the app's own shape. */
export interface EventoCal {
  id: string;
  cal: string;
  que: string;
  google: true;
  tipoEvento: string;
  cumple?: true;
  nota: string;
  fecha: string;
  hastaDia: string;
  todoElDia: boolean;
  /** Timed events only; `null` on the later days of an event (see `continua`). */
  hora?: string | null;
  hasta?: string | null;
  inicioMs?: number;
  finMs?: number | null;
  /** One is free meanwhile, as one said there: it takes no time of the day. */
  disponible?: true;
  /** A later day of an event that started before. */
  continua?: true;
}

export interface CalendarioGoogle {
  id: string;
  nombre?: string;
  color?: string;
  principal?: boolean;
}

export interface PermisoCal {
  accessToken: string;
  /** From this instant on it counts as dead. */
  expira: number;
  /** It renews itself through the app's bridge. */
  largo: boolean;
}

export interface Cal {
  /** Never leaves this device. */
  token: PermisoCal | null;
  /** The chosen calendars; none: not connected. */
  cals: string[];
  /** All those of the account. */
  todos?: CalendarioGoogle[];
  eventos: EventoCal[];
  /** What is worth keeping of a whole year: birthdays, occasions, flights, days in a row. */
  cumples: EventoCal[];
  /** The last four weeks, only to compare them with the usual one. */
  pasados?: EventoCal[];
  visto: string;
  vistoCumples: string;
  fallo?: '' | 'caducado' | 'red';
  ignora: Record<string, true>;
  opciones: { avisos: boolean; fuera: boolean; casa: boolean };
}

// ---------------------------------------------------------------- trips and kinds of day

/** Both ends are days away. */
export interface Viaje {
  id: string;
  desde: string;
  hasta: string;
  que: string;
  origen: 'mano' | 'cal';
  salgo?: string;
  vuelvo?: string;
  /** "auto" (the phone's) or the name of a time zone; absent: no change of hour. */
  zona?: string;
  /** With "auto": where the phone was, for who looks back. */
  alli?: string;
  /** All who live here go. */
  todos?: boolean;
  /** After merging several: the ids of all of them. */
  ids?: string[];
  /** The days that it marked as holidays, which go with it. */
  vacaciones?: string[];
  /** What those days were marked as before. */
  antes?: MarcasDia;
}

export type ModoId = 'teletrabajo' | 'libre' | 'vacaciones' | 'oficina';

/** What a kind of day changes of the weekday; an absent field changes nothing. */
export interface Modo {
  nombre?: string;
  minutos_cocina?: number;
  libre?: boolean;
  tupper?: boolean;
}
export type Modos = Partial<Record<ModoId, Modo>>;

/** "normal" is stored only on a fixed holiday that is worked. */
export type MarcaDia = ModoId | 'normal';
/** Date → what makes it different from its weekday. */
export type MarcasDia = Record<string, MarcaDia>;

export interface Bloque {
  desde: string;
  hasta: string;
  que: string;
  tipo: 'entreno' | 'trabajo' | 'cocina' | 'otro';
}

/** What a weekday usually is; with a mode or a busy agenda, a copy that says so. */
export interface DiaTipo {
  /** 0 Sunday to 6 Saturday. */
  d: number;
  nombre: string;
  libre: boolean;
  minutos_cocina: number;
  bloques: Bloque[];
  tupper?: boolean;
  modo?: ModoId;
  /** The agenda lowered the minutes. */
  ajustado?: boolean;
}
/** The usual week, in the order shown. */
export type SemanaTipo = DiaTipo[];
export interface DatosDisponibilidad {
  nota?: string;
  modos: Modos;
  manana_minutos?: number;
  dias: SemanaTipo;
  objetivos: Objetivos;
  porciones: Porciones;
  equipo: Equipo[];
}

export interface Trabajo {
  diasAnuales: number | null;
}

export interface DatosFestivos {
  nota?: string;
  fijos: { mes: number; dia: number; nombre: string }[];
}

// ---------------------------------------------------------------- cooking session and timers

export interface SesionEnCurso {
  t0: number;
  sesionIso: string;
  /** Ids of the steps marked done, in the order marked. */
  hechos: string[];
  /** Ids of the steps whose timer the run has started. */
  lanzados: string[];
}

export interface Sesion {
  /** Weekday of the session, 0 Sunday … 6 Saturday. */
  dia: number;
  /** Fingerprint of the menu last seen; empty: never seen. */
  visto: string;
  /** The session whose menu that was. */
  vistoDe?: string;
  /** The session whose bases are on the shopping list. */
  enLista?: string;
  hecha?: string | null;
  enCurso?: SesionEnCurso | null;
}

export interface TareaCola {
  que: string;
  min: number;
  icono: string;
}

export interface DatosPlatosBase {
  nota?: string;
  sesion: { titulo: string; resumen: string; cola: TareaCola[] } | null;
  consejos: string[];
}

export interface Temporizador {
  id: number;
  tipo: 'cuenta' | 'crono';
  /** The instant at which a countdown ends; null for a stopwatch. */
  fin: number | null;
  inicio: number;
  min: number;
  etiqueta: string;
  plato: string;
  paso: string | null;
  ir: Destino | null;
  avisado: boolean;
  minReceta?: number;
}

/** Step time key → the minutes the user chose. */
export type TiemposPaso = Record<string, number>;

// ---------------------------------------------------------------- coffee

export type ValorCafe = 'acido' | 'bien' | 'amargo';

export interface CafeGrano {
  id: string;
  nombre: string;
  tostador: string;
  tueste: string;
  abierto: string | null;
  acabado: string | null;
}

export interface CafeTiro {
  id: string;
  iso: string;
  hora: string;
  grano: string;
  molienda: number | null;
  dosis: number | null;
  salida: number | null;
  tiempo: number | null;
  valor: ValorCafe | null;
  nota: string;
}

export interface Cafe {
  granos: CafeGrano[];
  tiros: CafeTiro[];
}

export interface DatosCafe {
  nota?: string;
  ventana?: { tiempo?: [number, number]; ratio?: [number, number] };
  tueste?: { reposo?: [number, number]; viejo?: number };
  dosis?: number;
  valores?: { id: ValorCafe; nombre: string; de: string }[];
}
