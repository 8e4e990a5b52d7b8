import {
  botonIcono,
  CASILLA,
  chip,
  destelloDe,
  fila,
  nombreMiembro,
  type Parametros,
  producto,
  receta,
  S,
  toque,
  V,
} from '../../cascara';
import { ico } from '../../iconos';
import { claveDeLinea } from '../../nucleo/compra/compra';
import type { MasBarata } from '../../nucleo/compra/precios';
import { DIAS, DIAS3, diaSemana, difDias, elCuando, fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, minuscula, num } from '../../nucleo/formato';
import { type Html, html, NADA, une } from '../../nucleo/html';
import type { LineaCompra } from '../../nucleo/tipos/compra';
import { chipTemporada } from '../comida/servicios';
import {
  cualEs,
  cuantoDeLinea,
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

/** The price of a package: a tap corrects it. */
export const botonPrecio = (id: string): Html => {
  const precio = precioPara(id);
  const cuanto = precio ? eur(precio.precio) : esc('—');
  return html`
    <button
      type="button"
      class="precio${precio?.mio && esc(' mio')}"
      ${toque('poner-precio', { id })}
      aria-label="${precio ? cuanto : esc('Sin precio')}: precio de ${esc(producto(id).nombre)}"
    >
      ${cuanto}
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

const dias = (n: number) => cuantos(n, 'día', 'días');

function quienLoTacho({ por }: LineaCompra): string {
  const minutos = por ? Math.round((Date.now() - por.cuando) / 60000) : -1;
  if (!por || por.uid === S.cuenta?.uid || minutos < 0 || minutos >= RECIENTE) return '';
  return `${nombreMiembro(por.uid)} lo tachó ${minutos < 1 ? 'ahora mismo' : `hace ${minutos} min`}`;
}

/** The days and the dishes that a line is for. */
const paraQue = ({ para = [] }: LineaCompra): string[] =>
  para.map(({ iso, r }) => {
    const plato = minuscula(receta(r)?.nombre ?? '');
    return `${DIAS3[diaSemana(iso)]}${plato ? `, ${plato}` : ''}`;
  });

/** What one must know before it goes into the basket. */
const aviso = ({ hecho, p, manual, para = [], tanda, noLlega, hasta, antes, tarde }: LineaCompra): Html => {
  if (hecho) return NADA;
  const ultimo = para.at(-1)?.iso;
  if (ultimo && !manual && para.every(({ iso }) => iso < hoyISO())) {
    const dia = difDias(ultimo, hoyISO()) < 7 ? DIAS[diaSemana(ultimo)] : fechaClara(ultimo);
    return html`<em class="urge">ya pasó: era para el ${esc(dia)}</em>`;
  }
  if (noLlega && hasta) {
    const cuandoSera = elCuando(hasta).replace(/^en /, 'dentro de ');
    // Whoever left all of it for then would miss it at the meals before.
    const aguanta = sumaDias(tanda || hoyISO(), producto(p ?? '').dura ?? 0);
    const compralo = para.some(({ iso }) => iso <= aguanta)
      ? 'lo de ese día, cómpralo entonces'
      : 'cómpralo ese día';
    return html`<em class="urge">no aguanta hasta ${esc(cuandoSera)}: ${esc(compralo)}</em>`;
  }
  if (!antes) return NADA;
  return tarde
    ? html`
      <em class="urge">pide ${esc(dias(antes))} de antelación y no llega: cómpralo ya, o de hace días</em>
    `
    : html`con ${esc(dias(antes))} de antelación`;
};

const redondo = (n: number): Html => num(n, n < 1 ? 1 : 0);

/** What the unfolded line adds to its one line of detail. */
function razones({ cant, u, necesito, porFresco }: LineaCompra): Html {
  return une(
    [
      necesito !== undefined &&
        necesito < cant &&
        redondo(necesito) !== redondo(cant) &&
        html`necesitas ${redondo(necesito)} ${esc(u)}`,
      porFresco && html`congelado, en vez de ${esc(nombreCorto(porFresco))}: lo fresco no llegaba`,
    ],
    esc(' · '),
  );
}

/** The lesser controls of a line, and all that it says of itself. */
function desplegada(linea: LineaCompra, parametros: Parametros, detalle: Html): Html {
  const { p, nombre, hecho, tienda } = linea;
  const barata = hecho ? null : dondeSaleMejor(linea);
  const enlace = enlaceTienda(linea);
  return html`
    <p class="hint">${une([detalle, razones(linea)], esc(' · '))}</p>
    <div class="chips">
      ${
        barata &&
        chip(
          html`−${eur(barata.ahorro)} en ${esc(nombreTienda(barata.tienda))}`,
          toque('cambiar-tienda', { ...parametros, n: barata.tienda }),
        )
      }
      ${
        enlace &&
        html`
          <a class="chip" href="${esc(enlace)}" target="_blank" rel="noopener noreferrer">
            ${ico('tienda', { tam: 16 })}Buscar en ${esc(nombreTienda(tiendaPara(tienda)))}
          </a>
        `
      }
      ${
        p &&
        !hecho &&
        chip(
          html`${ico('despensa', { tam: 16 })}Ya lo tengo`,
          toque('ya-lo-tengo', parametros),
          undefined,
          `Ya lo tengo: ${nombre}, a la despensa sin comprarlo`,
        )
      }
      ${chip(
        html`${ico('cerrar', { tam: 16 })}Quitar`,
        toque('quitar-linea', parametros),
        undefined,
        `Quitar ${nombre} de la lista`,
      )}
    </div>
  `;
}

/** One line of the list: the row ticks it, and the rest unfolds below. */
export function lineaCompra(linea: LineaCompra): Html {
  const { p, nombre, hecho, tienda, tanda = '' } = linea;
  const clave = claveDeLinea(linea);
  const cual = cualEs(linea);
  const parametros = { id: clave, iso: tanda, ...(cual > 0 && { k: String(cual) }) };
  const cuanto = cuantoDeLinea(linea);
  const destello = destelloLinea(clave, tanda, cual);
  const abierta = V.lineaAbierta === destello;
  const [primero = '', ...mas] = hecho ? [] : paraQue(linea);
  const con = (para: string) =>
    une(
      [esc(quienLoTacho(linea)), aviso(linea), esc(nombreTienda(tiendaPara(tienda))), esc(para)],
      esc(' · '),
    );
  const detalle = con(mas.length ? `${primero} y ${mas.length} más` : primero);
  return fila(
    html`
      ${esc(nombre)}
      ${cuanto && html`<span class="pill">${esc(cuanto)}</span>`}
      ${p && chipTemporada(p, undefined, { corto: true })}
    `,
    {
      tap: html`${toque('marcar-compra', parametros)} aria-pressed="${esc(hecho)}"`,
      guia: CASILLA,
      // Unfolded, it says all of it below.
      detalle: !abierta && detalle,
      mandos: html`
        ${p && botonPrecio(p)}
        ${botonIcono(
          'puntos',
          `Más de ${nombre}`,
          html`${toque('linea-mas', parametros)} aria-expanded="${esc(abierta)}"`,
        )}
      `,
      bajo: abierta && desplegada(linea, parametros, con([...new Set([primero, ...mas])].join('; '))),
      // A tick must not move the rows under the thumb.
      clase: `${hecho ? 'hecha' : ''}${destelloDe(destello)}`,
    },
  );
}
