// The gym: its catalogue, the weekly routine and the sets logged.

/** The least and the most. */
export type Intervalo = [min: number, max: number];

export interface EjercicioFuerza {
  id: string;
  nombre: string;
  patron: string;
  grupo: string;
  /** All of it is needed. */
  material: string[];
  nivel?: number;
  /** Several joints work. */
  compuesto: boolean;
  como: string;
  pasos: string[];
  respiracion?: string;
  errores: string[];
  musculos?: { principal: string[]; secundario: string[] };
  progresion?: { mas_facil?: string; mas_dificil?: string };
  dibujo?: string;
  fuentes: string[];
}

export interface CatalogoGim {
  nota?: string;
  aviso?: string;
  fuentes_generales: string[];
  materiales: { id: string; nombre: string; de: string }[];
  grupos: { id: string; nombre: string }[];
  ejercicios: EjercicioFuerza[];
}

export interface Dosis {
  series: Intervalo;
  reps: Intervalo;
  /** Seconds between sets. */
  descanso: number;
}
export interface Entrada extends Dosis {
  id: string;
  /** The user chose it: another proposal keeps it. */
  fijo?: true;
  /** The muscle group that its slot asks for. */
  grupo?: string;
}
export interface SesionGim {
  /** 0 Sunday to 6 Saturday; null when there are fewer days than sessions. */
  dia: number | null;
  nombre: string;
  ejercicios: Entrada[];
}
export interface Rutina {
  objetivo: string;
  nivel: number;
  dias: number[];
  sesiones: SesionGim[];
  /** Slots that nothing could fill. */
  faltan: { sesion: string; patron: string; grupo: string | null }[];
  /** Pinned exercises that the last proposal could not put back. */
  perdidos?: string[];
}

export interface Serie {
  reps: number;
  /** Null: only the body. */
  kg: number | null;
  /** "HH:MM" or empty. */
  hora: string;
}
/** By day, then by exercise. */
export type RegistroGim = Record<string, Record<string, { series: Serie[] }>>;
