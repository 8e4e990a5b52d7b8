// The scenario: a null figure is what the data propose, never zero.

import { type Lista, presentes } from '../../listas';
import { esMapa, type Mapa } from '../../mapa';
import { type Centimos, centimos, type Deuda } from '../../tipos/dinero';
import {
  type BaseMensual,
  entre,
  type Hasta,
  mesMas,
  type Partida,
  RENT_MAX,
  RENT_MIN,
  RENT_REFERENCIA,
  type RentabilidadReferencia,
} from './partida';

/**
 * Stand behind the scenario's null percentages: inflation goes straight to its reference,
 * volatility only when the portfolio offers none.
 */
export const IPC_REFERENCIA = 2;
export const VOL_REFERENCIA = 15;
/** A first purchase says little of what is put in each month. */
const MESES_DE_COMPRAS = 12;

export interface GastoGrande {
  id: string;
  nombre: string;
  mes: string;
  cents: Centimos;
}
export interface PlanAmortizar {
  cents: Centimos;
  cada: 'anio' | 'una';
  desde: string | null;
  modo: 'plazo' | 'cuota';
  deudaId: string | null;
}
/**
 * Null means that nobody chose the figure, and resolverEscenario fills it; a zero is a choice and
 * is respected. The two growth rates have no such state and fall back to 0.
 */
export interface Escenario {
  rentPct: number | null;
  sueldoPct: number;
  inflPct: number;
  ipcPct: number | null;
  volPct: number | null;
  aporteMes: Centimos | null;
  ingresoMes: Centimos | null;
  gastoMes: Centimos | null;
  eventos: GastoGrande[];
  amortiza: PlanAmortizar | null;
  hasta: Hasta | null;
}

/**
 * Anything that is not a map becomes an empty one, so the fields of damaged data can be read and
 * simply come out undefined.
 */
const registro = (valor: unknown): Mapa => (esMapa(valor) ? valor : {});
/**
 * Null and the empty string are caught first because Number turns both into 0, which would pass a
 * gap off as a chosen zero.
 */
const numero = (valor: unknown): number | null =>
  valor == null || valor === '' || !Number.isFinite(Number(valor)) ? null : Number(valor);
const esMes = (mes: unknown): mes is string => typeof mes === 'string' && /^\d{4}-\d{2}$/.test(mes);

/**
 * Takes whatever was saved, even null, and returns a complete scenario within range. The debts
 * serve only to check that the one named by the prepayment still exists and is open.
 */
export function normalizaEscenario(guardado: unknown, deudas: Lista<Deuda>): Escenario {
  const de = registro(guardado);
  const pct = (clave: string, minimo: number, maximo: number) => {
    const n = numero(de[clave]);
    return n === null ? null : entre(n, minimo, maximo);
  };
  // A negative amount becomes 0 and so counts as chosen by hand; only a missing or unreadable one
  // stays null.
  const cents = (clave: string) => {
    const n = numero(de[clave]);
    return n === null ? null : centimos(Math.max(0, Math.round(n)));
  };
  const eventos = (Array.isArray(de.eventos) ? de.eventos : []).map(registro).flatMap(evento => {
    // Rounding comes before the check, so 0.4 cents counts as nothing and the expense is dropped,
    // while 900.4 is kept as 900.
    const cuanto = Math.round(numero(evento.cents) ?? 0);
    if (!esMes(evento.mes) || cuanto <= 0) return [];
    // Without a saved id, month and amount make one, such as 2027-05-900, that comes out the same
    // on each load. The projection's notices refer to the expense by it.
    const id = String(evento.id || `${evento.mes}-${cuanto}`);
    return [
      { id, nombre: String(evento.nombre || 'Un gasto grande'), mes: evento.mes, cents: centimos(cuanto) },
    ];
  });
  const plan = registro(de.amortiza);
  // An amount that rounds to zero or less leaves no plan at all, whatever its other fields say.
  const amortiza = Math.round(numero(plan.cents) ?? 0);
  // A positive age wins over a year; an age of 0 lets the year through.
  const { edad, anio } = registro(de.hasta);
  return {
    rentPct: pct('rentPct', RENT_MIN, RENT_MAX),
    sueldoPct: pct('sueldoPct', -10, 20) ?? 0,
    inflPct: pct('inflPct', -5, 20) ?? 0,
    ipcPct: pct('ipcPct', 0, 15),
    volPct: pct('volPct', 0, 60),
    aporteMes: cents('aporteMes'),
    ingresoMes: cents('ingresoMes'),
    gastoMes: cents('gastoMes'),
    eventos,
    amortiza:
      amortiza > 0
        ? {
            cents: centimos(amortiza),
            cada: plan.cada === 'una' ? 'una' : 'anio',
            desde: esMes(plan.desde) ? plan.desde : null,
            modo: plan.modo === 'cuota' ? 'cuota' : 'plazo',
            deudaId: presentes(deudas).find(({ id, cerrada }) => id === plan.deudaId && !cerrada)?.id ?? null,
          }
        : null,
    hasta:
      Number(edad) > 0
        ? { edad: Math.round(Number(edad)) }
        : Number(anio) > 1900
          ? { anio: Math.round(Number(anio)) }
          : null,
  };
}

/** The same figures filled in, for the projection. */
export interface EscenarioResuelto
  extends Omit<Escenario, 'rentPct' | 'ipcPct' | 'volPct' | 'aporteMes' | 'hasta'> {
  /**
   * These are now plain numbers, but ingresoMes and gastoMes can still be null when neither the
   * user nor the movements give them; origen.flujo then says 'falta'.
   */
  rentPct: number;
  ipcPct: number;
  volPct: number;
  aporteMes: Centimos;
}
/** Where each figure comes from. */
export interface Origenes {
  /**
   * Each origin has to follow the same precedence as its figure in resolverEscenario, since the
   * written assumptions are told from it. Change both together.
   */
  rent: 'manual' | 'twr' | 'referencia';
  vol: 'manual' | 'cartera' | 'referencia';
  aporte: 'manual' | 'compras' | 'visto' | 'cero';
  comprasDesde: string | null;
  flujo: 'falta' | 'manual' | 'observado';
}
export interface Fuentes {
  base: BaseMensual | null;
  ref: RentabilidadReferencia | null;
  partida: Partida | null;
  compras: { cents: Centimos; desde: string; meses?: number } | null;
  vol: { pct: number; origen: 'cartera' } | null;
}

/**
 * For each open figure the user's choice comes first, then what the data show, then a reference or
 * zero. The fallbacks use ??, so a chosen 0 is never replaced.
 */
export function resolverEscenario(
  guardado: Escenario | null | undefined,
  { base, ref, partida, compras: todas, vol }: Fuentes,
): { esc: EscenarioResuelto; origen: Origenes } {
  const elegido = guardado ?? normalizaEscenario(null, null);
  // Purchases covering under twelve months are ignored, and a missing count passes as twelve. A
  // single purchase of 1,000,000 would otherwise be projected as that much every month.
  const compras = todas && (todas.meses ?? MESES_DE_COMPRAS) >= MESES_DE_COMPRAS ? todas : null;
  const ingresoMes = elegido.ingresoMes ?? base?.ingreso ?? null;
  const gastoMes = elegido.gastoMes ?? base?.gasto ?? null;
  // Copied before sorting, because sort works in place and would reorder the debts of the partida
  // received.
  const [mayorDeuda] = [...(partida?.deudas ?? [])].sort((a, b) => b.saldo - a.saldo);
  // A plan that names no debt goes to the one with the largest balance; if none is live either,
  // the plan resolves to null. Its start defaults to the month after the partida, the first one
  // projected.
  const deudaId = elegido.amortiza?.deudaId ?? mayorDeuda?.id;
  return {
    esc: {
      rentPct: elegido.rentPct ?? ref?.pct ?? RENT_REFERENCIA,
      sueldoPct: elegido.sueldoPct,
      inflPct: elegido.inflPct,
      eventos: elegido.eventos,
      ingresoMes,
      gastoMes,
      ipcPct: elegido.ipcPct ?? IPC_REFERENCIA,
      volPct: elegido.volPct ?? vol?.pct ?? VOL_REFERENCIA,
      aporteMes: elegido.aporteMes ?? compras?.cents ?? base?.aporteVisto ?? centimos(0),
      amortiza:
        elegido.amortiza && deudaId
          ? { ...elegido.amortiza, deudaId, desde: elegido.amortiza.desde ?? mesMas(partida?.mes, 1) }
          : null,
    },
    origen: {
      rent: elegido.rentPct !== null ? 'manual' : (ref?.origen ?? 'referencia'),
      vol: elegido.volPct !== null ? 'manual' : (vol?.origen ?? 'referencia'),
      aporte: elegido.aporteMes !== null ? 'manual' : compras ? 'compras' : base ? 'visto' : 'cero',
      comprasDesde: compras?.desde ?? null,
      flujo:
        ingresoMes === null || gastoMes === null
          ? 'falta'
          : elegido.ingresoMes !== null || elegido.gastoMes !== null
            ? 'manual'
            : 'observado',
    },
  };
}
