// Loans with a fixed instalment, whose share of interest falls month by month, and what is one's own once they are paid.

import { difDias } from '../fechas';
import { type Lista, presentes } from '../listas';
import { mesDeISO, mesesEntre } from '../meses';
import { type Centimos, type CifrasDeuda, centimos, type Deuda } from '../tipos/dinero';
import { enCents, porCiento, porCientoFino, redondea, suma } from './finanzas/importes';

/** Where the instalments are filed; rents, too. */
export const SUBS_DEUDA: readonly string[] = ['hipoteca', 'prestamos'];
const DIAS_MES = 30.44;
/** A century: whoever writes more has put the amount there, and its instalments would fill the memory. */
export const PLAZO_MAXIMO = 1200;

const interesMensual = (tasaAnual: number | undefined): number => (Number(tasaAnual) || 0) / 1200;
const entero = (n: unknown): number => Math.min(PLAZO_MAXIMO, Math.round(Number(n) || 0));

export function cuotaDe(principalCents: number, tasaAnual: number, meses: number): Centimos | null {
  const n = entero(meses);
  const i = interesMensual(tasaAnual);
  if (!(principalCents > 0) || n <= 0) return null;
  return centimos(redondea(i > 0 ? (principalCents * i) / (1 - (1 + i) ** -n) : principalCents / n));
}

const cuotaReal = (deuda: CifrasDeuda): Centimos | null =>
  enCents(deuda.cuotaCents) ||
  cuotaDe(enCents(deuda.principalCents), deuda.tasaAnual ?? 0, entero(deuda.meses));

export interface FilaCuadro {
  /** Number of the instalment, from 1. */
  mes: number;
  cuota: Centimos;
  interes: Centimos;
  capital: Centimos;
  saldo: Centimos;
}

/** The instalments after `desde`. The last one settles whatever is left. */
export function cuadro(deuda: CifrasDeuda, { desde = 0, tope = 12 } = {}): FilaCuadro[] {
  const n = entero(deuda.meses);
  const i = interesMensual(deuda.tasaAnual);
  const cuota = cuotaReal(deuda);
  const filas: FilaCuadro[] = [];
  let saldo: number = enCents(deuda.principalCents);
  if (!cuota) return filas;
  for (let mes = 1; mes <= n && saldo > 0 && filas.length < tope; mes++) {
    const interes = redondea(saldo * i);
    const capital = mes === n ? saldo : Math.min(saldo, cuota - interes);
    saldo = Math.max(0, saldo - capital);
    if (mes > desde)
      filas.push({
        mes,
        cuota: centimos(capital + interes),
        interes: centimos(interes),
        capital: centimos(capital),
        saldo: centimos(saldo),
      });
  }
  return filas;
}

export interface EstadoDeuda {
  pendiente: Centimos;
  pagadas: number;
  quedan: number;
  cuota: Centimos;
  interesPagado: Centimos;
  interesPorVenir: Centimos;
  proxima: FilaCuadro | null;
  /** Share of the next instalment that is interest, whole percent. */
  parteInteres: number | null;
  /** Share of the principal repaid, whole percent. */
  parte: number;
}

/** An instalment that does not even pay the first interest makes a debt that grows. */
export const cuotaSeQuedaCorta = ({ principalCents, tasaAnual, cuotaCents }: Partial<Deuda>): boolean =>
  !!cuotaCents && cuotaCents <= redondea(enCents(principalCents) * interesMensual(tasaAnual));

export function estadoDeuda(deuda: CifrasDeuda | null | undefined, hoy: string): EstadoDeuda | null {
  const principal = enCents(deuda?.principalCents);
  const n = entero(deuda?.meses);
  const cuota = deuda && cuotaReal(deuda);
  if (!deuda || principal <= 0 || n <= 0 || !cuota) return null;
  const { desde } = deuda;
  const dichas = deuda.pagadas ?? (desde ? Math.floor(difDias(desde, hoy) / DIAS_MES) : 0);
  const pagadas = Math.min(n, Math.max(0, entero(dichas)));
  const filas = cuadro(deuda, { tope: n });
  // A real instalment above the computed one ends the loan before its term.
  const porVenir = filas.slice(pagadas);
  const pendiente = pagadas ? (filas[pagadas - 1]?.saldo ?? centimos(0)) : principal;
  const [proxima = null] = porVenir;
  return {
    pendiente,
    pagadas,
    quedan: porVenir.length,
    cuota,
    proxima,
    interesPagado: suma(filas.slice(0, pagadas), fila => fila.interes),
    interesPorVenir: suma(porVenir, fila => fila.interes),
    parteInteres: proxima && porCiento(proxima.interes, proxima.cuota),
    parte: porCiento(principal - pendiente, principal),
  };
}

export const totalDeuda = (deudas: Lista<Deuda>, hoy: string): Centimos =>
  suma(presentes(deudas), deuda => (deuda.cerrada ? 0 : estadoDeuda(deuda, hoy)?.pendiente));

export interface PatrimonioNeto {
  bruto: Centimos | null;
  debe: Centimos;
  /** Null while something has no value: the rest would belong to nobody. */
  neto: Centimos | null;
  apalancamiento: number | null;
}
export function patrimonioNeto(
  bruto: Centimos | null,
  deudas: Lista<Deuda>,
  hoy: string,
  { completo = true } = {},
): PatrimonioNeto {
  const debe = totalDeuda(deudas, hoy);
  return {
    bruto,
    debe,
    neto: completo && bruto !== null ? centimos(bruto - debe) : null,
    apalancamiento: bruto !== null && bruto > 0 ? porCientoFino(debe, bruto) : null,
  };
}

/**
 * What was owed of it on an earlier day: as it read then, with an instalment more or fewer for each month between. Those
 * paid since its last count are never guessed, and a loan signed since was none.
 */
function debia(deuda: Deuda, iso: string, hoy: string): number {
  const { antes = [], apuntada, cerrada } = deuda;
  // Noted and closed within a month, it was a mistake.
  if (cerrada && (iso >= cerrada || mesDeISO(apuntada) === mesDeISO(cerrada))) return 0;
  const entonces = antes.find(({ hasta }) => iso < hasta) ?? deuda;
  const pasan = mesesEntre(entonces.pagadasEl ?? cerrada ?? hoy, iso);
  const dichas = entonces.pagadas ?? estadoDeuda(entonces, hoy)?.pagadas ?? 0;
  const pagadas = dichas + (entonces === deuda && !cerrada ? Math.min(0, pasan) : pasan);
  return pagadas < 0 ? 0 : (estadoDeuda({ ...entonces, pagadas }, hoy)?.pendiente ?? 0);
}

/** What was one's own on an earlier day: what there was, less the debts as they stood. */
export const netoEntonces = (
  total: Centimos | null,
  deudas: Lista<Deuda>,
  iso: string,
  hoy: string,
): Centimos | null =>
  total === null
    ? null
    : centimos(presentes(deudas).reduce((neto, deuda) => neto - debia(deuda, iso, hoy), total as number));

/**
 * The debt with new figures. After an early payment or another rate the old ones still hold for the days before: they
 * are kept, unless they were put right within their month, or counting back from the new ones tells the same.
 */
export function conOtrasCifras(deuda: Deuda, cifras: Partial<Deuda>, hoy: string): Deuda {
  const nueva = { ...deuda, ...cifras };
  const { antes = [], apuntada, principalCents, meses, tasaAnual, pagadas, pagadasEl, cuotaCents } = deuda;
  const cambio = antes.at(-1)?.hasta;
  const desde = cambio ?? pagadasEl;
  const corrige = mesDeISO(cambio ?? apuntada) === mesDeISO(hoy);
  if (!desde || corrige || debia(nueva, desde, hoy) === debia(deuda, desde, hoy)) return nueva;
  const deAntes = { principalCents, meses, tasaAnual, pagadas, pagadasEl, cuotaCents };
  return { ...nueva, antes: [...antes, { ...deAntes, hasta: hoy }] };
}

export interface Amortizacion {
  importe: Centimos;
  interesAntes: Centimos;
  bajarCuota: { cuota: Centimos; meses: number; ahorro: Centimos } | null;
  acortarPlazo: { cuota: Centimos; meses: number; mesesMenos: number; ahorro: Centimos } | null;
}

/** Months in which that instalment pays a loan off; null when it does not even cover the interest. */
function mesesCon(cuota: number, principal: number, i: number): number | null {
  if (i <= 0) return Math.ceil(principal / cuota);
  return cuota <= principal * i ? null : Math.ceil(-Math.log(1 - (principal * i) / cuota) / Math.log(1 + i));
}

export function amortizar(deuda: Deuda, cents: number, hoy: string): Amortizacion | null {
  const ahora = estadoDeuda(deuda, hoy);
  const importe = centimos(Math.min(cents, ahora?.pendiente ?? 0));
  if (!ahora || !(importe > 0)) return null;
  const { pendiente, quedan, cuota } = ahora;
  const como = (principal: number, meses: number, fija?: Centimos) =>
    estadoDeuda(
      {
        tasaAnual: deuda.tasaAnual,
        pagadas: 0,
        meses,
        principalCents: centimos(principal),
        cuotaCents: fija,
      },
      hoy,
    );
  const interesAntes = como(pendiente, quedan, cuota)?.interesPorVenir ?? centimos(0);
  const resto = pendiente - importe;
  const menor = como(resto, quedan);
  const meses = resto > 0 && mesesCon(cuota, resto, interesMensual(deuda.tasaAnual));
  const corta = meses ? como(resto, meses, cuota) : null;
  const ahorro = ({ interesPorVenir }: EstadoDeuda) => centimos(interesAntes - interesPorVenir);
  return {
    importe,
    interesAntes,
    bajarCuota: menor && { cuota: menor.cuota, meses: quedan, ahorro: ahorro(menor) },
    acortarPlazo: corta && meses ? { cuota, meses, mesesMenos: quedan - meses, ahorro: ahorro(corta) } : null,
  };
}
