// What the chart is set to: checked at every paint, since what it names may be gone.

import type { Lista } from '../../listas';
import type { Categoria } from '../../tipos/dinero';
import type { Modo } from '../finanzas/evolucion';
import { MODOS, VENTANAS_FIN } from '../finanzas/modos';
import { type CualVista, VISTAS } from './series';

export const MODOS_FLUJO = MODOS;

export interface EstadoFlujo {
  vista: CualVista;
  modo: Modo;
  /** How many months are seen; 0 for all. */
  ventana: number;
  /** What is looked at from inside. */
  nivel: string | null;
  /** The stretch that a drag chose: the first and the last of the chart's months. */
  tramo: [number, number] | null;
  /** The month that was tapped. */
  mes: string;
  /** The bands switched off. */
  apagadas: string[];
}

const NIVELES_INGRESOS: Readonly<Record<string, string>> = { sueldo: 'El sueldo', otros: 'Otros ingresos' };

const hayNivel = (vista: CualVista, nivel: unknown, cats: Lista<Categoria>): nivel is string =>
  typeof nivel === 'string' &&
  (vista === 'ingresos'
    ? Object.hasOwn(NIVELES_INGRESOS, nivel)
    : vista === 'gastos' && !!cats?.some(({ id }) => id === nivel));

function tramoDe(tramo: unknown, n: number): [number, number] | null {
  const [de, a, ...mas] = Array.isArray(tramo) ? (tramo as unknown[]) : [];
  const vale = (i: unknown): i is number => Number.isInteger(i) && (i as number) >= 0 && (i as number) < n;
  return vale(de) && vale(a) && de <= a && !mas.length ? [de, a] : null;
}

const entre = <T>(valores: readonly T[], valor: unknown, siNo: T): T =>
  valores.find(uno => uno === valor) ?? siNo;

export function normalizaEstado(
  estado: { readonly [K in keyof EstadoFlujo]?: unknown } | null | undefined,
  { cats, nEtiquetas = 0 }: { cats?: Lista<Categoria>; nEtiquetas?: number } = {},
): EstadoFlujo {
  const { vista: vistaPedida, modo, ventana, nivel, tramo, mes, apagadas } = estado ?? {};
  const vista = entre(VISTAS, vistaPedida, 'total');
  const textos = (Array.isArray(apagadas) ? apagadas : []).filter(uno => typeof uno === 'string');
  return {
    vista,
    modo: entre(MODOS_FLUJO, modo, 'mes'),
    ventana: entre(
      VENTANAS_FIN.map(([meses]) => meses),
      ventana,
      24,
    ),
    nivel: hayNivel(vista, nivel, cats) ? nivel : null,
    tramo: tramoDe(tramo, nEtiquetas),
    mes: typeof mes === 'string' && /^\d{4}-\d{2}$/.test(mes) ? mes : '',
    apagadas: [...new Set(textos)],
  };
}

const RAIZ: Readonly<Record<CualVista, string>> = {
  total: 'Entra y sale',
  ingresos: 'Todo lo que entra',
  gastos: 'Todo lo que sale',
};

/** Where one is, and the way back up. */
export function migasDe(
  { vista, nivel }: Pick<EstadoFlujo, 'vista' | 'nivel'>,
  cats: Lista<Categoria>,
): { k: string | null; nombre: string }[] {
  const raiz = { k: null, nombre: RAIZ[vista] };
  if (!nivel) return [raiz];
  const deIngresos = vista === 'ingresos' ? NIVELES_INGRESOS[nivel] : undefined;
  return [raiz, { k: nivel, nombre: deIngresos ?? cats?.find(({ id }) => id === nivel)?.nombre ?? nivel }];
}
