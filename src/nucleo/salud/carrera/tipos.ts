// The running data file, and what a plan made from it holds.

export type ZonaRitmo = 'suave' | 'maraton' | 'tempo' | 'fuerte' | 'cuesta' | 'trote';

export interface Pieza {
  que: string;
  min?: number;
  km?: number;
  /** Share of the session's minutes. */
  parte?: number;
  /** All that is left. */
  resto?: boolean;
}
export interface Bloque {
  /** "resto": as many times as fit. */
  repite: number | 'resto';
  de: readonly Pieza[];
}
export interface TipoSesion {
  nombre: string;
  de: string;
  estructura?: readonly (Pieza | Bloque)[];
}
export interface DistanciaCarrera {
  id: string;
  nombre: string;
  m: number;
}
export interface ObjetivoCarrera {
  id: string;
  nombre: string;
  de: string;
  semanas: number;
  diasMax: number;
  /** Weekly minutes of the first week, by level. */
  base: Readonly<Record<string, number>>;
  largoMax: number;
  calidadDesde: number;
  calidad: readonly string[];
  largos?: readonly string[];
  caminar?: boolean;
  ritmoObjetivo?: ZonaRitmo;
}
export interface ReglasCarrera {
  progresionSemanal?: number;
  descargaCada?: number;
  descargaFactor?: number;
  largoParte?: number;
  puestaAPuntoSemanas?: number;
  puestaAPuntoFactor?: number;
  cuestasSemanas?: readonly [number, number];
  mejoraVdotPorSemana?: number;
  mejoraVdotTope?: number;
}
export interface DatosCarrera {
  fuentes: readonly string[];
  objetivos: readonly ObjetivoCarrera[];
  niveles: readonly { id: string; nombre: string; de: string }[];
  sesiones: Readonly<Record<string, TipoSesion>>;
  distancias?: readonly DistanciaCarrera[];
  reglas: ReglasCarrera;
}

export interface SesionPlan {
  /** 0 Sunday … 6 Saturday. */
  dia: number;
  tipo: string;
  min: number;
  nota: string;
  zonaObjetivo?: ZonaRitmo | null;
  /** Share of running in a session that also walks, in %. */
  trote?: number;
}
export interface SemanaPlan {
  n: number;
  total: number;
  descarga: boolean;
  puestaAPunto: boolean;
  sesiones: SesionPlan[];
}
export interface PlanCarrera {
  objetivo: string;
  nivel: string;
  dias: number[];
  /** A Monday. */
  desde: string;
  semanas: SemanaPlan[];
  calidadSemana: number;
  sinLargo: boolean;
  tipos: string[] | null;
}

/** One kilometre of a run. */
export interface Parcial {
  km: number;
  seg: number;
  /** Metres climbed. */
  desnivel?: number | null;
  pulso?: number | null;
}
/** What the running rules read of a session. */
export interface Salida {
  id?: string;
  iso: string;
  tipo: string;
  nombre?: string;
  min?: number | null;
  km?: number | null;
  pulsoMedio?: number | null;
  desnivel?: number | null;
  tramos?: readonly Parcial[];
}
