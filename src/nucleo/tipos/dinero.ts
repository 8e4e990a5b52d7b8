// The money records, as they are stored in the `fin` slice of the document.

declare const marca: unique symbol;

/** Whole cents. The brand keeps amounts in euros out of the sums. */
export type Centimos = number & { readonly [marca]: 'centimos' };

/** Plain euros: typed input, what the screen shows, and the shopping slices. */
export type Euros = number;

/** Says that a number already counts whole cents (it converts nothing: euros go through `aCents`). */
export const centimos = (n: number): Centimos => n as Centimos;

/** "YYYY-MM-DD" */
type Dia = string;
/** "YYYY-MM" */
type Mes = string;

// ---------------------------------------------------------------- movements

export type Origen = 'banco' | 'extracto' | 'ticket' | 'captura' | 'mano';

export interface Movimiento {
  id: string;
  fecha: Dia;
  /** Negative: money that left. */
  cents: Centimos;
  concepto?: string;
  /** The concept as the statement printed it. */
  detalle?: string;
  /** Account id, or the label a statement carried. Removed, never emptied. */
  cuenta?: string;
  sub?: string;
  origen?: Origen;
  /** Older documents only; read when `origen` is absent. */
  delBanco?: boolean;
  /** Not confirmed by the bank yet. */
  provisional?: boolean;
  deCaptura?: boolean;
  /** A capture that the bank never confirmed: stored, but it stops counting. */
  caducada?: boolean;
  deTicket?: boolean;
  ticketRef?: { iso: Dia; tienda: string | null; real: Euros };
  comercio?: string | null;
  /** The app whose notification told of it, and others that did so too. */
  paquete?: string | null;
  otrasApps?: string[];
  cuando?: number | null;
  /** The day on which the phone asked what it was for. */
  preguntado?: Dia;
  avisoId?: number;
  /** Nobody decided the category: `sub` is a placeholder. */
  sinCat?: boolean;
  /** A person chose `sub`: nothing automatic may change it. */
  subManual?: boolean;
  /** The other side of a pair that the app marked by itself. */
  parAuto?: string;
  /** Of a split charge: its category before. */
  subEntero?: string;
  /** As the bank wrote it, once a person has corrected it. */
  comoVino?: Pick<Movimiento, 'fecha' | 'cents' | 'concepto'>;
  /** A person wrote the concept. */
  renombrado?: boolean;
  /** On the pieces of a split movement: the id of the movement that was split. */
  padre?: string;
  desglosado?: boolean;
  deNomina?: boolean;
  aMano?: boolean;
  vehiculo?: string;
  noEsDelCoche?: boolean;
  repostaje?: string;
  sinLitros?: boolean;
}

// ---------------------------------------------------------------- catalogue (categorias_gasto.json)

export interface Subcategoria {
  id: string;
  nombre: string;
  fijo?: boolean;
  pistas?: string[];
}

export interface Categoria {
  id: string;
  nombre: string;
  icono: string;
  signo?: '+' | '-';
  traspaso?: boolean;
  interno?: boolean;
  sub?: Subcategoria[];
}

/** A subcategory with what it takes from its parent. */
export interface SubPlana extends Subcategoria {
  padre: string;
  padreNombre: string;
  icono: string;
  signo: '+' | '-';
  traspaso: boolean;
  interno: boolean;
}

export interface ClaseActivo {
  id: string;
  nombre: string;
  icono: string;
  riesgo: number;
}

export interface CategoriasGasto {
  _nota?: string;
  categorias: Categoria[];
  clases_patrimonio: ClaseActivo[];
}

// ---------------------------------------------------------------- accounts, balances, documents

export interface Cuenta {
  id: string;
  nombre?: string;
  iban?: string;
  /** Of a card: the other digits that its documents print. A settlement names its contract, a renewed card its own. */
  otrosDigitos?: string[];
  /** "credito" marks a credit card. */
  tipo?: string;
  moneda?: string;
  /** A label seen on movements that no account is registered for. */
  suelta?: boolean;
}

/** Older documents: a connected bank with its accounts. */
export interface BancoConCuentas {
  nombre?: string;
  cuentas: Cuenta[];
}

export interface FotoSaldo {
  iso: Dia;
  cents: Centimos;
}

export type Saldos = Record<string, FotoSaldo[]>;

export interface Documento {
  id: string;
  /** extracto, nomina, saldo, tarjeta */
  tipo: string;
  nombre?: string;
  ruta?: string | null;
  mes?: Mes;
  fecha?: Dia | null;
  cuenta?: string;
  importeCents?: Centimos | null;
  empresa?: string;
  movId?: string;
  nominaId?: string;
  n?: number;
  cuando?: string;
}

// ---------------------------------------------------------------- payslips

export type TipoNomina = 'ordinaria' | 'extra' | 'atrasos' | 'social';
export type ClaseConcepto = 'retribucion' | 'irpf' | 'ss' | 'mutualidad' | 'otra';

export interface ConceptoNomina {
  codigo: string;
  nombre: string;
  /** Never negative. */
  cents: Centimos;
  clase: ClaseConcepto;
}

/** The figures that a payslip carries, read or stored. Unknown is null, never 0. */
export interface CifrasNomina {
  netoCents?: Centimos | null;
  brutoCents?: Centimos | null;
  deduccionesCents?: Centimos | null;
  irpfCents?: Centimos | null;
  irpfPct?: number | null;
  baseIrpfCents?: Centimos | null;
  ssCents?: Centimos | null;
  mutualidadCents?: Centimos | null;
  otrasCents?: Centimos | null;
}

export interface Nomina extends CifrasNomina {
  id?: string;
  dudas?: string[];
  mes?: Mes | null;
  /** Absent counts as "ordinaria". */
  tipo?: TipoNomina;
  clase?: string | null;
  pago?: Dia | null;
  fecha?: Dia | null;
  periodo?: { de: Dia | null; a: Dia | null } | null;
  empresa?: string | null;
  puesto?: string | null;
  conceptos?: ConceptoNomina[];
  docId?: string;
  movId?: string;
  cuando?: string;
}

// ---------------------------------------------------------------- fixed costs, goals, month close

export type Periodo = 'semana' | 'mes' | 'trimestre' | 'anio';

export interface Suscripcion {
  id: string;
  nombre: string;
  cents: Centimos;
  /** Absent or unknown counts as "mes". */
  periodo?: Periodo;
  proxima?: Dia;
  cat?: string;
  huella?: string;
  /** Absent counts as active. */
  activa?: boolean;
  desde?: Dia;
  notas?: string;
}

export interface Objetivo {
  id: string;
  nombre: string;
  cents: Centimos;
  para?: Mes;
  aporteMes?: Centimos;
  lleva?: Centimos;
}

export interface Esperado {
  tipo: 'extracto' | 'nomina' | 'foto';
  cuenta: string;
  nombre?: string;
}

// ---------------------------------------------------------------- wealth

export interface Operacion {
  iso: Dia | null;
  unidades: number;
  /** Price of one unit in cents; may carry decimals after a split. */
  precioCents: number;
  comisionCents?: Centimos;
  importeCents?: Centimos;
  /** A document of the broker told of it. */
  deDoc?: boolean;
}

export interface Renta {
  iso: Dia;
  cents: Centimos;
  /** dividendo, cupon, otro */
  clase: string;
}

export interface Posicion {
  id: string;
  nombre: string;
  clase?: string;
  divisa?: string;
  simbolo?: string | null;
  isin?: string | null;
  mercado?: string;
  lotes?: Operacion[];
  ventas?: Operacion[];
  rentas?: Renta[];
  /** Units that the broker declares. */
  unidades?: number | null;
  cents?: Centimos | null;
  visto?: Dia;
  cerrada?: Dia;
  aMano?: boolean;
  cuenta?: string;
}

export interface Instantanea {
  id?: string;
  iso: Dia;
  total: Centimos;
  clases?: Record<string, Centimos>;
  invertido?: Centimos;
  /** Value of each invested position before that day's purchases and sales, in euros. Older snapshots lack it. */
  posiciones?: Record<string, Centimos>;
  auto?: boolean;
}

export interface Societaria {
  id: string;
  posId: string;
  iso: Dia;
  factor: number;
  tipo: 'split' | 'contrasplit';
  deCsv?: boolean;
  /** How many units it added, as the broker's file says: what it multiplied by hangs on the purchases that are known. */
  extra?: number;
  tocoUnidades?: boolean;
}

export interface Cotizacion {
  /** Null while only its history is known. */
  cents: number | null;
  valor?: number;
  cuando?: string;
  moneda?: string | null;
  historico?: { iso: Dia; cents: number }[];
}

/** A loan as somebody typed it. */
export interface CifrasDeuda {
  principalCents?: Centimos;
  meses?: number;
  /** Percent a year. */
  tasaAnual?: number;
  pagadas?: number;
  /** The day on which that count was typed. */
  pagadasEl?: Dia;
  /** Counts the instalments when `pagadas` is absent. */
  desde?: Dia;
  cuotaCents?: Centimos;
}

export interface Deuda extends CifrasDeuda {
  id: string;
  nombre?: string;
  /** The day on which it was first noted. */
  apuntada?: Dia;
  /** What it read before, each until the day on which it was changed. */
  antes?: (CifrasDeuda & { hasta: Dia })[];
  diaPago?: number;
  fin?: Dia;
  cerrada?: Dia;
}

// ---------------------------------------------------------------- the slice

export interface Fin {
  movimientos: Movimiento[];
  /** Concept fingerprint → subcategory id. Read by own keys only. */
  reglas: Record<string, string>;
  /** Parent category id → monthly cap. */
  presupuesto: Record<string, Centimos>;
  posiciones: Posicion[];
  instantaneas: Instantanea[];
  visto: string;
  /** Account id → its dated balances. */
  saldos: Saldos;
  objetivos: Objetivo[];
  /** Fingerprints of the recurring charges that were given up. */
  bajas: string[];
  vistoNomina: Mes;
  documentos: Documento[];
  societarias: Societaria[];
  vistoSugerenciaSub: Record<string, string>;
  cierres: Record<Mes, { cerrado: string }>;
  nominas: Nomina[];
  cuentasEsperadas: Esperado[];
  vistoCierre: Mes;
  /** Days after which a capture that the bank never confirmed expires. */
  caducidadCapturas: number;
  cotiz: Record<string, Cotizacion>;
  /** Asset class id → wanted percentage, plus `_aporteMes` in cents. */
  objetivoCartera: Record<string, number>;
  deudas: Deuda[];
  cuentas: Cuenta[];

  // Absent until first written.
  suscripciones?: Suscripcion[];
  /** Key of a dismissed alert → day. */
  ignorados?: Record<string, Dia>;
  nPregunta?: number;
  avisoRenovDias?: number;
  vistoRenovacion?: string;
  vistoFalta?: Mes;
  vistoSubida?: string;
  cotizVisto?: number;
  /** The saved scenario of the projection. */
  proyeccion?: Record<string, unknown>;
}
