// What every chart shares: values, coordinates, runs without gaps, colours.
import { esc } from '../formato';
import { type Html, html, marcado } from '../html';

export type Valor = number | null | undefined;
/** Label and value. Points stand by position: the label plays no part. */
export type Punto = readonly [etiqueta: unknown, valor: Valor];

export const TOKENS_SERIE = [
  '--salvia',
  '--terracota',
  '--ocre',
  '--pizarra',
  '--salvia-deep',
  '--muted',
] as const;
export const tokenSerie = (i: number): string => TOKENS_SERIE[i % TOKENS_SERIE.length]!;

/** Air at the top and bottom of every drawing, and at the right of one with axis numbers. */
export const MARGEN = 2;
export const MARGEN_EJE = 14;

export const hay = (v: unknown): v is number => typeof v === 'number' && Number.isFinite(v);
export const valorEn = (puntos: readonly Punto[], i: number): Valor => puntos[i]?.[1];

/** A coordinate or percentage to the nearest hundredth, in its shortest form. */
export const coord = (v: number): number => Math.round(v * 100) / 100 + 0;

/** Extra class names, with their leading blank. */
export const mas = (clase: string | undefined): Html | '' => (clase ? esc(` ${clase}`) : '');

/** Runs of consecutive positions from 0 to n − 1 where `tiene` holds. */
export function rachas(n: number, tiene: (i: number) => boolean): number[][] {
  const todas: number[][] = [];
  let racha: number[] = [];
  for (let i = 0; i <= n; i++) {
    if (i < n && tiene(i)) racha.push(i);
    else if (racha.length > 0) {
      todas.push(racha);
      racha = [];
    }
  }
  return todas;
}

export const trazado = (vertices: readonly (readonly [number, number])[]): Html =>
  marcado(vertices.map(([x, y]) => `${coord(x)},${coord(y)}`).join(' '));

/** With a title the drawing speaks to screen readers; without one its figures stand written beside it. */
const voz = ({ titulo, seToca }: Pick<Dibujo, 'titulo' | 'seToca'>): Html =>
  titulo
    ? html`role="${marcado(seToca ? 'group' : 'img')}" aria-label="${titulo}"`
    : html`aria-hidden="true"`;

export interface Dibujo {
  ancho: number;
  alto: number;
  clase: string;
  titulo?: Html | '';
  /** It holds something to tap: an image would hide it from screen readers. */
  seToca?: boolean;
  atributos?: Html | '';
}

export const lienzo = (
  { ancho, alto, clase, atributos, ...dicho }: Dibujo,
  ...capas: (Html | Html[] | '')[]
): Html =>
  html`
    <svg
      class="graf graf-linea${mas(clase)}"
      viewBox="0 0 ${ancho} ${alto}"
      preserveAspectRatio="none"
      ${voz(dicho)}${atributos}
    >
      ${capas}
    </svg>
  `;

export const rejilla = (marcas: readonly number[], y: (v: number) => number, hasta: number): Html[] =>
  marcas.map(
    m => html`<line class="graf-eje" x1="0" x2="${coord(hasta)}" y1="${coord(y(m))}" y2="${coord(y(m))}" />`,
  );
