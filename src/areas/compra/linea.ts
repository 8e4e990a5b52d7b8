import { destelloDe, type Parametros, producto, receta, S, toque, vecinos } from '../../cascara';
import { ico } from '../../iconos';
import { cantidad, claveDeLinea } from '../../nucleo/compra/compra';
import type { MasBarata } from '../../nucleo/compra/precios';
import { cuando, DIAS3, diaSemana } from '../../nucleo/fechas';
import { esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { LineaCompra } from '../../nucleo/tipos/compra';
import { chipTemporada } from '../comida/servicios';
import {
  cualEs,
  destelloLinea,
  enlaceTienda,
  eur,
  masBarataDe,
  nombreCorto,
  nombreTienda,
  precioPara,
  tiendaPara,
} from './servicios';

/** Minutes during which the others see who ticked a line. */
const RECIENTE = 180;

/** Where a line costs clearly less than in its own shop, among the shops switched on. */
export function dondeSaleMejor({ p, tienda }: LineaCompra): MasBarata | null {
  const barata = p ? masBarataDe(p) : null;
  return barata && barata.tienda !== tiendaPara(tienda) && barata.tienda === tiendaPara(barata.tienda)
    ? barata
    : null;
}

export const botonPrecio = (id: string): Html => {
  const precio = precioPara(id);
  return html`
    <button
      type="button"
      class="precio${precio?.mio && esc(' mio')}"
      ${toque('poner-precio', { id })}
      aria-label="Precio de ${esc(producto(id).nombre)}: ${precio ? eur(precio.precio) : esc('sin precio')}"
    >
      ${precio ? eur(precio.precio) : esc('—')}
    </button>
  `;
};

/** The way to a shop's search for something; nothing for a shop without a web. */
export function enlaceABuscar(que: Pick<LineaCompra, 'tienda' | 'nombre'>, buscar = 'Buscar'): Html {
  const enlace = enlaceTienda(que);
  return enlace
    ? html`
      <a
        class="btn-ico"
        href="${esc(enlace)}"
        target="_blank"
        rel="noopener noreferrer"
        aria-label="${esc(buscar)} en ${esc(nombreTienda(tiendaPara(que.tienda)))}"
      >
        ${ico('tienda', { tam: 19 })}
      </a>
    `
    : NADA;
}

const dias = (n: number) => `${n} ${n === 1 ? 'día' : 'días'}`;

function quienLoTacho({ por }: LineaCompra): string {
  const minutos = por ? Math.round((Date.now() - por.cuando) / 60000) : -1;
  if (!por || por.uid === S.cuenta?.uid || minutos < 0 || minutos >= RECIENTE) return '';
  const quien = vecinos.nombreDe?.(por.uid) ?? 'alguien de la casa';
  return `${quien} lo tachó ${minutos < 1 ? 'ahora mismo' : `hace ${minutos} min`} · `;
}

/** The day and the dish that a line is for, and how many more. */
function paraQue({ para = [] }: LineaCompra): string {
  const [uno] = para;
  if (!uno) return '';
  const plato = receta(uno.r)?.nombre.toLowerCase();
  const mas = para.length > 1 ? ` y ${para.length - 1} más` : '';
  return ` · ${DIAS3[diaSemana(uno.iso)]}${plato ? `, ${plato}` : ''}${mas}`;
}

/** Why it had to be bought ahead: only worth saying until it is bought. */
function conAntelacion({ antes, tarde }: LineaCompra): Html {
  if (!antes) return NADA;
  return tarde
    ? html` · <em class="urge">pide ${esc(dias(antes))} de antelación y no llega: cómpralo ya, o de hace días</em>`
    : html` · con ${esc(dias(antes))} de antelación`;
}

const redondo = (n: number): Html => num(n, n < 1 ? 1 : 0);

/** All that a line says of itself. What only matters until it is bought is not said of one that is. */
function detalle(linea: LineaCompra, suya: Parametros, hecho = linea.hecho): Html {
  const { nombre, tienda, cant, u, necesito, noLlega, hasta, porFresco } = linea;
  const barata = hecho ? null : dondeSaleMejor(linea);
  return html`
    ${esc(quienLoTacho(linea))}
    ${esc(nombreTienda(tiendaPara(tienda)))}
    ${
      barata &&
      html` · <button type="button" class="btn mini ghost" ${toque('cambiar-tienda', { ...suya, n: barata.tienda })} aria-label="Comprar ${esc(nombre)} en ${esc(nombreTienda(barata.tienda))}">−${eur(barata.ahorro)} en ${esc(nombreTienda(barata.tienda))}</button>`
    }
    ${!hecho && esc(paraQue(linea))}
    ${
      necesito !== undefined &&
      necesito < cant &&
      redondo(necesito) !== redondo(cant) &&
      html` · necesitas ${redondo(necesito)} ${esc(u)}`
    }
    ${
      noLlega &&
      hasta &&
      html` · <em class="urge">no aguanta hasta ${esc(cuando(hasta))}: cómpralo ese día</em>`
    }
    ${!hecho && conAntelacion(linea)}
    ${porFresco && html` · congelado, en vez de ${esc(nombreCorto(porFresco))}: lo fresco no llegaba`}
  `;
}

const icono = (dibujo: string, tap: Html, etiqueta: string, ausente = false): Html =>
  html`
    <button
      type="button"
      class="btn-ico${ausente && esc(' ausente')}"${ausente && esc(' disabled')}
      ${tap}
      aria-label="${esc(etiqueta)}"
    >
      ${ico(dibujo, { tam: 19 })}
    </button>
  `;

/** One line of the list. The whole row ticks it, save where another control stands. */
export function lineaCompra(linea: LineaCompra): Html {
  const { p, nombre, hecho, tanda = '' } = linea;
  const clave = claveDeLinea(linea);
  const cual = cualEs(linea);
  const suya = { id: clave, iso: tanda, ...(cual > 0 && { k: String(cual) }) };
  const cuanto = cantidad(linea);
  const clases = `articulo${hecho ? ' hecha' : ''}${destelloDe(destelloLinea(clave, tanda, cual))}`;
  const marca = html`
    <button
      type="button"
      class="marca"
      ${toque('marcar-compra', suya)}
      aria-pressed="${esc(hecho)}"
      aria-label="Marcar ${esc(nombre)}"
    >
      <i class="casilla"></i>
    </button>
  `;
  const titulo = html`
    <span class="articulo-n">
      <b>${esc(nombre)}</b>
      ${cuanto && html` <span class="pill">${esc(cuanto)}</span>`}
      ${p && html` ${chipTemporada(p, undefined, { corto: true })}`}
    </span>
  `;
  const yaTengo = `Ya tengo ${nombre}: a la despensa sin comprarlo`;
  const mandos = html`
    <span class="articulo-f">
      ${p && botonPrecio(p)}
      ${enlaceABuscar(linea)}
      ${p && icono('despensa', toque('ya-lo-tengo', suya), yaTengo, hecho)}
      ${icono('cerrar', toque('quitar-linea', suya), `Quitar ${nombre} de la lista`)}
    </span>
  `;
  return html`
    <div class="${esc(clases)}">
      ${marca}
      ${titulo}
      ${mandos}
      <div class="articulo-d">
        <small>${detalle(linea, suya)}</small>
        ${
          // Unseen, what it said before: a tick must not move the rows under the thumb.
          hecho && html`<small class="ausente" aria-hidden="true">${detalle(linea, suya, false)}</small>`
        }
      </div>
    </div>
  `;
}
