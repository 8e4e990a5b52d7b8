// Records of the account, the shared home, the phone notices and the assistant.

import type { HechaTarea } from './casa';
import type { Congelado, Plan, VetosDia } from './comida';
import type { Despensa, LineaCompra } from './compra';
import type { Centimos } from './dinero';
import type { Cumples, Mascota, Planta, Vehiculo } from './modulos';

/** Fingerprints of a value: one for all of it, or one for each of its entries. */
export type Huellas = string | { [entrada: string]: Huellas };
/** Those of what the document of the shared home held, by key. */
export type HuellasDelHogar = Partial<Record<keyof DelHogar, Huellas>>;

/** A write to the home's document whose answer has not come. */
export interface Enviado {
  /** The mark that it leaves there. */
  marca: string;
  cuando: string;
  /** The state of the document that it was to be written over, and no other. */
  sobre: string;
  huellas: HuellasDelHogar;
}

/** By key of the readable profile: what it was here when it last went up, and what the cloud may hold. */
export type Espejo = Record<string, { aqui: string; nube: string[] }>;

export interface Cuenta {
  uid: string;
  email: string;
  nombre: string;
  foto: string;
  hogar: { codigo: string; nombre: string; miembros: number } | null;
  /** As this device and the home last agreed. */
  acordado?: HuellasDelHogar;
  enviados?: Enviado[];
  /** Tells this device from the others of the same person. */
  aparato?: string;
  espejo?: Espejo;
  /** One has said on this device that diary and cycle stay here. */
  intimoAqui?: true;
  /** When the user last changed something here. */
  tocado?: string;
  /** Read it with `sincroDe`: a restored document keeps but some of it. */
  sincro?: Partial<Sincro>;
}

/** How this device stands with the encrypted copy of everything. By piece: */
export interface Sincro {
  /** the version of the cloud that is in this very document, by its etag. A document that names none removes nothing. */
  tiene: Record<string, string>;
  /** what it was like when there was nothing to send; */
  huellas: Record<string, string>;
  /** the version that was sent and not confirmed. */
  enviado: Record<string, string>;
  /** What this device signs its versions with. */
  firma: string;
  /** The last time that it sent something, by a name of its own. */
  envio?: string;
  ultima: string;
  error: string;
  conflictos: string[];
  /** Pieces that only a newer version of the app understands. */
  nuevos: string[];
  avisadoNuevos?: boolean;
  /** The readable copy of the settings goes once everything is up. */
  sinPerfil?: boolean;
  /** The keys were made here, and nothing was sent yet: whatever else the cloud holds was sealed with others. */
  llavesNuevas?: boolean;
  /** Nobody has said yet that the rescue code is kept. */
  codigoSinGuardar?: boolean;
  /** Pieces of the cloud that do not open, by etag, and since when. */
  ilegibles?: Record<string, string>;
  /** Files that are not on this device, or not yet in the cloud; of them, those that are here. */
  faltan: number;
  porSubir?: number;
}

export interface Miembro {
  uid: string;
  nombre: string;
  desde: string;
}
export interface Hogar {
  dominios: Record<string, boolean>;
  miembros: Miembro[];
  /** The time written in the home document that this device last read or wrote. */
  visto: string;
  /** The account that was last here. */
  de?: string;
  /** The last home that one lived in, and whether one still does. */
  codigo?: string;
  dentro?: boolean;
  /** A home that one has left and that has not heard of it yet, and since when one was on its list. */
  deja?: string;
  dejaDesde?: string;
  /** What those who have lived here are called: who has left is still told by name. */
  nombres?: Record<string, string>;
  /** Kitty and twigs as the home knew them when this device last shared them. */
  conocido?: HuellasDelHogar;
}
export interface Reparto {
  partes: Record<string, number>;
  cuando: string;
}

export interface ApunteBote {
  id: string;
  iso: string;
  cents: Centimos;
  quien: string;
  /** Empty: the whole home. */
  entre: string[];
  que: string;
  cat: string;
  /** Who lived there when it was written down. */
  casa?: string[];
}
export interface Bote {
  apuntes: ApunteBote[];
}
export interface ApunteRamita {
  id: string;
  iso: string;
  uid: string;
  /** Twigs earned; below 0, lost or spent. */
  n: number;
  por: 'exceso' | 'caida' | 'canje';
  /** The task dropped, or what they were spent on. */
  que?: string;
}
export interface Ramitas {
  apuntes: ApunteRamita[];
}

/** How many eat at home, usually and on single days, and what guests cannot eat. In the document it stands in the profile. */
export interface Mesa {
  comensales: number;
  comensalesDia: Record<string, number>;
  vetosDia: Record<string, VetosDia>;
}

/** The parts of the document that a shared home can carry. */
export interface DelHogar {
  tareas: Record<string, HechaTarea>;
  asignaciones: Record<string, string>;
  hechasPor: Record<string, Record<string, string>>;
  reparto: Reparto;
  compra: LineaCompra[];
  despensa: Despensa;
  congelador: Congelado[];
  plan: Plan;
  semana: string;
  mesa: Mesa;
  plantas: Planta[];
  mascotas: Mascota[];
  cumples: Cumples;
  bote: Bote;
  vehiculos: Vehiculo[];
  ramitas: Ramitas;
}

/** A notice as the phone was told of it. */
export interface AvisoPuesto {
  id: number;
  title: string;
  body: string;
  at: number;
}
export interface AvisoSonado extends AvisoPuesto {
  familia: string;
}
export interface Avisos {
  on: boolean;
  hora: string;
  eventos: boolean;
  tareas: boolean;
  antesEvento: number;
  llegada: boolean;
  despertar: boolean;
  /** Names of the home networks. */
  ssids: string[];
  ultimaLlegada: string;
  /** The phone's next alarm in milliseconds; 0 when none. */
  alarma?: number;
  /** Snoozed notices: key → instant at which each rings again. */
  luego?: Record<string, number>;
  ultimos?: AvisoSonado[];
  /** What the phone was last told to ring, and what of it waits in its tray: it does not say itself what has rung. */
  puestos?: AvisoPuesto[];
  /** What rings only once: key → the instant that it was given. */
  unaVez?: Record<string, number>;
}

export type MotivoParada = 'sin-saldo' | 'limite' | 'clave' | 'caido';
/** Why the assistant does not ask for now. It belongs to the device, as the keys do. */
export interface ParadaAsistente {
  motivo: MotivoParada;
  texto: string;
  cuando: number;
  /** The instant at which it ends by itself; null: when somebody mends it. */
  hasta: number | null;
}

/** Missing boxes have their default. The keys and the conversation stand elsewhere, outside the document. */
export interface Asistente {
  menu?: boolean;
  despensa?: boolean;
  compra?: boolean;
  tareas?: boolean;
  agenda?: boolean;
  recetas?: boolean;
  casa?: boolean;
  salud?: boolean;
  finanzas?: boolean;
  proveedor?: string;
  /** Stands in every document since before there were several providers; `modelos` is what counts. */
  modelo?: string;
  /** Provider → model. */
  modelos?: Record<string, string>;
  /** Address of a service of one's own. */
  url?: string;
  modeloImagen?: string;
  /** Only `false` switches the proposals off. */
  acciones?: boolean;
  manosLibres?: boolean;
  /** Tokens a month; 0 for no cap. */
  tope?: number;
  /** Month → tokens. */
  uso?: Record<string, number>;
  parada?: ParadaAsistente;
}
