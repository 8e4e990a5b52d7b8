import type { Centimos, Renta } from '../../tipos/dinero';

export interface OperacionLeida {
  fecha: string;
  isin: string;
  venta: boolean;
  unidades: number;
  /** What left or entered the account, fee included. */
  importeCents: Centimos;
  /** To be shown only: the cost is the amount. */
  precioCents: Centimos;
  nombre: string;
  /** Of the cash account after it, when the document says it. */
  saldo: Centimos | null;
  /** The balance went the other way. */
  raro: boolean;
  clase?: 'rf' | null;
}

export type ClaseApunte =
  | 'dividendo'
  | 'cupon'
  | 'vencimiento'
  | 'anula-vencimiento'
  | 'interes'
  | 'impuesto'
  | 'bonificacion'
  | 'efectivo';

/** An entry of the cash account that is no trade. */
export interface Apunte {
  fecha: string;
  clase: ClaseApunte;
  importeCents: Centimos;
  signo: 1 | -1 | null;
  isin: string | null;
  saldo: Centimos | null;
  /** A maturity that was cancelled later. */
  anulado?: true;
}

/** What concerns the cash account alone; signed. */
export interface Caja {
  intereses: Centimos;
  bonificaciones: Centimos;
  impuestos: Centimos;
  transferencias: Centimos;
  lista: { iso: string; cents: Centimos; clase: ClaseApunte }[];
}

export interface LecturaOperaciones {
  operaciones: OperacionLeida[];
  otros: Apunte[];
  descartadas: string[];
  anulados: Apunte[];
  /** ISINs of the bonds that matured. */
  vencidos: string[];
  /** By ISIN, oldest first. */
  rentas: Map<string, Renta[]>;
  caja: Caja;
}
