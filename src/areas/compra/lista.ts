import {
  $,
  boton,
  campoAnadir,
  chip,
  D,
  FIBRA_COSTURA,
  fila,
  icoSeguro,
  lista,
  opcionesDeGrupo,
  pon,
  ponPartes,
  productos,
  S,
  toque,
  V,
  vacio,
} from '../../cascara';
import { ico } from '../../iconos';
import * as compra from '../../nucleo/compra/compra';
import { conAcierto } from '../../nucleo/compra/precios';
import { cuando, fechaClara, hoyISO, sumaDias } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { LineaCompra } from '../../nucleo/tipos/compra';
import { chipPreguntar } from '../asistente/servicios';
import { dondeSaleMejor, lineaCompra } from './linea';
import {
  aciertoPrecios,
  agrupaCompra,
  comprasHasta,
  costeLista,
  cuantoDeLinea,
  eur,
  gastoDelMes,
  nombreTienda,
  tiendaPara,
} from './servicios';

/** The fixed part of the screen: what is typed must outlive repaints. */
export const bloqueLista = html`
  ${campoAnadir({ id: 'add-compra', texto: 'Añadir un producto', accion: 'add-compra' })}
  <div class="seg" id="seg-tienda" role="group" aria-label="Tienda que se ve" hidden></div>
  <div id="lista"></div>
  <div class="acciones" id="lista-texto">
    <button type="button" class="btn suave" data-accion="copiar-lista">
      ${ico('copiar', { tam: 18 })}Copiar
    </button>
    <button type="button" class="btn suave" data-accion="compartir-lista">
      ${ico('compartir', { tam: 18 })}Compartir
    </button>
  </div>
  <div class="acciones" id="lista-vaciar">
    ${boton('Quitar lo comprado', toque('vaciar-comprados'), { clase: 'ghost' })}
    ${boton('Vaciar la lista', toque('vaciar-lista'), { clase: 'ghost' })}
  </div>
`;

const tiendaDeLinea = ({ tienda }: LineaCompra) => tiendaPara(tienda);
const visible = (linea: LineaCompra) => V.tienda === 'todas' || tiendaDeLinea(linea) === V.tienda;
const deAntes = (linea: LineaCompra) => compra.deAntes(linea, hoyISO());
const pendientes = (lineas: readonly LineaCompra[]) => lineas.filter(l => !l.hecho);

function pintarTiendas() {
  const tiendas = [...new Set(S.compra.map(tiendaDeLinea))];
  if (!tiendas.includes(V.tienda)) V.tienda = 'todas';
  const varias = tiendas.length > 1;
  const opciones = [['todas', 'Todo'] as const, ...tiendas.map(id => [id, nombreTienda(id)] as const)];
  const seg = pon('seg-tienda', varias ? opcionesDeGrupo('data-tienda', opciones, V.tienda) : NADA);
  if (seg) seg.hidden = !varias;
}

/** What changes with a tick is written apart from its frame, so that a tick rewrites one aisle. */
const partes = new Map<string, Html>();
function parte(id: string, contenido: Html): Html {
  partes.set(id, contenido);
  return esc(id);
}

const pasillos = ({ tanda, lineas }: compra.GrupoTanda): Html =>
  html`
    <div class="tablero">
      ${agrupaCompra(lineas).map(
        ({ pasillo, lineas: delPasillo }) =>
          html`
            <section>
              <h3 class="grupo">${icoSeguro(pasillo.icono, { tam: 18 })}${esc(pasillo.nombre)}</h3>
              <div class="card densa">
                <div
                  class="lista"
                  id="${parte(`pasillo-${pasillo.id}-${tanda}`, html`${delPasillo.map(lineaCompra)}`)}"
                ></div>
              </div>
            </section>
          `,
      )}
    </div>
  `;

/** The fold of what was ticked on earlier days. */
const YA = 'ya';

interface Tanda extends compra.GrupoTanda {
  titulo: string;
  /** How it shows until the user touches it. */
  abierta: boolean;
}

/** The batches, with what they hold of the chosen shop. */
function tandas(todas: readonly compra.GrupoTanda[]): Tanda[] {
  const hoy = hoyISO();
  const grandes = comprasHasta(sumaDias(hoy, 13));
  return todas.map(({ tanda, lineas }, i) => {
    const grande = grandes.includes(tanda);
    const titulo =
      i === 0 && !grande && tanda <= hoy
        ? 'Lo de ahora'
        : `${grande ? 'La compra' : 'Lo fresco'}, ${cuando(tanda, hoy)}`;
    return { tanda, lineas: lineas.filter(visible), titulo, abierta: i === 0 || tanda <= hoy };
  });
}

function pliegue(grupo: Tanda): Html {
  const { tanda, lineas, titulo, abierta } = grupo;
  const abre = V.tandaAbierta[tanda] ?? abierta;
  const quedan = pendientes(lineas);
  const { euros } = costeLista(true, quedan);
  const malos = quedan.filter(l => l.noLlega).length;
  const id = `tanda-${tanda}`;
  const resumen = html`
    ${esc(cuantos(tanda === YA ? lineas.length : quedan.length, 'cosa', 'cosas'))}
    ${euros > 0 && html` · ${eur(euros)}`}
    ${malos > 0 && html` · ${malos} que no ${esc(malos === 1 ? 'aguanta' : 'aguantan')} ni así`}
  `;
  return html`
    <button
      type="button"
      class="hoy-costura"
      ${toque('tanda-plegar', { iso: tanda })}
      aria-expanded="${esc(abre)}"
      aria-controls="${esc(id)}"
    >
      <span class="et">${esc(titulo)}</span>
      ${FIBRA_COSTURA}
      <span class="ch${abre && esc(' abierta')}">${ico('adelante', { tam: 16 })}</span>
      <span class="que" id="${parte(`${id}-resumen`, resumen)}"></span>
    </button>
    <div id="${esc(id)}"${!abre && esc(' hidden')}>${abre && pasillos(grupo)}</div>
  `;
}

export function pieDeLista(quedan: number, lineas: readonly LineaCompra[] = S.compra): Html {
  const { euros, sinPrecio } = costeLista(true, lineas);
  const sesgo = aciertoPrecios();
  const estimado = conAcierto(euros, sesgo);
  const gastado = gastoDelMes();
  return html`
    <section class="card">
      <p class="cifra media">${eur(estimado.euros)} <small>lo que queda por comprar</small></p>
      <p class="hint">
        ${quedan} de ${lineas.length} pendientes${
          sinPrecio.length > 0 &&
          html` · ${sinPrecio.length} sin precio, ${esc(sinPrecio.length === 1 ? 'no cuenta' : 'no cuentan')}`
        }
        ${gastado > 0 && html` · llevas ${eur(gastado)} este mes`}
      </p>
      ${
        sesgo &&
        estimado.corregido &&
        html`
          <p class="hint">
            Corregido: tus últimas ${sesgo.n} compras salieron un ${num(Math.abs(sesgo.desvio), 1)} % más ${esc(sesgo.desvio < 0 ? 'baratas' : 'caras')} que lo estimado. Sin corregir serían ${eur(euros)}.
          </p>
        `
      }
      <div class="acciones">
        ${boton('Revisar precios', toque('revisar-precios'), { clase: 'mini suave' })}
        ${
          lineas.some(l => !l.hecho && dondeSaleMejor(l)) &&
          boton('Mover lo que sale más barato', toque('mover-baratas'), { clase: 'mini suave' })
        }
      </div>
    </section>
  `;
}

/** Regular purchases that are due and that no recipe asks for. */
export function tarjetaLoDeSiempre(): Html {
  const toca = compra.loDeSiempre(
    productos().filter(p => p.compra_suelta || p.basico),
    {
      comprado: S.compradoEl,
      hoy: hoyISO(),
      // Bread of every day is due tomorrow, and not again today.
      enLista: id => S.compra.some(l => l.p === id) || !!S.compradoEl[id]?.includes(hoyISO()),
      noRepongo: id => S.noRepongo.includes(id),
    },
  );
  if (!toca.length) return NADA;
  const deSiempre = ({ id, p, ritmo, dias }: compra.DeSiempre) =>
    fila(esc(p.nombre), {
      guia: icoSeguro(D.iPasillo.get(p.pasillo)?.icono, { tam: 20 }),
      detalle: html`Lo compras cada ${esc(cuantos(ritmo, 'día', 'días'))} y hace ${dias}`,
      mandos: html`
        ${chip(esc('A la lista'), toque('reponer', { id }))}
        ${chip(esc('Ya no'), toque('no-repongo', { id }), undefined, `Ya no: no comprar más ${p.nombre}`)}
      `,
    });
  return html`
    <h3 class="grupo">Lo de siempre</h3>
    <div class="card">
      <p class="hint">
        Esto no lo pide ninguna receta, así que va por cómo lo compras tú. Lo que lleva más de lo suyo sin caer en la lista:
      </p>
      ${lista(toca.slice(0, 5).map(deSiempre))}
    </div>
  `;
}

const VACIA = vacio(
  'compra',
  'La lista está vacía',
  esc('Genera el menú de la semana en Cocina y pásalo aquí de un toque.'),
);

function cuerpo(): Html {
  if (!S.compra.length) return VACIA;
  const deAhora = S.compra.filter(l => !deAntes(l));
  const visibles = deAhora.filter(visible);
  const viejas = S.compra.filter(l => deAntes(l) && visible(l));
  const ya: Tanda[] = viejas.length
    ? [{ tanda: YA, lineas: viejas, titulo: 'Ya comprado', abierta: false }]
    : [];
  const grupos = [...tandas(compra.agrupaPorTandas(deAhora)), ...ya];
  const bloques = grupos.map(grupos.length > 1 || ya.length ? pliegue : pasillos);
  // What an earlier shop left stays at hand, and the list begins anew.
  if (!deAhora.length) return html`${VACIA}${bloques}`;
  const pie = pieDeLista(pendientes(visibles).length, visibles);
  return html`${bloques}<div id="${parte('lista-pie', pie)}"></div>`;
}

const oculta = (selector: string, esconde: boolean) => {
  const el = $(selector);
  if (el) el.hidden = esconde;
};

/** The list, as it stands under Casa → Compra → Lista. */
export function renderCompra() {
  pintarTiendas();
  partes.clear();
  const marco = html`
    ${cuerpo()}
    ${tarjetaLoDeSiempre()}
    ${chipPreguntar('¿Qué me falta comprar y para cuándo?')}
  `;
  ponPartes('lista', marco, partes);
  oculta('#lista-texto', !S.compra.length);
  oculta('#lista-vaciar', !S.compra.length);
  oculta('[data-accion="vaciar-comprados"]', !S.compra.some(l => l.hecho));
}

/** What is left to buy in the chosen shop, as plain text, one block a batch. */
export function listaEnTexto(): string {
  const hoy = hoyISO();
  const grupos = compra.agrupaPorTandas(S.compra.filter(l => visible(l) && !l.hecho));
  const texto = (lineas: readonly LineaCompra[], titulo?: string) =>
    compra.listaEnTexto(agrupaCompra(lineas), hoy, { titulo, cuanto: cuantoDeLinea });
  if (grupos.length < 2) return texto(grupos[0]?.lineas ?? []);
  const grandes = comprasHasta(sumaDias(hoy, 13));
  return grupos
    .map(({ tanda, lineas }, i) => {
      const grande = grandes.includes(tanda);
      const nombre = `${grande ? 'La compra' : 'Compra de fresco'} (${fechaClara(tanda, hoy)})`;
      return texto(lineas, i || tanda > hoy || grande ? nombre : 'Compra de ahora');
    })
    .join('\n\n');
}
