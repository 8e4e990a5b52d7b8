import type { Lista } from '../../listas';
import type {
  Centimos,
  Documento,
  Esperado,
  Instantanea,
  Movimiento,
  Posicion,
  Saldos,
} from '../../tipos/dinero';
import type { CuentaOBanco } from '../finanzas/origen';

export interface PuntoCierre {
  tipo: string;
  texto: string;
  /** Where it is fixed: an action, or "fin-ir:" and a money tab. */
  ir: string;
  /** The key that silences it; without one, only fixing it will do. */
  k?: string;
  cuenta?: string;
  nombre?: string;
  n?: number;
  ids?: string[];
  cents?: Centimos;
  diferencia?: Centimos;
}

export interface ContextoCierre {
  movimientos?: Lista<Movimiento>;
  documentos?: Lista<Documento>;
  instantaneas?: Lista<Instantanea>;
  cuentasEsperadas?: Lista<Esperado>;
  misCuentas?: Lista<CuentaOBanco>;
  posiciones?: Lista<Posicion>;
  cierres?: Record<string, { cerrado: string }> | null;
  saldos?: Saldos | null;
  hoy?: string;
  ignorados?: Record<string, string> | null;
  euros?: (cents: number) => string;
}

export interface Cierre {
  mes: string;
  falta: PuntoCierre[];
  noCuadra: PuntoCierre[];
  /** How many points are silenced. */
  callados: number;
  listo: boolean;
  cerrado: string | null;
  vacio: boolean;
}
