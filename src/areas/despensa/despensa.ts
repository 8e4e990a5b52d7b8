// The pantry, under Compra → Despensa.

import {
  $,
  boton,
  botonIcono,
  campoAnadir,
  chip,
  contador,
  D,
  fila,
  icoSeguro,
  lista,
  pon,
  producto,
  toque,
  V,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import { agrupaCompra, cantidad } from '../../nucleo/compra/compra';
import {
  type Caducidad,
  caducidad,
  nutricionDe,
  pasoDe,
  procesadoDe,
  restanDe,
  textoCad,
  textoCorto,
  textoPaso,
  textoQueda,
} from '../../nucleo/compra/despensa';
import { hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num, sinTildes } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Producto } from '../../nucleo/tipos/comida';
import { chipTemporada } from '../comida/servicios';
import { loQueDeberiaEstarACero } from './estado';
import { despensaSupuesta } from './supuesta';

/** Products from which the pantry is worth searching. */
const CON_BUSCADOR = 8;
const VACIAR = 'Vaciar la despensa';

/** The fixed part of the screen: what is typed must outlive repaints. */
export const bloqueDespensa = html`
  <p class="hint">
    Lo que ya tienes en casa, por pasillos. La lista de la compra no vuelve a pedirlo mientras quede alguno.
  </p>
  <div class="busca" id="caja-busca-despensa" hidden>
    ${ico('lupa', { tam: 20 })}
    <input
      type="search"
      id="busca-despensa"
      autocomplete="off"
      placeholder="Buscar en la despensa"
      aria-label="Buscar en la despensa"
    >
  </div>
  ${campoAnadir({
    id: 'add-despensa',
    texto: 'Añadir a la despensa',
    accion: 'add-despensa',
    otros: botonIcono(
      'codigo',
      'Escanear un código de barras',
      html`id="btn-escanear" data-con-camara data-accion="escanear"`,
      22,
    ),
  })}
  <div id="despensa"></div>
  ${boton(VACIAR, toque('vaciar-despensa'), { clase: 'peligro ancho' })}
`;

interface Existencia {
  p: Producto;
  pasillo: string;
  cad: Caducidad | null;
  queda: number;
}

/** What is known of a product, each fact with the tap that changes it. */
function fichas({ p, cad, queda }: Existencia): Html {
  const { id, nombre, propio, sinRevisar } = p;
  const ficha = (accion: string, texto: string, icono: string, que: string, urge = false) =>
    chip(
      html`${icono && ico(icono, { tam: 16 })}${urge ? html`<em class="urge">${esc(texto)}</em>` : esc(texto)}`,
      toque(accion, { id }),
      undefined,
      `${texto}: ${que} ${nombre}`,
    );
  return html`
    <div class="chips">
      ${ficha('cuanto-queda', textoQueda(queda, p), '', 'cuánto queda de')}
      ${ficha('fechar', textoCad(cad), 'reloj', 'fecha de caducidad de', !!cad && cad.estado !== 'ok')}
      ${propio && ficha('editar-producto', 'tuyo', 'info', 'cambiar el producto')}
      ${sinRevisar && ficha('revisar-alergenos', 'alérgenos sin revisar', 'aviso', 'revisar los de', true)}
    </div>
  `;
}

function filaExistencia(existencia: Existencia): Html {
  const { p, queda } = existencia;
  const { id, nombre } = p;
  const paso = textoPaso(pasoDe(p), p);
  return fila(html`${esc(nombre)}${chipTemporada(id, undefined, { corto: true })}`, {
    mandos: contador(
      esc(textoCorto(queda, p)),
      { etiqueta: `Quitar ${paso} de ${nombre}`, tap: toque('despensa-menos', { id }) },
      { etiqueta: `Añadir ${paso} de ${nombre}`, tap: toque('despensa-mas', { id }) },
    ),
    bajo: fichas(existencia),
  });
}

function pasillos(busca: string): Html {
  const hoy = hoyISO();
  const existencias = Object.entries(despensaSupuesta()).flatMap(([id, entrada]): Existencia[] => {
    const p = producto(id);
    if (!sinTildes(p.nombre).includes(sinTildes(busca))) return [];
    return [{ p, pasillo: p.pasillo, cad: caducidad(entrada, p, hoy), queda: restanDe(entrada, p) }];
  });
  if (!existencias.length) return html`<p class="hint">Nada con «${esc(busca.toLowerCase())}».</p>`;
  existencias.sort((a, b) => a.p.nombre.localeCompare(b.p.nombre, 'es'));
  return html`
    <div class="tablero">
      ${agrupaCompra(existencias, D.pasillos.pasillos, D.iPasillo).map(
        ({ pasillo, lineas }) =>
          html`
            <section class="pasillo">
              <h3 class="grupo">
                ${icoSeguro(pasillo.icono, { tam: 18 })}
                ${esc(pasillo.nombre || pasillo.id)}
              </h3>
              <div class="card densa">${lista(lineas.map(filaExistencia))}</div>
            </section>
          `,
      )}
    </div>
  `;
}

/** Asks about what a meal needed more of than was recorded. A single time passes unmentioned. */
export function tarjetaDeberiaEstarACero(): Html {
  const dudas = loQueDeberiaEstarACero();
  if (dudas.length < 2) return NADA;
  return html`
    <h3 class="grupo">Esto debería estar a cero</h3>
    <div class="card">
      <p class="hint">
        Al cocinar hizo falta más de lo que había apuntado. O se acabó sin apuntarlo, o lo que está mal es la cuenta.
      </p>
      ${lista(
        dudas.slice(0, 6).map(({ id, p, queda }) => {
          // Of one piece the list writes no amount.
          const quedan = cantidad({ cant: queda, u: p.unidad });
          return fila(esc(p.nombre), {
            guia: icoSeguro(D.iPasillo.get(p.pasillo)?.icono, { tam: 20 }),
            detalle: html`La app cree que ${esc(quedan ? `quedan ${quedan}` : 'queda 1 unidad')}`,
            bajo: html`
              <div class="chips">
                ${chip(esc('Se acabó'), toque('falto-gastado', { id }))}
                ${chip(esc('Queda algo'), toque('falto-queda', { id }))}
              </div>
            `,
          });
        }),
      )}
    </div>
  `;
}

/** What kind of food there is at home, by what was scanned. */
export function tarjetaQueEntra(): Html {
  const nutricion = nutricionDe(despensaSupuesta(), producto);
  if (!nutricion) return NADA;
  const { con, sin, por100 } = nutricion;
  const procesado = procesadoDe(despensaSupuesta(), producto);
  const dato = (valor: number | null | undefined, dec: number, que: string) =>
    valor != null && html`<div class="dato"><b>${num(valor, dec)}</b><small>${esc(que)}</small></div>`;
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('balanza', { tam: 20 })}Qué hay en casa</h3>
        <span class="pill">${con} de ${con + sin}</span>
      </div>
      <div class="datos">
        ${dato(por100.kcal, 0, 'kcal /100 g')}
        ${dato(por100.prot, 1, 'g proteína /100 g')}
        ${dato(por100.azucar, 1, 'g azúcar /100 g')}
      </div>
      ${
        procesado &&
        html`
          <p class="hint">
            ${
              procesado.ultra > 0
                ? html`
                  ${num(procesado.pct)} % de lo que tienes apuntado es ultraprocesado (${procesado.ultra} de ${esc(
                    cuantos(procesado.conNova, 'producto', 'productos'),
                  )} con esa ficha).
                `
                : esc('Nada de lo que consta es ultraprocesado.')
            }
          </p>
        `
      }
      <p class="hint">
        Sale de lo que escaneas: de ${esc(cuantos(con, 'producto', 'productos'))} sé lo que lleva${
          sin > 0 && html` y de ${sin} no —lo fresco a granel no tiene código de barras—`
        }. <b>Es lo que compras, no lo que comes</b>: eso está en Cocina.
      </p>
    </section>
  `;
}

export function renderDespensa() {
  const n = Object.keys(despensaSupuesta()).length;
  const caja = $('#caja-busca-despensa');
  if (caja) caja.hidden = n < CON_BUSCADOR;
  if (n < CON_BUSCADOR && V.buscaDespensa) {
    // A search must never hide things with no field left to clear it.
    V.buscaDespensa = '';
    const campo = $<HTMLInputElement>('#busca-despensa');
    if (campo) campo.value = '';
  }
  pon(
    'despensa',
    html`
      ${
        n
          ? html`
            ${pasillos(V.buscaDespensa.trim())}
            <p class="hint centro">${esc(cuantos(n, 'cosa', 'cosas'))} en casa</p>
          `
          : vacio('despensa', 'La despensa está vacía', esc('Lo que marques como comprado entra aquí solo.'))
      }
      ${tarjetaDeberiaEstarACero()}
      ${tarjetaQueEntra()}
      <div class="acciones">
        ${
          V.ticket &&
          boton('Seguir con el ticket a medias', toque('ticket-seguir'), { clase: 'ancho', icono: 'papeles' })
        }
        ${boton('Traer un ticket del súper', toque('traer-ticket'), { clase: 'suave ancho', icono: 'papeles' })}
        ${boton('Añadir un producto que no está', toque('nuevo-producto'), { clase: 'suave ancho', icono: 'mas' })}
      </div>
    `,
  );
  const vaciar = $('[data-accion="vaciar-despensa"]');
  if (!vaciar) return;
  vaciar.hidden = !n;
  // Whatever changed, the first of the two taps no longer counts.
  delete vaciar.dataset.seguro;
  vaciar.classList.remove('armado');
  vaciar.textContent = VACIAR;
}
