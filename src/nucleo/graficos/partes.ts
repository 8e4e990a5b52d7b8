import { type Html, html, marcado, NADA, une } from '../html';
import { coord, hay, mas, tokenSerie, type Valor } from './trazo';

export function leyenda(
  nombres: readonly (Html | '' | null | undefined)[],
  { clase = '' }: { clase?: string } = {},
): Html {
  const vivos = (nombres ?? []).filter(Boolean);
  if (vivos.length === 0) return NADA;
  return html`
    <div class="leyenda${mas(clase)}">
      ${vivos.map((nombre, k) => html`<span class="ley-chip"><i class="graf-s${k}"></i>${nombre}</span>`)}
    </div>
  `;
}

export interface TrozoDonut {
  nombre: Html;
  cents: Valor;
}

export interface OpcionesDonut {
  /** How many slices are drawn one by one; the rest become one. */
  top?: number;
  restoTxt?: Html;
  etiqueta?: Html | '';
  clase?: string;
}

const RADIO = 60;
const VUELTA = 2 * Math.PI * RADIO;

export function donutSVG(
  trozos: readonly TrozoDonut[],
  { top = 6, restoTxt = marcado('Lo demás'), etiqueta = '', clase = '' }: OpcionesDonut = {},
): Html {
  const vivos = (trozos ?? []).flatMap(({ nombre, cents }) =>
    hay(cents) && cents > 0 ? [{ nombre, cents }] : [],
  );
  if (vivos.length < 2) return NADA;
  const resto = vivos.slice(top).reduce((suma, t) => suma + t.cents, 0);
  const partes = [...vivos.slice(0, top), ...(resto > 0 ? [{ nombre: restoTxt, cents: resto }] : [])];
  const total = partes.reduce((suma, p) => suma + p.cents, 0);

  let antes = 0;
  const arcos = partes.map(({ nombre, cents }, k) => {
    const largo = (cents / total) * VUELTA;
    const color = marcado(`var(${tokenSerie(k)})`);
    const porcentaje = Math.round((cents / total) * 100);
    const arco = html`
      <circle
        cx="80"
        cy="80"
        r="${RADIO}"
        fill="none"
        stroke-width="26"
        style="stroke:${color}"
        stroke-dasharray="${coord(largo)} ${coord(VUELTA - largo)}"
        stroke-dashoffset="${coord(-antes)}"
        transform="rotate(-90 80 80)"
      />
    `;
    antes += largo;
    return { nombre, porcentaje, color, arco };
  });
  const dicho = une(
    arcos.map(a => html`${a.nombre} ${a.porcentaje} %`),
    marcado(', '),
  );
  return html`
    <div class="tarta-fila${mas(clase)}">
      <svg
        class="tarta"
        viewBox="0 0 160 160"
        role="img"
        aria-label="${etiqueta && html`${etiqueta}: `}${dicho}"
      >
        ${arcos.map(a => a.arco)}
      </svg>
      <div class="tarta-ley">
        ${arcos.map(
          a =>
            html`
              <div class="ley">
                <i class="punto" style="background:${a.color}"></i>
                <span class="ley-n">${a.nombre}</span>
                <b>${a.porcentaje} %</b>
              </div>
            `,
        )}
      </div>
    </div>
  `;
}
