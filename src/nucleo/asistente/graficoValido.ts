// A chart as a model writes it, made into one that can be drawn.

import { esMapa } from '../mapa';
import { listaDe, textoDe } from './json';

export const TIPOS_GRAFICO = ['barras', 'linea', 'donut'] as const;
export type TipoGrafico = (typeof TIPOS_GRAFICO)[number];

export interface Grafico {
  tipo: TipoGrafico;
  titulo: string;
  unidad: string;
  etiquetas: string[];
  /** A value that is not known is null, never 0. */
  series: { nombre: string; datos: (number | null)[] }[];
}

/** As many as there are colours. */
export const MAX_SERIES = 6;
export const MAX_PUNTOS = 60;

function cifra(x: unknown): number | null {
  const n = typeof x === 'number' ? x : typeof x === 'string' && x.trim() ? Number(x) : Number.NaN;
  return Number.isFinite(n) ? n : null;
}

export function graficoValido(x: unknown): Grafico | null {
  if (!esMapa(x)) return null;
  const tipo = TIPOS_GRAFICO.find(uno => uno === textoDe(x.tipo).toLowerCase());
  const series = listaDe(x.series)
    .slice(0, MAX_SERIES)
    .map(serie => {
      const mapa = esMapa(serie) ? serie : { datos: serie };
      return {
        nombre: textoDe('nombre' in mapa && mapa.nombre),
        datos: listaDe(mapa.datos).slice(0, MAX_PUNTOS).map(cifra),
      };
    })
    .filter(({ datos }) => datos.some(valor => valor !== null));
  const etiquetas = listaDe(x.etiquetas).slice(0, MAX_PUNTOS).map(textoDe);
  const [primera] = series;
  if (!tipo || !primera) return null;
  const partes = primera.datos.filter(valor => valor !== null).length;
  if (tipo === 'donut' && (etiquetas.length < 2 || partes < 2)) return null;
  return { tipo, titulo: textoDe(x.titulo), unidad: textoDe(x.unidad), etiquetas, series };
}
