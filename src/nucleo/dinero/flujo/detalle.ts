// What stands behind one point of the chart: its figures, its weight, its movements.

import { type Lista, porFecha, presentes } from '../../listas';
import { mesDeISO, mesesHasta } from '../../meses';
import type { Categoria, Centimos, Movimiento, Nomina } from '../../tipos/dinero';
import { centsDeLado, ladoDe, mapaSubs, padreDe, SIN_CAT } from '../finanzas/catalogo';
import type { Punto, Ventana } from '../finanzas/evolucion';
import { porCiento, suma } from '../finanzas/importes';
import { type CualVista, type SerieFlujo, totalDe, type VistaFlujo } from './series';
import { deSueldo, RESTO } from './vistas';

export interface Pesos {
  deIngresos: number | null;
  deGastos: number | null;
}

/** Whole per cent; a month without income makes no share, rather than one of nothing. */
export const pesoDe = (cents: number | null | undefined, total: number | null | undefined): number | null =>
  cents != null && total != null && total > 0 ? porCiento(Math.abs(cents), total) : null;

export const pesosDe = (
  cents: number | null | undefined,
  i: number,
  { entra, sale }: { entra: readonly Punto[]; sale: readonly Punto[] },
): Pesos => ({ deIngresos: pesoDe(cents, entra[i]?.[1]), deGastos: pesoDe(cents, sale[i]?.[1]) });

export interface PanelMes {
  mes: string;
  total: number | null;
  linea: number | null;
  entra: number | null;
  sale: number | null;
  tasa: number | null;
  /** The nearest earlier month with data, and what it is compared by. */
  antes: { mes: string; cents: number } | null;
  dif: number | null;
  partes: (Pick<SerieFlujo, 'clave' | 'nombre' | 'familia'> & { cents: number })[];
  invertido: number | null;
}

export function panelMes(vista: VistaFlujo, mes: string): PanelMes | null {
  const i = vista.meses.indexOf(mes);
  if (i < 0) return null;
  const en = (puntos: readonly Punto[] | undefined): number | null => puntos?.[i]?.[1] ?? null;
  const deSerie = (clave: string) =>
    vista.vista === 'total' ? en(vista.series.find(s => s.clave === clave)?.puntos) : null;
  const totales = totalDe(vista.series);
  const total = en(totales);
  const previo = totales.slice(0, i).findLast(([, v]) => v !== null);
  const antes = previo ? { mes: previo[0], cents: previo[1]! } : null;
  const [entra, sale] = [deSerie('entra'), deSerie('sale')];
  return {
    mes,
    total,
    linea: en(vista.linea?.puntos),
    entra,
    sale,
    tasa: entra ? porCiento(entra - (sale ?? 0), entra) : null,
    antes,
    dif: total !== null && antes ? total - antes.cents : null,
    partes: vista.series.flatMap(({ clave, nombre, familia, puntos }) => {
      const cents = en(puntos);
      return cents === null ? [] : [{ clave, nombre, familia, cents }];
    }),
    invertido: en(vista.extras.invertido),
  };
}

export interface OpcionesOperaciones extends Ventana {
  vista?: CualVista;
  /** The keys of the bands that are on; without any, `clave` alone, or the whole side. */
  claves?: readonly string[];
  clave?: string;
  mes: string;
  padre?: string | null;
  nominas?: Lista<Nomina>;
  /** The keys of all bands drawn: the rest gathers only what is not among them. */
  dibujadas?: readonly string[];
}

export interface Operaciones {
  movs: Movimiento[];
  meses: string[];
  suma: Centimos;
  /** How many of them nobody has placed. */
  sinCat: number;
}

/** The movements that add up to a point, by the rules that drew it. */
export function operacionesDe(
  movs: Lista<Movimiento>,
  cats: Lista<Categoria>,
  {
    vista = 'total',
    claves = [],
    clave,
    mes,
    padre = null,
    modo = 'mes',
    ventana = 12,
    nominas,
    dibujadas = [],
  }: OpcionesOperaciones,
): Operaciones {
  const subs = mapaSubs(cats);
  const esSueldo = deSueldo(nominas);
  const meses = mesesHasta(mes, modo === 'mes' ? 1 : ventana);
  const enTramo = new Set(meses);
  const pedidas = new Set(claves.length ? claves : clave ? [clave] : []);
  const pintadas = new Set(dibujadas);

  /**
   * The band that a movement belongs to: none outside the level that is looked at, `null` for a salary within its own,
   * where the bands are lines of the payslip and all of it belongs to each.
   */
  const bandaDe = (m: Movimiento): string | null | undefined => {
    const lado = ladoDe(m, subs);
    if (vista === 'total') return lado ?? undefined;
    if (vista === 'ingresos') {
      if (lado !== 'entra') return undefined;
      if (padre === 'sueldo') return esSueldo(m) ? null : undefined;
      if (padre === 'otros') return esSueldo(m) ? undefined : m.sub || SIN_CAT.id;
      return esSueldo(m) ? 'sueldo' : 'otros';
    }
    if (lado !== 'sale') return undefined;
    const suPadre = padreDe(m, subs).padre;
    if (!padre) return suPadre;
    return suPadre === padre ? m.sub || SIN_CAT.id : undefined;
  };
  const entraEn = (banda: string | null | undefined): boolean =>
    banda !== undefined &&
    (banda === null || !pedidas.size || pedidas.has(banda) || (pedidas.has(RESTO) && !pintadas.has(banda)));

  const elegidos = presentes(movs)
    .filter(m => enTramo.has(mesDeISO(m.fecha)) && entraEn(bandaDe(m)))
    .sort((a, b) => porFecha(b, a) || Math.abs(b.cents) - Math.abs(a.cents));
  return {
    movs: elegidos,
    meses,
    suma: suma(elegidos, m => centsDeLado(m, ladoDe(m, subs))),
    sinCat: elegidos.filter(sinPoner).length,
  };
}

/** Nobody has said what it is. */
const sinPoner = (m: Movimiento): boolean => !m.sub || (m.sub === SIN_CAT.id && !m.subManual);
