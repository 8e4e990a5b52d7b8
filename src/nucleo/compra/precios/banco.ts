import { difDias } from '../../fechas';
import { porIso } from '../../listas';
import { redondeoA } from '../../redondeo';
import type { CompraCerrada } from '../../tipos/compra';
import { type Centimos, centimos, type Movimiento } from '../../tipos/dinero';

const SUPER = ['super'];
/** Share of the budget by which one can overshoot before the pressure is at its highest. */
export const TOLERANCIA = 0.15;

export const claveMes = (dia: string): string => dia.slice(0, 7);

type Cargo = Pick<Movimiento, 'id' | 'fecha' | 'cents' | 'sub'>;
const esCargo = ({ cents, sub }: Cargo, subs: readonly string[]): boolean =>
  cents < 0 && !!sub && subs.includes(sub);
const sumaCargos = (cargos: readonly Cargo[]): Centimos =>
  centimos(cargos.reduce((total, { cents }) => total - cents, 0));

export interface CompraCuadrada extends Omit<CompraCerrada, 'real'> {
  /** Euros paid; null when the bank shows no charge for it. */
  real: number | null;
  /** The movements that paid it. */
  cargos?: string[];
}

/**
 * Pairs the closed lists with the supermarket charges of the days around them, newest first. One shop is
 * often paid in two goes, so every free charge of those days counts.
 */
export function cuadrarCompra(
  compras: readonly CompraCerrada[],
  movimientos: readonly Cargo[],
  { dias = 3, subs = SUPER }: { dias?: number; subs?: readonly string[] } = {},
): CompraCuadrada[] {
  // A receipt has its own charge, and a charge made on the day of a closing is that closing's.
  const deTicket = new Set(compras.map(({ movId }) => movId));
  const deOtra = new Set(compras.flatMap(({ iso, real }) => (typeof real === 'number' ? [] : iso)));
  let libres = movimientos.filter(m => m.fecha && esCargo(m, subs) && !deTicket.has(m.id));
  return [...compras]
    .sort((a, b) => porIso(b, a))
    .map(compra => {
      if (typeof compra.real === 'number') return { ...compra, real: compra.real };
      const cargos = libres.filter(({ fecha }) => {
        const despues = difDias(compra.iso, fecha);
        return despues === 0 || (despues >= -1 && despues <= dias && !deOtra.has(fecha));
      });
      if (!cargos.length) return { ...compra, real: null };
      libres = libres.filter(m => !cargos.includes(m));
      return { ...compra, real: sumaCargos(cargos) / 100, cargos: cargos.map(m => m.id) };
    });
}

export interface Acierto {
  n: number;
  /** Median deviation in per cent; positive when the shop charged more than estimated. */
  desvio: number;
  estimadoMedio: number;
  realMedio: number;
  bueno: boolean;
}

/** How far off the estimates are; null with too few closings to tell. */
export function acierto(compras: readonly CompraCuadrada[], { minimo = 3 } = {}): Acierto | null {
  const pares = compras.flatMap(({ estimado, real }) =>
    real !== null && estimado && estimado > 0 ? { estimado, real } : [],
  );
  if (!pares.length || pares.length < minimo) return null;
  const desvios = pares.map(({ estimado, real }) => (real - estimado) / estimado).sort((a, b) => a - b);
  const mediana = desvios[Math.floor(desvios.length / 2)]!;
  const media = (de: 'estimado' | 'real') =>
    redondeoA(pares.reduce((total, par) => total + par[de], 0) / pares.length, 2);
  return {
    n: pares.length,
    desvio: redondeoA(mediana * 100, 1),
    estimadoMedio: media('estimado'),
    realMedio: media('real'),
    // To the precision of the cents: 54 € for an estimate of 50 € is 8 % off, not a hair less.
    bueno: redondeoA(Math.abs(mediana), 9) < 0.08,
  };
}

/** An estimate corrected by how far off the estimates have been. */
export function conAcierto(
  euros: number,
  sesgo: Acierto | null | undefined,
): { euros: number; corregido: boolean; desvio?: number } {
  if (!sesgo || sesgo.bueno) return { euros, corregido: false };
  const { desvio } = sesgo;
  return { euros: redondeoA(euros * (1 + desvio / 100), 2), corregido: true, desvio };
}

/** How tight the month's food budget is, from 0 (on track) to 1 (gone); null without a budget. */
export function aprieto({
  gastado,
  tope,
  dia,
  diasDelMes,
}: {
  gastado: number;
  tope: number | null | undefined;
  dia: number;
  diasDelMes: number;
}): number | null {
  if (!tope || !(tope > 0 && dia > 0 && diasDelMes > 0)) return null;
  const exceso = (gastado - (tope * dia) / diasDelMes) / tope;
  return Math.min(1, Math.max(0, exceso / TOLERANCIA));
}

/** Supermarket spend of a month by the bank; null for a month without any movement. */
export function gastoDelSuper(
  movimientos: readonly Cargo[],
  mes: string,
  { subs = SUPER }: { subs?: readonly string[] } = {},
): { cents: Centimos; movimientos: number } | null {
  const delMes = movimientos.filter(m => m.fecha?.startsWith(mes));
  if (!delMes.length) return null;
  return { cents: sumaCargos(delMes.filter(m => esCargo(m, subs))), movimientos: delMes.length };
}
