// What every view of the long chart is made of, and the sums over it.

import type { Punto } from '../finanzas/evolucion';
import { redondea, suma } from '../finanzas/importes';

export interface LineaFlujo {
  clave: string;
  nombre: string;
  puntos: Punto[];
}

/** One band. Its values are positive; the drawing puts what goes out (`calido`) below zero. */
export interface SerieFlujo extends LineaFlujo {
  familia: 'frio' | 'calido';
  icono?: string;
  /** It gathers what is not drawn by itself. */
  resto?: true;
  /** Derived from the payslip's total, not read. */
  estimado?: 'irpf';
  /** What the months shown add up to. */
  total?: number;
}

export const VISTAS = ['total', 'ingresos', 'gastos'] as const;
export type CualVista = (typeof VISTAS)[number];

export interface VistaFlujo {
  vista: CualVista;
  nivel: string | null;
  meses: string[];
  series: SerieFlujo[];
  linea: LineaFlujo | null;
  extras: {
    invertido?: Punto[];
    /** The payslips' net of each month; never rolling. */
    netoRecibo?: Punto[];
    deBruto?: true;
    retenciones?: number;
    /** How many categories are folded into the last band. */
    dejadas?: number;
  };
}

/** Money of both sides is drawn: it is the line that tells how a month went. */
export const conDosLados = ({ series }: Pick<VistaFlujo, 'series'>): boolean =>
  new Set(series.map(s => s.familia)).size > 1;

/** The series added up, month by month; null where none of them has a value. */
export function totalDe(series: readonly Pick<LineaFlujo, 'puntos'>[]): Punto[] {
  const largo = Math.max(0, ...series.map(s => s.puntos.length));
  return Array.from({ length: largo }, (_, i) => {
    const puntos = series.flatMap(s => (s.puntos[i] ? [s.puntos[i]] : []));
    const mes = puntos[0]?.[0] ?? String(i);
    return [mes, puntos.some(([, v]) => v !== null) ? suma(puntos, ([, v]) => v) : null];
  });
}

export interface Agregados {
  /** The last known value, which need not be that of the last month. */
  ultimo: number | null;
  ultimoMes: string | null;
  media: number | null;
  suma: number | null;
  min: number | null;
  max: number | null;
  n: number;
}

export function agregados(puntos: readonly (Punto | null | undefined)[]): Agregados {
  const conocidos = puntos.flatMap(punto =>
    punto && punto[1] !== null ? [{ mes: punto[0], v: punto[1] }] : [],
  );
  const ultimo = conocidos.at(-1);
  if (!ultimo) return { ultimo: null, ultimoMes: null, media: null, suma: null, min: null, max: null, n: 0 };
  const valores = conocidos.map(({ v }) => v);
  const total = suma(valores, v => v);
  return {
    ultimo: ultimo.v,
    ultimoMes: ultimo.mes,
    media: redondea(total / conocidos.length),
    suma: total,
    min: Math.min(...valores),
    max: Math.max(...valores),
    n: conocidos.length,
  };
}
