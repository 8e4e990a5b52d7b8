// Records of health, supplements, habits, the cycle, the medicine cabinet and sport.
// Days are texts "YYYY-MM-DD"; a day without a reading has no key.

export type PorDia<T> = Record<string, T>;

export interface Noche {
  /** Minutes asleep, without those awake. */
  min: number;
  profundo?: number;
  rem?: number;
  despierto?: number;
  /** Wake-up, in minutes after midnight of the zone. */
  finMin?: number;
  zona?: string;
}
export interface Entreno {
  dia: string;
  hora: string;
  tipo: string;
  inicio: string;
  fin: string;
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
  ejercicio: Entreno[];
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
  permisos?: Record<string, unknown> | null;
  samsung?: unknown;
  samsungPermiso?: boolean;
  samsungOk?: boolean;
  samsungCuentas?: Record<string, number>;
  samsungFallos?: Record<string, string>;
  energiaSamsung?: PorDia<number>;
  versionNativa?: string;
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

export interface Ciclo {
  /** First day of each period, ascending. */
  reglas: string[];
  duracion: number;
  sangrado: number;
  sintomas: Record<string, unknown>;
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
  documentos: Record<string, unknown>[];
}

/** Born empty: each key appears with its first use. */
export interface Deporte {
  gim?: { rutina?: unknown } & Record<string, unknown>;
  carrera?: { plan?: unknown } & Record<string, unknown>;
  peso?: Record<string, unknown>;
  registro?: Record<string, unknown>;
  sesiones?: Record<string, unknown>[];
  strava?: { on: boolean; atleta: unknown; visto: string; sesiones: Record<string, unknown>[] };
  aviso?: unknown;
}
