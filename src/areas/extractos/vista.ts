import type { CertificadoSaldo } from '../../nucleo/documentos/certificado';
import type { Leido } from '../../nucleo/documentos/extracto';
import type {
  FotoBroker,
  LecturaCsv,
  LecturaOperaciones,
  PosicionLeida,
} from '../../nucleo/documentos/extracto_cartera';
import type { ExtractoCuenta } from '../../nucleo/documentos/extracto_cuenta';
import type { ExtractoTarjeta } from '../../nucleo/documentos/extracto_tarjeta';
import type { Nomina } from '../../nucleo/tipos/dinero';

/** A document and the file that it came in; pasted texts have none. */
interface ConFichero {
  fichero: File | null;
}

export interface Extracto extends ConFichero {
  leido: Leido;
  /** To read it again by other columns; null when it has none. */
  texto: string | null;
  /** The account, as chosen or as the document names it; empty while nobody knows. */
  cuenta: string;
  /** Neither the document nor the user has said so: it is the likeliest one. */
  supuesta: boolean;
}
export interface DeTarjeta extends ConFichero {
  tj: ExtractoTarjeta;
}
export interface DeCuenta extends ConFichero {
  c: ExtractoCuenta;
  /** The account that it goes into; empty for a new one. */
  cuenta: string;
}
export interface DeSaldo extends ConFichero {
  cert: CertificadoSaldo;
  /** The account that it speaks of; empty for a new one. */
  cuenta: string;
}

/** What a file of the broker tells. */
export interface Cartera {
  /** As the operations tell them. */
  pos: PosicionLeida[];
  ops: LecturaOperaciones;
  foto: FotoBroker;
  /** The file of all transactions, when it is one: it tells of splits and of the cash account too. */
  csv: LecturaCsv | null;
}
/** What came in several files at once. */
export interface Lote {
  extractos: Extracto[];
  cuentas: DeCuenta[];
  nominas: { nom: Nomina; fichero: File }[];
  saldos: DeSaldo[];
  tarjetas: DeTarjeta[];
  /** The file of the broker's transactions has an importer of its own. */
  cartera: { fichero: File; texto: string } | null;
  /** One line for each file that gave nothing. */
  fallos: string[];
}

declare module '../../cascara/mundo' {
  interface Vista {
    // What the open preview shows, until it is brought in or another one takes its place.
    finImport?: Extracto | null;
    finTarjeta?: DeTarjeta | null;
    finCuentaTR?: DeCuenta | null;
    finCert?: DeSaldo | null;
    finLote?: Lote | null;
    cartImport?: Cartera | null;
  }
}
