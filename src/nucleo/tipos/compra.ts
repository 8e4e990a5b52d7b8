// Records of the shopping list, the pantry, prices, receipts, barcodes and cravings. Days are texts
// "YYYY-MM-DD". Prices and closings are plain euros; receipts and cravings are cents.

import type { Centimos } from './dinero';

/** Whole packages at home; `usado` is the used fraction (0 to 1, both out) of the open one. */
export interface EntradaDespensa {
  n: number;
  desde?: string;
  usado?: number;
  /** The date printed on the package; it overrules the catalogue's count. */
  caduca?: string;
  congelado?: true;
  /** From this day on, unmarked meals are presumed to have taken from it; absent: from `desde` on. */
  contado?: string;
  /** The minute of that day, since midnight: meals that were over by then took nothing. */
  min?: number;
  /** Packages on record that were presumably gone when more was bought. */
  perdido?: number;
  /** Packages that were there already when the last ones came, and until when those keep. */
  viejo?: { n: number; vence: string };
}
export type Despensa = Record<string, EntradaDespensa>;
/** Product id → day of the last meal that needed more than the pantry held. */
export type DudasDespensa = Record<string, string>;

export interface ParaQue {
  iso: string;
  r: string;
}

/** What ticking a line changed, so that unticking it gives back just that. */
export interface Compro {
  dia: string;
  euros: number;
  /** Into the pantry, in the product's unit. */
  cant: number;
  /** The stock that there was, for its dates. */
  antes?: EntradaDespensa;
}

export interface LineaCompra {
  /** Null for a line without product. */
  p: string | null;
  nombre: string;
  cant: number;
  u: string;
  hecho: boolean;
  pasillo?: string;
  tienda?: string;
  /** What the menu asked for beyond the pantry; `cant` is that in whole packages. */
  necesito?: number;
  para?: ParaQue[];
  /** The shopping day that the line belongs to. */
  tanda?: string;
  /** It was put in the list for a later shop than that day's. */
  luego?: true;
  /** Its amount before the menu raised it. */
  sinMenu?: number;
  /** The latest use that the line covers. */
  hasta?: string;
  /** Days ahead that it must be bought; `tarde` when no shopping day is early enough. */
  antes?: number;
  tarde?: true;
  /** The fresh product that this frozen one stands for. */
  porFresco?: string;
  noLlega?: true;
  manual?: true;
  /** A receipt ticked it, or counted the tick that it had. */
  porTicket?: true;
  compro?: Compro;
  por?: { uid: string; cuando: number };
  /** Whose menu asks for it, where a home shares the list and not the menu. */
  pide?: string;
}

/** A raised amount for the pending line of that product, never stored. */
export interface AmpliacionCompra extends Omit<LineaCompra, 'p' | 'nombre' | 'hecho'> {
  p: string;
  ampliar: true;
}
export type LineaCalculada = LineaCompra | AmpliacionCompra;

export interface CompraCerrada {
  iso: string;
  /** Euros; null when nothing could be priced. */
  estimado: number | null;
  lineas: number;
  sinPrecio: number;
  /** What its lines brought home, for the receipt that may still come: in the product's unit, and in euros. */
  traido?: Record<string, { cant: number; euros: number }>;
  /** The day of the last meal that it was for. */
  hasta?: string;
  /** The fresh products that were bought frozen for those meals. */
  porFresco?: string[];
  /** Euros paid; receipts only, like the fields below. */
  real?: number;
  tienda?: string | null;
  ticket?: true;
  movId?: string;
}

/** Product id → its newest purchase days (6 at most), oldest first. */
export type FechasCompra = Record<string, string[]>;
/** "YYYY-MM" → euros spent. */
export type GastoMensual = Record<string, number>;

/** When the shopping happens: weekdays run from 0 (Sunday) to 6. */
export interface AjusteCompra {
  fresco: 'auto' | 'no' | number;
  dia: 'lista' | 'sesion' | number;
  /** A one-off day for the next big shop, or the empty text. */
  proxima: string;
  /** The usual day that it stands for. */
  enVezDe?: string;
}

export interface PrecioTienda {
  precio: number;
  desde: string;
}
/** Euros for one catalogue package. */
export interface PrecioPropio extends PrecioTienda {
  tienda?: string;
  tiendas?: Record<string, PrecioTienda>;
}
export type PreciosPropios = Record<string, PrecioPropio>;

export interface PrecioOrientativo extends PrecioTienda {
  ref?: string;
  nombre?: string;
  antes?: number;
}
export interface DatosPrecios {
  nota?: string;
  fuente?: string;
  cuando?: string;
  precios: Record<string, PrecioOrientativo>;
}

export interface Pasillo {
  id: string;
  nombre: string;
  icono: string;
}
export interface DatosPasillos {
  nota?: string;
  pasillos: Pasillo[];
}

export interface Tienda {
  id: string;
  nombre: string;
  verificada: boolean;
  /** Home page; a shop without one is a physical shop that only groups lines. */
  web?: string;
  /** Search address with {q} in place of the text. */
  busca?: string;
  aviso?: string;
  solo?: 'suplementos';
  fisica?: true;
  nota?: string;
}
export interface DatosTiendas {
  nota?: string;
  tiendas: Tienda[];
  activas_por_defecto: string[];
}

export interface Antojo {
  id: string;
  nombre: string;
  nota: string;
  /** 0 means no price. */
  cents: Centimos;
  enlace: string;
  iso: string;
  comprado: boolean;
  precioDesde?: string;
}

/** Barcode → the product that it stands for and the day it was learned. */
export type CodigosAprendidos = Record<string, CodigoAprendido>;
export interface CodigoAprendido {
  p: string;
  desde: string;
}
/** Fingerprint of a receipt's description → product id. */
export type TicketAprendidas = Record<string, string>;

export interface CasaTicket {
  id: string;
  como: 'aprendido' | 'parecido' | 'amano';
  seguro: boolean;
  pts?: number;
  otros?: string[];
}

export interface LineaTicket {
  descripcion: string;
  texto: string;
  cents: Centimos;
  descuento: boolean;
  cantidad: number;
  unidad: 'ud' | 'g' | 'ml';
  precioUnidad: Centimos | null;
  pesado: boolean;
  casa?: CasaTicket | null;
  /** Not on the receipt at all. */
  quitada?: boolean;
  /** On the receipt, but kept out of the pantry. */
  fuera?: boolean;
  precioAMano?: boolean;
  cantidadAMano?: boolean;
}

export interface CuentaTicket {
  total: Centimos | null;
  suma: Centimos;
  cuadra: boolean | null;
  diferencia: Centimos | null;
}

export interface Ticket extends CuentaTicket {
  lineas: LineaTicket[];
  descartadas: string[];
  tienda: string | null;
  fecha: string | null;
  totalAMano?: boolean;
}

export interface TicketCasado extends Ticket {
  casadas: number;
  sinCasar: number;
  dudosas: number;
}
