// Round marks, the vertical scale and the two axes, drawn outside the stretched drawing.
import { num } from '../formato';
import { type Html, html, marcado, NADA } from '../html';
import { coord, hay, MARGEN, MARGEN_EJE, mas, type Punto } from './trazo';

export interface Banda {
  baja: readonly Punto[];
  alta: readonly Punto[];
  clase?: string;
}

/** Round marks within [min, max], about `n` steps apart. */
export function ticks(min: number, max: number, n = 4): number[] {
  if (!hay(min) || !hay(max) || max <= min) return [hay(min) ? min + 0 : 0];
  const bruto = (max - min) / Math.max(1, n);
  const p = 10 ** Math.floor(Math.log10(bruto));
  const paso = p * ([1, 2, 2.5, 5].find(k => p * k >= bruto * (1 - 1e-9)) ?? 10);
  const marcas: number[] = [];
  for (let i = Math.ceil(min / paso - 1e-9); i * paso <= max + 1e-9; i++) {
    marcas.push(Math.round(i * paso * 1e6) / 1e6 + 0);
  }
  return marcas;
}

/** The marks of `ticks`, with one below zero whenever the data go below zero. */
export function marcasDe(min: number, max: number, n = 3): number[] {
  const primeras = ticks(min, max, n);
  const marcas = primeras.length === 1 && !primeras[0] && max > min ? ticks(min, max, 2 * n) : primeras;
  const [primera, segunda] = marcas;
  if (min < 0 && primera !== undefined && segunda !== undefined && primera >= 0)
    return [primera - segunda, ...marcas];
  return marcas;
}

/** From value to vertical coordinate: `min` at the bottom, `max` at the top. */
export const escala =
  (min: number, max: number, alto: number, margen = 0) =>
  (v: number): number =>
    margen + (alto - 2 * margen) * (1 - (v - min) / (max - min || 1));

const decimales = (paso: number): number => (paso.toFixed(9).replace(/0+$/, '').split('.')[1] ?? '').length;

/** Short text of an axis number. The step between marks keeps two of them from reading the same. */
export function etiquetaCorta(v: number, paso?: number): Html {
  const con = Math.abs(paso ?? 0);
  for (const [unidad, letra] of [
    [1e6, 'M'],
    [1e3, 'k'],
  ] as const) {
    if (Math.abs(v) >= unidad)
      return html`${num(v / unidad, Math.max(1, decimales(con / unidad)))}${marcado(letra)}`;
  }
  return num(v, Math.min(3, decimales(con)));
}

export interface Marco {
  min: number;
  max: number;
  marcas: number[];
}

/** Range of the values that are there, or nothing when there is none. */
export function extremos(
  listas: readonly (readonly Punto[])[],
  ceroVisible = false,
): { min: number; max: number } | undefined {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  for (const puntos of listas) {
    for (const [, v] of puntos) {
      if (!hay(v)) continue;
      if (v < min) min = v;
      if (v > max) max = v;
    }
  }
  if (min > max) return undefined;
  if (ceroVisible) {
    min = Math.min(0, min);
    max = Math.max(0, max);
  }
  return min === max ? { min: min - 1, max: max + 1 } : { min, max };
}

/** Marks of a range, and the range widened to hold them: a drawing and its axis share it. */
export function marcoCon(min: number, max: number): Marco {
  const marcas = marcasDe(min, max);
  return { min: Math.min(min, marcas[0] ?? min), max: Math.max(max, marcas.at(-1) ?? max), marcas };
}

/** The lists of points that decide the range: a band counts when both its sides have points. */
export const listasDe = (
  series: readonly { puntos: readonly Punto[] }[] | undefined,
  banda?: Banda,
): (readonly Punto[])[] => [
  ...(series ?? []).map(s => s.puntos ?? []),
  ...(banda?.baja?.length && banda.alta?.length ? [banda.baja, banda.alta] : []),
];

export interface OpcionesEjeY {
  alto?: number;
  ceroVisible?: boolean;
  clase?: string;
  banda?: Banda;
}

export function ejeY(
  series: readonly { puntos: readonly Punto[] }[],
  { alto = 60, ceroVisible = false, clase = '', banda }: OpcionesEjeY = {},
): Html {
  const rango = extremos(listasDe(series, banda), ceroVisible);
  return rango ? bloqueEjeY(marcoCon(rango.min, rango.max), alto, clase) : NADA;
}

export function bloqueEjeY({ min, max, marcas }: Marco, alto: number, clase = ''): Html {
  const [primera, segunda] = marcas;
  if (primera === undefined) return NADA;
  const y = escala(min, max, alto, MARGEN);
  const paso = segunda === undefined ? undefined : segunda - primera;
  return html`
    <div class="graf-ejey${mas(clase)}" aria-hidden="true">
      ${marcas.map(
        m => html`<span style="top:${coord((y(m) / alto) * 100)}%">${etiquetaCorta(m, paso)}</span>`,
      )}
    </div>
  `;
}

/** Labels of which one in so many is written, without those that would touch the last. */
export const despejadas = (etiquetas: readonly Html[], cada: number): (Html | '')[] =>
  etiquetas.map((texto, i, { length }) => (!i || i === length - 1 || i < length - cada ? texto : ''));

export interface OpcionesEjeX {
  /** One label in so many; the last is always written. */
  cada?: number;
  ejes?: boolean;
  clase?: string;
}

export function ejeX(
  etiquetas: readonly (Html | '' | null | undefined)[] | undefined,
  { cada = 3, ejes = false, clase = '' }: OpcionesEjeX = {},
): Html {
  const ultima = (etiquetas?.length ?? 0) - 1;
  if (!etiquetas || ultima < 1) return NADA;
  const util = 100 - (ejes ? MARGEN_EJE : 0);
  const textos = etiquetas.flatMap((texto, i) =>
    texto && (i % cada === 0 || i === ultima)
      ? [html`<span style="left:${coord((i / ultima) * util)}%">${texto}</span>`]
      : [],
  );
  return textos.length > 0
    ? html`<div class="graf-ejex${mas(clase)}" aria-hidden="true">${textos}</div>`
    : NADA;
}
