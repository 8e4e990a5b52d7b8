// Broker statements do not record splits: the units that follow from the operations against those declared.

import { type Lista, presentes, propio } from '../../listas';
import { redondeoA } from '../../redondeo';
import type { Cotizacion, Operacion, Posicion, Societaria } from '../../tipos/dinero';
import { firmaCorta } from '../finanzas/origen';
import { aDivisa, precioDe } from './divisas';
import { alrededorDeVisto, cifra, enOrden, enUnidades, hayOperaciones } from './operaciones';

/** The factors tried; the order decides which one wins. The inverse of each is the reverse split. */
export const FACTORES_SPLIT = [2, 3, 4, 5, 6, 7, 8, 10, 15, 20, 25, 50, 1.5, 2.5, 4 / 3] as const;

/** Fractional units carry tails: less than this is no difference. */
const MARGEN = 0.001;

export function factorSplit(calculadas: number, broker: number): number | null {
  if (!calculadas || !broker) return null;
  for (const f of FACTORES_SPLIT) {
    if (Math.abs(broker - calculadas * f) < MARGEN) return f;
    if (Math.abs(broker * f - calculadas) < MARGEN) return 1 / f;
  }
  return null;
}

export interface Descuadre {
  calculadas: number;
  broker: number;
  /** Broker minus computed. */
  dif: number;
  /** The split that explains it, or null: an operation is missing. */
  split: number | null;
}

/** What was bought or sold after the broker's figure is no mismatch. */
export function descuadre(pos: Posicion): Descuadre | null {
  const broker = cifra(pos.unidades);
  if (!broker || pos.cerrada || !hayOperaciones(pos)) return null;
  const calculadas = alrededorDeVisto(pos).hasta;
  if (Math.abs(broker - calculadas) < MARGEN) return null;
  return {
    calculadas,
    broker,
    dif: redondeoA(broker - calculadas, 6),
    split: factorSplit(calculadas, broker),
  };
}

export const descuadres = (posiciones: Lista<Posicion>): (Descuadre & { id: string; nombre: string })[] =>
  presentes(posiciones).flatMap(pos => {
    const mal = descuadre(pos);
    return mal ? [{ id: pos.id, nombre: pos.nombre, ...mal }] : [];
  });

/** By which they are known once somebody has set them aside: the portfolio, the alerts and the month close go by it. */
export const claveDeDescuadres = (mal: ReturnType<typeof descuadres>): string =>
  `descuadre:${firmaCorta(mal.map(({ id, nombre, dif }) => `${id || nombre}:${dif}`))}`;

export interface SospechaSplit {
  factor: number;
  /** What the latest purchase paid for one, and what one is worth today. */
  precioLote: number;
  precioHoy: number;
  /** Day of the purchase whose price gave it away. */
  iso: string | null;
  porque: string;
}

/** Without a broker's figure a split is only suspected, from the latest purchase price and today's. */
export function descuadreSinFoto(
  pos: Posicion,
  cotiz: Record<string, Cotizacion> | null | undefined,
  {
    clases = ['rv'],
    euros = (cents: number): string => `${cents / 100} €`,
  }: { clases?: readonly string[]; euros?: (cents: number) => string } = {},
): SospechaSplit | null {
  const { cents, moneda } = propio(cotiz, pos.simbolo ?? '') ?? {};
  const precio = precioDe(cifra(cents), moneda);
  const hoy = aDivisa(precio.cents, precio.moneda, pos.divisa, cotiz) ?? 0;
  const compra = enOrden(pos.lotes)
    .filter(lote => cifra(lote.precioCents) > 0)
    .at(-1);
  if (pos.cerrada || cifra(pos.unidades) || !clases.includes(pos.clase ?? 'otro') || !compra || hoy <= 0)
    return null;
  const veces = compra.precioCents / hoy;
  const factor = FACTORES_SPLIT.find(f => f >= 2 && Math.abs(veces - f) <= f * 0.015);
  if (!factor) return null;
  const cuanto = String(factor).replace('.', ',');
  return {
    factor,
    precioLote: compra.precioCents,
    precioHoy: hoy,
    iso: compra.iso,
    porque: `Compraste a ${euros(compra.precioCents)} y hoy cotiza a ${euros(hoy)}: ${cuanto} veces menos, que es lo que hace un split de ${cuanto}.`,
  };
}

/** Whole cents when it comes out so, else four decimals: removing the split gives the former price back. */
function precioPartido(precio: number, factor: number): number {
  const partido = precio / factor;
  return Math.abs(partido - Math.round(partido)) < 0.001 ? Math.round(partido) : redondeoA(partido, 4);
}

type Operaciones = Required<Pick<Posicion, 'lotes' | 'ventas'>>;

function ajusta(pos: Posicion, factor: number, toca: (o: Operacion) => boolean): Operaciones {
  const una = (o: Operacion): Operacion =>
    toca(o)
      ? {
          ...o,
          unidades: enUnidades(cifra(o.unidades) * factor),
          precioCents: precioPartido(cifra(o.precioCents), factor),
        }
      : o;
  return { lotes: presentes(pos.lotes).map(una), ventas: presentes(pos.ventas).map(una) };
}

const anteriorA =
  (iso: string) =>
  (o: Operacion): boolean =>
    (o.iso ?? '') < iso;

export const aplicarSplit = (pos: Posicion, factor: number): Operaciones | null =>
  factor > 0 ? ajusta(pos, factor, () => true) : null;

type ConUnidades = Operaciones & { unidades: number | null };

/**
 * Records a split: only what was bought or sold before its day changes. The broker's figure goes along when it is
 * older than the split, unless it already counts the new units: then it is what gave the split away.
 */
export function apuntarSocietaria(
  pos: Posicion,
  { iso, factor }: { iso: string; factor: number },
): (ConUnidades & { tocoUnidades: boolean }) | null {
  if (!(factor > 0) || !iso) return null;
  const broker = cifra(pos.unidades);
  const yaCuenta = Math.abs((descuadre(pos)?.split ?? 0) - factor) < MARGEN;
  const tocoUnidades = !!broker && !!pos.visto && pos.visto.slice(0, 10) < iso && !yaCuenta;
  return {
    ...ajusta(pos, factor, anteriorA(iso)),
    unidades: tocoUnidades ? enUnidades(broker * factor) : (pos.unidades ?? null),
    tocoUnidades,
  };
}

export function deshacerSocietaria(
  pos: Posicion,
  { iso, factor, tocoUnidades }: Pick<Societaria, 'iso' | 'factor' | 'tocoUnidades'>,
): ConUnidades | null {
  if (!(factor > 0) || !iso) return null;
  const broker = cifra(pos.unidades);
  return {
    ...ajusta(pos, 1 / factor, anteriorA(iso)),
    // A figure that the broker gave after the split has its units for good.
    unidades:
      tocoUnidades && broker && (pos.visto ?? '').slice(0, 10) < iso
        ? enUnidades(broker / factor)
        : (pos.unidades ?? null),
  };
}
