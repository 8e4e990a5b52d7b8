import { esc } from '../formato';
import { type Html, html, marcado, NADA } from '../html';
import { coord, hay, mas, type Valor } from './trazo';

export interface GrupoBarras {
  etiqueta?: Html | '';
  /** One bar each, or the segments of one column. */
  valores: readonly Valor[];
  clase?: string;
  valorTexto?: Html | '';
}

export interface OpcionesBarras {
  apiladas?: boolean;
  /** The top reaches at least this value. */
  tope?: number | null;
  /** Gives room below zero. */
  negativo?: boolean;
  clase?: string;
  /** Tooltip of a bar. */
  valorTxt?: (valor: number) => Html;
  titulo?: Html | '';
}

const MINIMO = 1e-9;
const CEDE = html` class="cede"`;
const pie = (
  { etiqueta, valorTexto }: Pick<GrupoBarras, 'etiqueta' | 'valorTexto'>,
  ceden = [false, false],
): Html =>
  html`
    <small${ceden[0] && CEDE}>${etiqueta}</small>
    ${valorTexto && html`<b${ceden[1] && CEDE}>${valorTexto}</b>`}
  `;
const globo = (valorTxt: ((valor: number) => Html) | undefined, v: number): Html | undefined =>
  valorTxt && html` title="${valorTxt(v)}"`;

const MUCHAS = 8;
/**
 * The words that stay on a narrow screen: where many bars stand close, no two of them side by side. From the last
 * back; those of a bar with a figure come first.
 */
function quedan(palabras: readonly (Html | '' | undefined)[], llenas: readonly boolean[]): Set<number> {
  const visibles = new Set<number>();
  let ultima = Number.POSITIVE_INFINITY;
  for (let i = palabras.length - 1; i >= 0; i--) {
    if (!palabras[i] || ultima - i < 2 || (!llenas[i] && llenas[i - 1] && palabras[i - 1])) continue;
    visibles.add(i);
    ultima = i;
  }
  return visibles;
}

export function barrasSVG(
  grupos: readonly GrupoBarras[],
  { apiladas = false, tope, negativo = false, clase = '', valorTxt, titulo = '' }: OpcionesBarras = {},
): Html {
  const lista = (grupos ?? []).map(g => ({ ...g, valores: (g.valores ?? []).map(v => (hay(v) ? v : null)) }));
  const total = (valores: readonly (number | null)[]) =>
    apiladas
      ? valores.reduce<number>((suma, v) => suma + (v ?? 0), 0)
      : Math.max(0, ...valores.map(v => v ?? 0));
  const suelo = negativo ? Math.min(0, ...lista.flatMap(g => g.valores.map(v => v ?? 0))) : 0;
  const techo = Math.max(tope ?? 0, MINIMO, ...lista.map(g => total(g.valores)));
  const rango = techo - suelo || 1;
  const alto = (v: number) => coord(Math.min(100, (Math.abs(v) / rango) * 100));

  const barras = (valores: readonly (number | null)[]): Html => {
    if (valores.every(v => v === null)) return html`<span class="graf-vacia">–</span>`;
    if (apiladas) {
      return html`
        <div class="graf-pila">
          ${valores.map((v, k) => html`<div class="graf-b graf-s${k}" style="height:${alto(v ?? 0)}%"></div>`)}
        </div>
      `;
    }
    return html`
      ${valores.map((v, k) =>
        v === null
          ? html`<div class="graf-b graf-s${k} falta"></div>`
          : html`
            <div
              class="graf-b graf-s${k}${v < 0 && marcado(' neg')}"
              style="height:${alto(v)}%"${globo(valorTxt, v)}
            ></div>
          `,
      )}
    `;
  };
  const llenas = lista.map(g => g.valores.some(hay));
  const visibles = [lista.map(g => g.etiqueta), lista.map(g => g.valorTexto)].map(textos =>
    quedan(textos, llenas),
  );
  return html`
    <div
      class="graf graf-barras${mas(clase)}"
      style="--graf-cero:${coord((-suelo / rango) * 100)}%"${
        titulo && html` role="img" aria-label="${titulo}"`
      }
    >
      ${lista.map(
        (g, i) =>
          html`
            <div class="graf-g${mas(g.clase)}${g.valores.every(v => v === null) && marcado(' vacia')}">
              <div class="graf-c">${barras(g.valores)}</div>
              ${pie(
                g,
                visibles.map(indices => lista.length >= MUCHAS && !indices.has(i)),
              )}
            </div>
          `,
      )}
    </div>
  `;
}

export interface TramoCascada {
  etiqueta?: Html | '';
  /** Its sign is ignored: the kind says which way it goes. */
  cents: Valor;
  tipo?: 'base' | 'resta' | 'suma' | 'total';
  valorTexto?: Html | '';
}

/** From a starting figure to a final one, step by step. */
export function cascadaSVG(
  tramos: readonly TramoCascada[],
  { clase = '', valorTxt }: { clase?: string; valorTxt?: (valor: number) => Html } = {},
): Html {
  let nivel = 0;
  const columnas = (tramos ?? []).flatMap(tramo => {
    if (!hay(tramo.cents)) return [];
    const { tipo = 'resta' } = tramo;
    const v = Math.abs(tramo.cents);
    const entero = tipo === 'base' || tipo === 'total';
    const desde = entero ? 0 : tipo === 'suma' ? nivel : nivel - v;
    const hasta = desde + v;
    nivel = entero || tipo === 'suma' ? hasta : desde;
    return [{ ...tramo, tipo, v, desde, hasta }];
  });
  if (columnas.length === 0) return NADA;
  const techo = Math.max(MINIMO, ...columnas.map(c => c.hasta));
  const parte = (v: number) => coord((v / techo) * 100);
  return html`
    <div class="graf graf-cascada${mas(clase)}">
      ${columnas.map(
        c =>
          html`
            <div class="graf-g casc-${esc(c.tipo)}">
              <div class="graf-c">
                <div
                  class="graf-b"
                  style="bottom:${parte(c.desde)}%;height:${parte(c.hasta - c.desde)}%"${globo(valorTxt, c.v)}
                ></div>
              </div>
              ${pie(c)}
            </div>
          `,
      )}
    </div>
  `;
}

export interface FilaBarra {
  etiqueta?: Html | '';
  valor: Valor;
  valorTexto?: Html | '';
  clase?: string;
  /** Series position whose colour the bar takes; its own place when absent. */
  serie?: number;
}

/** Bars lying down, each under its name. */
export function barrasHSVG(
  filas: readonly FilaBarra[],
  { tope, clase = '' }: { tope?: number | null; clase?: string } = {},
): Html {
  const vivas = (filas ?? []).flatMap(f => (hay(f.valor) ? [{ ...f, valor: Math.abs(f.valor) }] : []));
  if (vivas.length === 0) return NADA;
  const techo = Math.max(tope ?? 0, MINIMO, ...vivas.map(f => f.valor));
  return html`
    <div class="graf graf-barrasH${mas(clase)}">
      ${vivas.map(
        (f, k) =>
          html`
            <div class="graf-h${mas(f.clase)}">
              <div class="graf-h-t">
                <span>${f.etiqueta}</span>
                ${f.valorTexto && html`<b>${f.valorTexto}</b>`}
              </div>
              <div class="graf-h-p">
                <div class="graf-b graf-s${f.serie ?? k}" style="width:${coord((f.valor / techo) * 100)}%"></div>
              </div>
            </div>
          `,
      )}
    </div>
  `;
}
