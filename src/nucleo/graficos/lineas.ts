import { type Html, html, NADA } from '../html';
import { type Banda, ejeX, ejeY, escala, extremos, listasDe, marcoCon } from './ejes';
import {
  coord,
  hay,
  lienzo,
  MARGEN,
  MARGEN_EJE,
  mas,
  type Punto,
  rachas,
  rejilla,
  trazado,
  valorEn,
} from './trazo';

export interface SerieLinea {
  puntos: readonly Punto[];
  clase?: string;
}

export interface OpcionesLinea {
  alto?: number;
  ancho?: number;
  /** Widens the range to include 0. */
  ceroVisible?: boolean;
  ejes?: boolean;
  /** Fills under the first series. */
  relleno?: boolean;
  clase?: string;
  titulo?: Html | '';
  banda?: Banda;
}

export function lineaSVG(
  series: readonly SerieLinea[],
  {
    alto = 60,
    ancho = 100,
    ceroVisible = false,
    ejes = false,
    relleno = false,
    clase = '',
    titulo = '',
    banda,
  }: OpcionesLinea = {},
): Html {
  const vivas = (series ?? []).filter(s => s.puntos?.length > 0);
  const rango = extremos(listasDe(vivas, banda), ceroVisible);
  const presentes = vivas.reduce((suma, s) => suma + s.puntos.filter(([, v]) => hay(v)).length, 0);
  const n = Math.max(0, ...vivas.map(s => s.puntos.length));
  if (!rango || presentes < 2 || n < 2) return NADA;

  const { min, max, marcas } = ejes ? marcoCon(rango.min, rango.max) : { ...rango, marcas: [] };
  const util = ancho - (ejes ? MARGEN_EJE : 0);
  const y = escala(min, max, alto, MARGEN);
  const x = (i: number) => (i / (n - 1)) * util;
  const linea = (puntos: readonly Punto[], racha: readonly number[]) =>
    racha.map(i => [x(i), y(valorEn(puntos, i)!)] as const);
  const rachasDe = (puntos: readonly Punto[]) => rachas(puntos.length, i => hay(valorEn(puntos, i)));

  const trazos = vivas.map(({ puntos, clase: propia }, k) =>
    rachasDe(puntos).map(racha => {
      const clases = html`graf-l graf-s${k}${mas(propia)}`;
      const vertices = linea(puntos, racha);
      if (vertices.length === 1) {
        return html`
          <circle class="${clases}" cx="${coord(vertices[0]![0])}" cy="${coord(vertices[0]![1])}" r="1.4" />
        `;
      }
      return html`
        <polyline
          class="${clases}"
          points="${trazado(vertices)}"
          fill="none"
          stroke="currentColor"
          stroke-width="1.6"
          stroke-linecap="round"
          stroke-linejoin="round"
          vector-effect="non-scaling-stroke"
        />
      `;
    }),
  );

  const primera = vivas[0]!.puntos;
  const base = y(Math.min(Math.max(0, min), max));
  const areas = relleno
    ? rachasDe(primera)
        .filter(racha => racha.length > 1)
        .map(
          racha =>
            html`
              <polygon
                class="graf-area"
                points="${trazado([[x(racha[0]!), base], ...linea(primera, racha), [x(racha.at(-1)!), base]])}"
              />
            `,
        )
    : [];

  return lienzo(
    { ancho, alto, clase, titulo },
    rejilla(marcas, y, util),
    banda ? intervalo(banda, n, x, y) : '',
    areas,
    trazos.flat(),
  );
}

function intervalo(
  { baja, alta, clase }: Banda,
  n: number,
  x: (i: number) => number,
  y: (v: number) => number,
): Html {
  const juntas = Array.from({ length: n }, (_, i) => i).filter(
    i => hay(valorEn(baja, i)) && hay(valorEn(alta, i)),
  );
  if (juntas.length < 2) return NADA;
  const lado = (puntos: readonly Punto[]) => juntas.map(i => [x(i), y(valorEn(puntos, i)!)] as const);
  return html`
    <polygon
      class="graf-ic graf-s0${mas(clase)}"
      points="${trazado([...lado(alta), ...lado(baja).reverse()])}"
    />
  `;
}

/** A line small enough to stand inside a sentence or a row. */
export const sparkline = (puntos: readonly Punto[], opciones: OpcionesLinea = {}): Html =>
  lineaSVG([{ puntos }], { alto: 24, ancho: 80, clase: 'graf-spark', ...opciones });

export interface OpcionesConEjes extends OpcionesLinea {
  etiquetas?: readonly (Html | '' | null | undefined)[];
  cadaX?: number;
}

export function lineaConEjes(
  series: readonly SerieLinea[],
  { etiquetas, cadaX = 3, ...opciones }: OpcionesConEjes = {},
): Html {
  const dibujo = lineaSVG(series, { ...opciones, ejes: true });
  return dibujo && conEjes(ejeY(series, opciones), dibujo, etiquetas, cadaX);
}

/** The drawing with its numbers over it and its labels below. */
export const conEjes = (
  vertical: Html,
  dibujo: Html,
  etiquetas: OpcionesConEjes['etiquetas'],
  cada: number,
): Html =>
  html`
    <div class="graf-conejes">${vertical}<div class="graf-caja">${dibujo}</div></div>
    ${ejeX(etiquetas, { cada, ejes: true })}
  `;
