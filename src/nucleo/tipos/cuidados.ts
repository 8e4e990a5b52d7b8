// Records of health, supplements, habits, the cycle, the medicine cabinet and sport.
// Days are texts "YYYY-MM-DD"; a day without a reading has no key.

import type { Parcial, PlanCarrera } from '../salud/carrera/tipos';
import type { Alergeno } from './comida';
import type { RegistroGim, Rutina } from './gimnasio';
import type { DocumentoGuardado } from './modulos';

export type PorDia<T> = Record<string, T>;

export interface Noche {
  /** Minutes asleep, without those awake. */
  min?: number;
  profundo?: number;
  rem?: number;
  despierto?: number;
  /** When the last sleep of the day ended, a siesta too: minutes after midnight of the zone. */
  finMin?: number;
  /** The longest sleep, from going to bed to getting up: minutes after midnight. */
  largo?: { de: number; a: number };
  zona?: string;
  /** Samsung's own. */
  score?: number;
}
export interface EntrenoHC {
  dia: string;
  hora: string;
  /** As the phone names it: see `nombreEntreno`. */
  tipo: string;
  inicio: string | null;
  fin: string | null;
  min: number;
  kcal: number | null;
  km: number | null;
}
export interface DatosSalud {
  cuando: string;
  peso: PorDia<number>;
  sueno: PorDia<Noche>;
  pulso: PorDia<number>;
  reposo: PorDia<number>;
  hrv: PorDia<number>;
  spo2: PorDia<number>;
  pasos: PorDia<number>;
  activas: PorDia<number>;
  totales: PorDia<number>;
  tension: PorDia<{ sis: number; dia: number }>;
  ejercicio: EntrenoHC[];
  // Only Samsung's layer brings these.
  grasa?: PorDia<number>;
  musculo?: PorDia<number>;
  piel?: PorDia<number>;
}

/** What the phone lets the app read and write, by type of record. */
export interface EstadoPermisos {
  concedidos: string[];
  denegados?: string[];
  escritura?: string[];
}
/** The zone that holds from an instant on, in ms. */
export interface CambioZona {
  desde: number;
  zona: string;
}

/** Disconnecting leaves only the keys that are not optional. */
export interface Salud {
  on: boolean;
  ajustaCasa: boolean;
  /** Time of the last reading; empty forces the next one. */
  cuando: string;
  datos: DatosSalud | null;
  aviso?: string;
  /** Null: not asked yet. */
  escritura?: boolean | null;
  escrituraNegada?: boolean;
  /** Glasses of a quarter of a litre. */
  agua: PorDia<number>;
  energiaManual: PorDia<number>;
  horasSueno?: number;
  avisoDormir?: boolean;
  avisoLectura?: string;
  /** Absent counts as true. */
  preguntarEnergia?: boolean;
  preguntado?: string;
  despertado?: string;
  permisos?: EstadoPermisos | null;
  samsung?: { ok: boolean; motivo?: string; detalle?: string };
  samsungPermiso?: boolean;
  samsungOk?: boolean;
  samsungCuentas?: Record<string, number>;
  samsungFallos?: Record<string, string>;
  energiaSamsung?: PorDia<number>;
  /** When the workouts began that this phone told the last time: another one of the same person has its own. */
  entrenos?: string[];
  versionNativa?: string;
  /** Where one has been, so that each record is dated by the clock of its place. */
  zonas?: CambioZona[];
  /** The meals of a day whose energy is in the health records already. */
  comidas?: { dia: string; huecos: string[] };
}

export interface Habito {
  id: string;
  nombre: string;
  icono: string;
  meta: { n: number; u: string } | null;
  hora: string;
  /** Weekdays from 0 (Monday) to 6; empty means every day. */
  dias: number[];
  ocio: 'libro' | 'serie' | 'peli' | null;
  desde: string;
  archivado: boolean;
}
export interface Habitos {
  lista: Habito[];
  hechos: Record<string, PorDia<true>>;
}
export interface DatosHabitos {
  unidades: string[];
  /** Habits to begin with; `id` names the idea. */
  sugerencias: (Pick<Habito, 'id' | 'nombre' | 'icono' | 'hora' | 'dias' | 'ocio'> & {
    meta: Habito['meta'];
  })[];
}

export interface Ciclo {
  /** First day of each period, ascending. */
  reglas: string[];
  duracion: number;
  sangrado: number;
  sintomas: Record<string, unknown>;
  /** The first day of the period that was last said to be over. */
  cerrada?: string;
}

/** An entry of the catalogue of supplements. */
export interface Suplemento {
  id: string;
  nombre: string;
  icono: string;
  dosis: string;
  cuando: string;
  para: string[];
  evidencia: 'alta' | 'media' | 'floja';
  ventajas: string[];
  inconvenientes: string[];
  ojo: string[];
  prescinde_si: string;
  /** What to type into a shop's search; the name when absent. */
  busca?: string;
  /** What it is usually made of. */
  alergenos?: Alergeno[];
  ciclado?: {
    /** "continuo" when absent. */
    tipo?: 'continuo' | 'ciclar' | 'puntual' | 'con-analitica';
    /** Weeks of taking it, and of rest. */
    semanas?: number | null;
    descanso?: number | null;
    porque?: string;
    /** What packaging claims and the evidence denies. */
    mito?: string | null;
  };
  limites?: { techo?: string; interacciones?: string[]; no_si?: string[]; para_si?: string[] };
  fuentes?: string[];
  /** "HH:MM": later than that it is better left for tomorrow. */
  corte_horario?: string;
}
export interface DatosSuplementos {
  nota?: string;
  aviso?: string;
  suplementos: Suplemento[];
}

export type FaseSuplemento = 'tomando' | 'descansando';
export interface CicloSuplemento {
  fase: FaseSuplemento;
  desde: string;
  historial: { fase: FaseSuplemento; desde: string; hasta: string }[];
}
export interface Suplementos {
  toma: string[];
  pauta: Record<string, { momento: string; hora?: string }>;
  hecho: PorDia<string[]>;
  historial: Record<string, { desde?: string; hasta?: string }[]>;
  ciclos?: Record<string, CicloSuplemento>;
}

/** A kind of thing that a medicine cabinet holds. */
export interface TipoBotiquin {
  id: string;
  nombre: string;
  icono: string;
  /** Belongs to a minimum kit; usually travels. */
  basico: boolean;
  viaje: boolean;
  para: string;
}
export interface ItemBotiquin {
  id: string;
  nombre: string;
  tipo: string;
  caduca: string;
  n: number;
  viaje: boolean;
  notas: string;
}
export interface Tratamiento {
  id: string;
  que: string;
  momentos: string[];
  desde: string;
  hasta: string;
  aviso: boolean;
  notas: string;
  hecho: PorDia<string[]>;
  archivado?: true;
}
export interface Botiquin {
  items: ItemBotiquin[];
  tratamientos: Tratamiento[];
  documentos: DocumentoGuardado[];
}

/** A training session, whatever brought it. */
export interface Sesion {
  id: string;
  iso: string;
  hora?: string;
  /** "gimnasio", "correr", a sport of the catalogue or "otro". */
  tipo: string;
  nombre?: string;
  min: number;
  km?: number | null;
  kcal?: number | null;
  met?: number;
  /** The same sport as the phone names it. */
  hc?: string | null;
  /** The title of the event it was recognised by. */
  que?: string;
  deAgenda?: true;
  /** From Strava or from an activity file. */
  deStrava?: true;
  deSalud?: true;
  // What only Strava and activity files know.
  stravaId?: string;
  deporteStrava?: string;
  origen?: 'fichero';
  desnivel?: number | null;
  pulsoMedio?: number | null;
  pulsoMax?: number | null;
  tramos?: Parcial[];
}

/** What was done on a day, whoever told of it. */
export interface Ejercicio {
  dia: string;
  hora: string;
  /** As the phone names it: see `nombreEntreno`. */
  tipo: string;
  /** Only sessions of one's own have a name. */
  nombre?: string;
  min: number;
  kcal: number | null;
  km: number | null;
}

export interface Gimnasio {
  /** Weekdays, 0 Sunday to 6 Saturday. */
  dias: number[];
  material: string[];
  objetivo: string;
  nivel: number;
  rutina: Rutina | null;
  /** "HH:MM" or empty. */
  hora: string;
}
export interface Carrera {
  objetivo: string;
  nivel: string;
  dias: number[];
  desde: string;
  plan: PlanCarrera | null;
  marca: { m: number; seg: number } | null;
  vdot: number | null;
  cuestas: boolean;
  hora: string;
  calidadSemana?: number | null;
  tipos?: string[] | null;
  sinLargo?: boolean;
}
export interface ObjetivoPeso {
  objetivoKg: number | null;
  /** Per cent of the body weight a week. */
  ritmo: number;
  /** Whether the meals follow. */
  ajusta: boolean;
}
export interface Strava {
  on: boolean;
  atleta: { nombre?: string } | null;
  visto: string;
  /** What is wrong with the connection; empty or absent when nothing is. */
  aviso?: string;
  /** Runs from Strava and from activity files. */
  sesiones: Sesion[];
}

/** Born empty: each key appears with its first use. */
export interface Deporte {
  gim?: Gimnasio;
  carrera?: Carrera;
  peso?: ObjetivoPeso;
  /** The sets logged, by day. */
  registro?: RegistroGim;
  /** Entered by hand, oldest first. */
  sesiones?: Sesion[];
  strava?: Strava;
  /** Whether the phone rings at training time. */
  aviso?: boolean;
}

/** A sport that the title of an event can tell. */
export interface DeporteConocido {
  id: string;
  nombre: string;
  palabras: string[];
  met: number;
  min: number;
  hc: string | null;
  icono: string;
}
export interface DatosDeportes {
  nota?: string;
  fuentes: string[];
  deportes: DeporteConocido[];
}
