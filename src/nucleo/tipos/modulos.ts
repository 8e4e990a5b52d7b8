// Records of the optional modules: papers, utilities, vehicles, plants, pets, birthdays, wardrobe,
// leisure and diary. Optional days are the empty text when there is none.

export interface Suministros {
  contadores: { id: string; tipo: string; lecturas: { fecha: string; valor: number }[] }[];
}

export interface Contrato {
  id: string;
  tipo: string;
  nombre: string;
  proveedor: string;
  desde: string;
  permanenciaHasta: string;
  renueva: '' | 'mes' | 'trimestre' | 'anio';
  renuevaEl: string;
  /** Fingerprint of the bank charge that pays it. */
  huella: string;
  notas: string;
  baja?: true;
}
export interface Garantia {
  id: string;
  que: string;
  comprado: string;
  meses: number;
  tienda: string;
  cents: number;
  movId?: string;
  notas: string;
}
export interface DocumentoGuardado {
  id: string;
  tipo: string;
  nombre: string;
  ruta: string | null;
  ref?: string;
  mes?: string;
  cuando?: string;
}
export interface Papeles {
  contratos: Contrato[];
  garantias: Garantia[];
  documentos: DocumentoGuardado[];
  ignora: Record<string, string>;
}

/** Something done to a vehicle. */
export interface Hito {
  id: string;
  fecha: string;
  tipo: string;
  /** 0 when unknown, as the rest. */
  km: number;
  /** Plain euros. */
  coste: number;
  taller: string;
  nota: string;
}
/** What comes next of a type: by day, by odometer or by both. */
export interface Proximo {
  tipo: string;
  fecha: string;
  km: number;
  /** Days ahead. */
  aviso: number;
}
export interface Repostaje {
  id: string;
  fecha: string;
  /** 0 when unknown, as `cents` and `km`. */
  litros: number;
  cents: number;
  km: number;
  lleno: boolean;
  donde: string;
  /** The bank charge that paid it. */
  movId: string | null;
}
export interface Vehiculo {
  id: string;
  nombre: string;
  marca: string;
  modelo: string;
  anio: string;
  matricula: string;
  km: number;
  kmFecha: string;
  /** Older readings of its own: two tell how much it is driven. */
  lecturas?: { km: number; fecha: string }[];
  compartido?: boolean;
  hitos: Hito[];
  proximos: Proximo[];
  repostajes?: Repostaje[];
}

export interface Planta {
  id: string;
  nombre: string;
  tipo: string;
  sitio: string;
  desde: string;
  /** Newest first, as `abonos`. */
  riegos: string[];
  abonos: string[];
  /** The waterings that came a day before they were due. */
  visperas?: string[];
  /** Those so late that others must have gone unnoted before. */
  olvidos?: string[];
  notas: string;
}

export interface Mascota {
  id: string;
  nombre: string;
  tipo: string;
  raza: string;
  nacimiento: string;
  tareas: string[];
  sanidad: { que: string; fecha: string }[];
  peso: { iso: string; kg: number }[];
  vet: string;
  chip: string;
  notas: string;
}

export interface Persona {
  id: string;
  nombre: string;
  dia: number;
  mes: number;
  anio: number | null;
  regalo: string;
  /** The birthday that the idea is for. */
  regaloPara?: string;
  notas: string;
  alergias?: string[];
  dieta?: string;
  avisoDias?: number;
  /** As the calendar called who this entry was made for: its date may be corrected there. */
  enGoogle?: string;
}
export interface Cumples {
  personas: Persona[];
  avisoDias: number;
  regalos: { on: boolean; dias: number };
  resueltos: Record<string, 'si' | 'no'>;
  /** What to give at a wedding, a christening…, by the key of its question. */
  ideas?: Record<string, { nombre: string; que: string; fecha: string; idea: string }>;
}

export interface Prenda {
  id: string;
  estado?: 'limpia' | 'sucia' | 'lavando';
  usos: string[];
  foto: string;
  nombre: string;
  tipo: string;
  color: string;
  marca: string;
  talla: string;
  comprada: string;
  /** Plain euros. */
  precio: number;
  favorita: boolean;
  retirada?: string;
  formalidad?: number;
  abrigo?: number;
  temporada?: string;
}
export interface Armario {
  prendas: Prenda[];
}

export interface TituloOcio {
  id: string;
  tipo: 'serie' | 'peli' | 'libro';
  estado: 'quiero' | 'enCurso' | 'visto' | 'dejado';
  nombre: string;
  nota: number | null;
  progreso: string;
  minutos: number | null;
  desde: string;
  hasta: string;
  con: string[];
  quien: string | null;
  notas: string;
}
export interface Ocio {
  titulos: TituloOcio[];
}

export interface EntradaDiario {
  texto?: string;
  animo?: string;
  fotos?: string[];
  cuando?: string;
}
