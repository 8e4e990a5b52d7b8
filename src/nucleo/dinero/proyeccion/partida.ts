// Where a projection starts from: what is owned and owed today, what comes in and goes out, and how far it looks.

import { type Lista, porClave, presentes } from '../../listas';
import * as calendario from '../../meses';
import { redondeoA } from '../../redondeo';
import { type Categoria, type Centimos, centimos, type Deuda, type Movimiento } from '../../tipos/dinero';
import type { Reparto, Twr } from '../cartera';
import { estadoDeuda, SUBS_DEUDA } from '../deuda';
import { mediana, suma } from '../finanzas/importes';
import { conIngresos, evolucion } from '../finanzas/meses';

export { SUBS_DEUDA };
export const RENT_REFERENCIA = 4;
export const EDAD_DEFECTO = 67;
export const ANIOS_DEFECTO = 10;
/**
 * Horizons shorter than this are refused, whereas those beyond the maximum, fifty years, are cut
 * down to it.
 */
export const MESES_MIN = 12;
export const MESES_MAX = 600;
/**
 * Class ids counted as invested. Any id outside this list that is neither cash nor property ends
 * up in otro.
 */
export const INVERTIBLES: readonly string[] = ['rf', 'rv', 'mixto', 'pensiones'];
export const [RENT_MIN, RENT_MAX] = [-20, 30];

/**
 * Reads only the year and month positions, so a full date passes as well; null, undefined and an
 * empty string do not.
 */
const esMes = (mes: string | null | undefined): mes is string =>
  Number(mes?.slice(0, 4)) > 0 && Number(mes?.slice(5, 7)) > 0;
/**
 * Moves forward by asking the calendar to go back a negative number of months.
 */
export const mesMas = (mes: string | null | undefined, n: number): string | null =>
  esMes(mes) ? calendario.mesMenos(mes, -Math.round(n)) : null;
export const mesesEntre = (a: string | null | undefined, b: string | null | undefined): number | null =>
  esMes(a) && esMes(b) ? calendario.mesesEntre(a, b) : null;

/**
 * Rounds to the nearest half: 6.3 doubles to 12.6, rounds to 13 and gives 6.5. Adding 0 turns a
 * negative zero into a plain one.
 */
export const medioPunto = (pct: number): number => Math.round(pct * 2) / 2 + 0;
/**
 * NaN passes straight through both limits, so callers check that the number is finite first.
 */
export const entre = (n: number, minimo: number, maximo: number): number =>
  Math.min(maximo, Math.max(minimo, n));

export interface DeudaViva {
  id: string;
  nombre: string;
  saldo: Centimos;
  cuota: Centimos;
  tasaAnual: number;
  quedan: number;
}
/**
 * The four asset amounts add up to bruto, and neto is bruto less deuda, so it is negative when
 * more is owed than owned.
 */
export interface Partida {
  ok: true;
  mes: string;
  efectivo: Centimos;
  invertido: Centimos;
  inmueble: Centimos;
  otro: Centimos;
  deudas: DeudaViva[];
  deuda: Centimos;
  bruto: Centimos;
  neto: Centimos;
}
export interface SinPartida {
  ok: false;
  falta: string[];
  sinValor: string[];
}

const vivas = (deudas: Lista<Deuda>, hoy: string): DeudaViva[] =>
  presentes(deudas).flatMap(deuda => {
    // Closed debts are not even calculated, and those with nothing pending are dropped, so each
    // DeudaViva has a positive balance.
    const estado = deuda.cerrada ? null : estadoDeuda(deuda, hoy);
    if (!estado || estado.pendiente <= 0) return [];
    const { pendiente: saldo, cuota, quedan } = estado;
    return [
      {
        id: deuda.id,
        nombre: deuda.nombre || 'Deuda',
        saldo,
        cuota,
        quedan,
        tasaAnual: deuda.tasaAnual ?? 0,
      },
    ];
  });

/** What lacks a price would make every later figure false: then it says what is missing. */
export function puntoDePartida(
  { clases, sinValor, completo }: Pick<Reparto, 'clases' | 'sinValor' | 'completo'>,
  deudas: Lista<Deuda>,
  hoy: string,
): Partida | SinPartida {
  const falta: string[] = [];
  const nombres = sinValor.map(({ nombre }) => nombre).filter(Boolean);
  if (!completo)
    falta.push(
      `el precio de ${nombres.length === 1 ? 'una posición' : `${nombres.length} posiciones`}${nombres.length ? ` (${nombres.join(', ')})` : ''}`,
    );
  const de = (son: (id: string) => boolean) =>
    suma(
      clases.filter(({ id }) => son(id)),
      clase => clase.cents,
    );
  const efectivo = de(id => id === 'efectivo');
  const invertido = de(id => INVERTIBLES.includes(id));
  const inmueble = de(id => id === 'inmueble');
  // Sums every class, known or not, so that otro can be taken as the remainder and no money goes
  // missing from the total.
  const bruto = de(() => true);
  const deudasVivas = vivas(deudas, hoy);
  const deuda = suma(deudasVivas, una => una.saldo);
  // A live debt is enough to start from, even with no assets at all.
  if (!bruto && !deudasVivas.length)
    falta.push('dónde tienes dinero: no hay ninguna posición ni deuda apuntada');
  if (falta.length) return { ok: false, falta, sinValor: nombres };
  return {
    ok: true,
    mes: hoy.slice(0, 7),
    efectivo,
    invertido,
    inmueble,
    otro: centimos(bruto - efectivo - invertido - inmueble),
    deudas: deudasVivas,
    deuda,
    bruto,
    neto: centimos(bruto - deuda),
  };
}

export interface BaseMensual {
  ingreso: Centimos;
  /** Without the instalments, which are projected apart. */
  gasto: Centimos;
  cuotasEnGasto: Centimos;
  aporteVisto: Centimos;
  mesesConDatos: number;
  desde: string;
  hasta: string;
}
/**
 * Summarises recent months as medians, so that one extraordinary month hardly moves the figures.
 * Returns null when there is too little to go on.
 */
export function baseMensual(
  movimientos: Lista<Movimiento>,
  hoy: string,
  cats: Lista<Categoria>,
  deudas: Lista<Deuda>,
  { meses = 12 } = {},
): BaseMensual | null {
  // One month more than asked is requested because the running one is discarded: its figures are
  // still partial. Months without income are left out too.
  const filas = conIngresos(evolucion(movimientos, hoy, meses + 1, cats)).filter(
    fila => fila.mes !== hoy.slice(0, 7) && fila.ingresos > 0,
  );
  if (filas.length < 3) return null;
  // The sum of today's live instalments caps what is set aside in each past month, so a payment
  // above it stays in spending.
  const cuotas = suma(vivas(deudas, hoy), una => una.cuota);
  const pagado = porClave(
    presentes(movimientos).filter(m => m.cents < 0 && SUBS_DEUDA.includes(m.sub ?? '')),
    m => m.fecha.slice(0, 7),
  );
  // Rents stand beside mortgages: only what the live instalments explain is taken out.
  const aparte = filas.map(({ mes }) => Math.min(-suma(pagado.get(mes) ?? [], m => m.cents), cuotas));
  // The instalments are taken from each month before the median, not one median from another. With
  // 120,000 paid and 80,000 of live instalments, 40,000 remains as spending.
  return {
    ingreso: mediana(filas.map(fila => fila.ingresos)),
    gasto: mediana(filas.map((fila, i) => fila.gastos - aparte[i]!)),
    cuotasEnGasto: mediana(aparte),
    aporteVisto: centimos(Math.max(0, mediana(filas.map(fila => fila.aInvertir ?? 0)))),
    mesesConDatos: filas.length,
    desde: filas[0]!.mes,
    hasta: filas.at(-1)!.mes,
  };
}

export interface RentabilidadReferencia {
  pct: number;
  origen: 'twr' | 'referencia';
}
/**
 * A missing or non-finite annual return gives the reference. A measured one is rounded to half a
 * point and then limited, so 45.3 becomes 30.
 */
export function rentabilidadReferencia(twr: Pick<Twr, 'anual'> | null | undefined): RentabilidadReferencia {
  const anual = twr?.anual;
  return typeof anual === 'number' && Number.isFinite(anual)
    ? { pct: entre(medioPunto(anual), RENT_MIN, RENT_MAX), origen: 'twr' }
    : { pct: RENT_REFERENCIA, origen: 'referencia' };
}

/**
 * One of the two is expected; if both are set, horizonteEn follows the age.
 */
export interface Hasta {
  edad?: number;
  anio?: number;
}
/**
 * Check meses before reading the rest: when it is null there is only a reason to show.
 */
export type Horizonte =
  | {
      meses: number;
      finMes: string;
      anioFin: number;
      edadFin: number | null;
      edadHoy: number | null;
      porDefecto: boolean;
      motivo?: undefined;
    }
  | { meses: null; motivo: string };

export function horizonteEn(
  hasta: Hasta | null | undefined,
  hoy: string,
  nacimiento: number | null | undefined,
): Horizonte {
  const mes = hoy.slice(0, 7);
  const anio = Number(hoy.slice(0, 4));
  // Only the birth year is known, so this is the age reached during the current year. A year up to
  // 1900 or in the future counts as unknown.
  const edadHoy = nacimiento && nacimiento > 1900 && nacimiento <= anio ? anio - nacimiento : null;
  const porDefecto = !hasta?.edad && !hasta?.anio;
  // With no horizon chosen, the default is age 67 for someone known to be younger, and ten years
  // ahead otherwise.
  const pedido = porDefecto
    ? edadHoy !== null && edadHoy < EDAD_DEFECTO
      ? { edad: EDAD_DEFECTO }
      : { anio: anio + ANIOS_DEFECTO }
    : hasta!;
  if (pedido.edad && edadHoy === null) return { meses: null, motivo: 'no consta tu año de nacimiento' };
  const anioFin = pedido.edad
    ? anio - edadHoy! + Math.round(pedido.edad)
    : Math.round((pedido as Hasta).anio ?? 0);
  // Counts up to December of the final year: from March 2026 to 2030 it is 4 × 12 + 12 − 3 = 57.
  const plazo = (anioFin - anio) * 12 + 12 - Number(hoy.slice(5, 7));
  // Written as a negation so that a NaN, which fails every comparison, is refused as well.
  if (!(plazo >= MESES_MIN))
    return { meses: null, motivo: 'ese horizonte ya ha pasado o queda a menos de un año' };
  const meses = Math.min(plazo, MESES_MAX);
  return {
    meses,
    finMes: calendario.mesMenos(mes, -meses),
    anioFin,
    edadFin: edadHoy === null ? null : redondeoA(anioFin - anio + edadHoy, 0),
    edadHoy,
    porDefecto,
  };
}
