import type { Centimos } from '../../tipos/dinero';

export type ColumnaExtracto = 'fecha' | 'concepto' | 'importe' | 'debe' | 'haber' | 'saldo';

/** Which cell of a row holds what; only what is known. */
export type Columnas = Partial<Record<ColumnaExtracto, number>>;

export interface MovimientoLeido {
  fecha: string;
  concepto: string;
  /** Negative: money that left. */
  cents: Centimos;
  /** The concept as it was read, before cleaning. */
  detalle?: string;
  /** "···1234" */
  cuenta?: string;
}

export interface Leido {
  /** Oldest first. */
  movimientos: MovimientoLeido[];
  /** The lines that held something and could not be read. */
  descartadas: string[];
  cabecera: string[];
  cols: Columnas;
  sep: string | null;
  desde: string | null;
  hasta: string | null;
  /** "···1234", if the document says whose movements they are. */
  cuenta?: string;
  /** Its headings are those of a list of purchases. */
  compras?: true;
  /** The last four digits of the card that they are of, if the document says so. */
  tarjeta?: string;
  /** Read as the text of a PDF. */
  pdf?: true;
  banco?: string;
}
