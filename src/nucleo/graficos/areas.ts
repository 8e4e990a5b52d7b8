// Stacked areas on both sides of zero, in euros: what comes in above, what goes out below.
import { esc } from '../formato';
import { type Html, html, marcado, NADA } from '../html';
import { bloqueEjeY, escala, type Marco, marcoCon } from './ejes';
import { conEjes, type OpcionesConEjes } from './lineas';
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

export const FRIOS = ['--salvia', '--pizarra', '--salvia-deep'] as const;
export const CALIDOS = ['--terracota', '--ocre'] as const;

export interface SerieArea {
  clave?: string;
  nombre?: Html | '';
  puntos: readonly Punto[];
  /** Cold stacks upward from zero, warm downward. */
  familia: 'frio' | 'calido';
  /** A theme token in place of the family's colour. */
  token?: string;
  clase?: string;
}

export interface OpcionesAreas {
  alto?: number;
  ancho?: number;
  clase?: string;
  titulo?: Html | '';
  ejes?: boolean;
  /** The net line, drawn over the stacks. */
  linea?: { puntos: readonly Punto[] } | null;
  /** Action of the tap zone of each position. */
  accion?: string;
  /** Name of the range gesture the drawing accepts. */
  rango?: string;
  /** Place, in the whole window, of the first point of a chart already narrowed. */
  desde?: number;
  /** Position whose detail is open. */
  marcado?: number | null;
  /** What each position is called when it is tapped without being seen: the labels, unless told. */
  nombres?: OpcionesConEjes['etiquetas'];
}

/** Each series with its colour and opacity, by its place within its family. */
function conColor<T extends SerieArea>(series: readonly T[]): (T & { color: Html; opacidad: number })[] {
  const vistos = { frio: 0, calido: 0 };
  return series.map(serie => {
    const tokens = serie.familia === 'calido' ? CALIDOS : FRIOS;
    const k = vistos[serie.familia]++;
    const color = marcado(`var(${esc(serie.token ?? tokens[k % tokens.length])})`);
    const opacidad = serie.token ? 0.82 : coord(Math.max(0.25, 0.85 - 0.25 * Math.floor(k / tokens.length)));
    return { ...serie, color, opacidad };
  });
}

interface Medidas extends Marco {
  vivas: SerieArea[];
  n: number;
}

function medidas(
  series: readonly SerieArea[],
  linea: OpcionesAreas['linea'],
  ejes: boolean,
): Medidas | undefined {
  const vivas = (series ?? []).filter(s => s.puntos?.length >= 2);
  const n = Math.max(0, ...vivas.map(s => s.puntos.length));
  let arriba = Math.max(0, ...(linea?.puntos ?? []).map(([, v]) => (hay(v) ? v : 0)));
  let abajo = 0;
  for (let i = 0; i < n; i++) {
    const suma = { frio: 0, calido: 0 };
    for (const s of vivas) {
      const v = valorEn(s.puntos, i);
      if (hay(v)) suma[s.familia] += v;
    }
    arriba = Math.max(arriba, suma.frio);
    abajo = Math.max(abajo, suma.calido);
  }
  if (n < 2 || (arriba <= 0 && abajo <= 0)) return undefined;
  // With a series switched off the net line can run below what is left of the stacks.
  for (const [, v] of linea?.puntos ?? []) if (hay(v)) abajo = Math.max(abajo, -v);
  const min = -abajo + 0;
  return { vivas, n, ...(ejes ? marcoCon(min, arriba) : { min, max: arriba, marcas: [] }) };
}

/** Where the positions and the euros of a drawing lie. */
function plano({ n, min, max }: Medidas, ancho: number, alto: number) {
  const util = ancho - MARGEN_EJE;
  const ancha = util / (n - 1);
  const x = (i: number) => i * ancha;
  return {
    util,
    ancha,
    x,
    y: escala(min, max, alto, MARGEN),
    /** The left edge of a position. */
    inicio: (i: number) => Math.max(0, x(i) - ancha / 2),
  };
}
type Plano = ReturnType<typeof plano>;

/** Neither a band nor a line has a single point. */
const tramos = (n: number, puntos: readonly Punto[]) =>
  rachas(n, i => hay(valorEn(puntos, i))).filter(racha => racha.length > 1);

/** The bands, each on top of those of its family before it. */
function capas({ vivas, n }: Medidas, { x, y }: Plano): Html[] {
  const coloreadas = conColor(vivas);
  return (['frio', 'calido'] as const).flatMap(familia => {
    const signo = familia === 'frio' ? 1 : -1;
    let nivel = new Array<number>(n).fill(0);
    return coloreadas
      .filter(serie => serie.familia === familia)
      .flatMap(({ puntos, color, opacidad, clase }) => {
        const debajo = nivel;
        const encima = debajo.map((base, i) => {
          const v = valorEn(puntos, i);
          return hay(v) ? base + v : base;
        });
        nivel = encima;
        const borde = (niveles: readonly number[], racha: readonly number[]) =>
          racha.map(i => [x(i), y(signo * niveles[i]!)] as const);
        return tramos(n, puntos).map(
          racha =>
            html`
              <polygon
                class="graf-apilada${mas(clase)}"
                style="fill:${color}"
                opacity="${opacidad}"
                points="${trazado([...borde(encima, racha), ...borde(debajo, racha).reverse()])}"
              />
            `,
        );
      });
  });
}

const lineaNeta = (puntos: readonly Punto[], n: number, { x, y }: Plano): Html[] =>
  tramos(n, puntos).map(
    racha =>
      html`
        <polyline
          class="graf-neto"
          points="${trazado(racha.map(i => [x(i), y(valorEn(puntos, i)!)]))}"
          fill="none"
          stroke="currentColor"
          stroke-width="1.8"
          stroke-linecap="round"
          stroke-linejoin="round"
          vector-effect="non-scaling-stroke"
        />
      `,
  );

export function areasApiladas(
  series: readonly SerieArea[],
  {
    alto = 76,
    ancho = 100,
    clase = '',
    titulo = '',
    ejes = false,
    linea,
    accion = '',
    rango = '',
    desde = 0,
    marcado: abierto,
    nombres = [],
  }: OpcionesAreas = {},
): Html {
  const m = medidas(series, linea, ejes);
  if (!m) return NADA;
  const { n, marcas } = m;
  const donde = plano(m, ancho, alto);
  const { util, ancha, y, inicio } = donde;

  const posiciones = Array.from({ length: n }, (_, i) => i);
  const marca = posiciones.find(i => i === abierto);
  // One stop for the keyboard, whatever the months: the arrows go on from there.
  const elegible = marca ?? n - 1;

  return lienzo(
    {
      ancho,
      alto,
      clase: `graf-areas${clase && ` ${clase}`}`,
      titulo,
      seToca: !!accion,
      atributos:
        rango &&
        html` data-rango="${esc(rango)}" data-n="${n}" data-margen="${MARGEN_EJE}" data-ancho="${ancho}"${desde > 0 && html` data-desde="${desde}"`}`,
    },
    rejilla(
      marcas.filter(v => v !== 0),
      y,
      util,
    ),
    marca === undefined
      ? ''
      : html`
        <rect
          class="graf-marca"
          x="${coord(inicio(marca))}"
          y="0"
          width="${coord(Math.min(ancha, ancho - inicio(marca)))}"
          height="${alto}"
          pointer-events="none"
        />
      `,
    capas(m, donde),
    html`<line class="graf-cero" x1="0" x2="${coord(util)}" y1="${coord(y(0))}" y2="${coord(y(0))}" />`,
    lineaNeta(linea?.puntos ?? [], n, donde),
    (accion ? posiciones : []).map(
      i =>
        html`
          <rect
            class="graf-zona"
            x="${coord(inicio(i))}"
            y="0"
            width="${coord(ancha)}"
            height="${alto}"
            fill="transparent"
            data-accion="${esc(accion)}"
            data-i="${i}"
            ${i === elegible && html`id="zona-${esc(accion)}" tabindex="0" role="button" aria-label="${nombres[i] ?? ''}"`}
          />
        `,
    ),
  );
}

export function areasConEjes(
  series: readonly SerieArea[],
  { etiquetas, cadaX = 3, ...opciones }: OpcionesAreas & Pick<OpcionesConEjes, 'etiquetas' | 'cadaX'> = {},
): Html {
  const m = medidas(series, opciones.linea, true);
  if (!m) return NADA;
  return conEjes(
    bloqueEjeY(m, opciones.alto ?? 76),
    areasApiladas(series, { nombres: etiquetas, ...opciones, ejes: true }),
    etiquetas,
    cadaX,
  );
}

export interface OpcionesLeyendaAreas {
  clase?: string;
  /** Makes each entry a button that switches its series. */
  accion?: string;
  apagadas?: Iterable<string> | null;
  /** What the net line stands for. */
  linea?: Html | '' | false;
}

export function leyendaAreas(
  series: readonly SerieArea[],
  { clase = '', accion = '', apagadas, linea }: OpcionesLeyendaAreas = {},
): Html {
  const conNombre = conColor((series ?? []).filter(s => s.nombre));
  if (conNombre.length === 0) return NADA;
  const fuera = new Set(apagadas ?? []);
  return html`
    <div class="leyenda${accion && marcado(' leyenda-toca')}${mas(clase)}">
      ${conNombre.map(s => {
        const off = fuera.has(s.clave ?? '');
        const dentro = html`<i style="background:${s.color};opacity:${off ? 0.2 : s.opacidad}"></i>${s.nombre}`;
        if (!accion) return html`<span class="ley-chip${off && marcado(' off')}">${dentro}</span>`;
        return html`
          <button
            type="button"
            class="ley-chip${off && marcado(' off')}"
            data-accion="${esc(accion)}"
            data-k="${esc(s.clave)}"
            aria-pressed="${esc(!off)}"
          >
            ${dentro}
          </button>
        `;
      })}
      ${linea && html`<span class="ley-chip"><i class="linea"></i>${linea}</span>`}
    </div>
  `;
}
