// The pieces that every money screen is put together from.

import {
  bloqueProtegido,
  boton,
  botonAnadir,
  botonIcono,
  icoSeguro,
  plegable,
  segmentos,
  toque,
  V,
} from '../../../cascara';
import {
  ET_MODO,
  evolucion,
  MODOS,
  type Modo,
  nombreMesCorto,
  nombreMesLargo,
} from '../../../nucleo/dinero/finanzas';
import { esc } from '../../../nucleo/formato';
import { donutSVG } from '../../../nucleo/graficos/partes';
import { type Html, html, NADA } from '../../../nucleo/html';
import { catsGasto, movimientos } from './libro';
import { esteMes, finalDeTira, mesActual } from './meses';

/** The tabs whose figures come from quotes. */
export const TABS_CON_PRECIO: ReadonlySet<string> = new Set(['aldia', 'patrim']);

/** Runs the builder of one block: if it fails, the others still paint. */
export const trozo = (nombre: string, construye: () => Html): Html =>
  bloqueProtegido(`finanzas:${nombre}`, construye);

const SIN_NADA = html`<p class="hint">Aquí no hay nada por ahora.</p>`;
/** The body of a closed fold: an empty one would take its seam along. */
const CERRADO = ' ' as Html;

/** A folding section of the money screen. Its body is not computed while it is closed. */
export function plegFin(
  clave: string,
  etiqueta: string,
  resumen: string,
  cuerpo: () => Html,
  abierto = false,
): Html {
  const abre = Object.hasOwn(V.abierto, clave) ? V.abierto[clave] === true : abierto;
  return plegable({
    clave,
    etiqueta,
    resumen,
    seccion: 'mod-finanzas',
    abierto,
    html: abre ? trozo(clave, cuerpo) || SIN_NADA : CERRADO,
  });
}

/** The months around the one in view: steps to both sides, and a strip to choose from. */
export function tiraMeses(): Html {
  const elegido = mesActual();
  const filas = evolucion(movimientos(), finalDeTira(), 12, catsGasto());
  return html`
    <div class="periodo">
      ${botonIcono('atras', 'Meses anteriores', toque('fin-mes-atras'), 18)}
      <b>${esc(nombreMesLargo(elegido))}</b>
      ${botonIcono(
        'adelante',
        'Meses siguientes',
        html`${toque('fin-mes-adelante')}${elegido >= esteMes() && html` disabled`}`,
        18,
      )}
    </div>
    <div class="strip" id="fin-meses">
      ${filas.map(({ mes, n }, i) => {
        const anyo =
          mes.slice(0, 4) !== filas[i - 1]?.mes.slice(0, 4) && html` <i>${esc(mes.slice(2, 4))}</i>`;
        return html`
          <button
            type="button"
            class="chip${mes === elegido && esc(' on')}${!n && esc(' apagado')}"${
              mes === elegido && html` aria-current="true"`
            }
            data-mes="${esc(mes)}"
          >
            <span>${esc(nombreMesCorto(mes))}${anyo}</span>
          </button>
        `;
      })}
    </div>
  `;
}

/** The shortcuts to where something is put right: action, `data-t` and what the button says. */
const PUERTA: Readonly<Record<string, readonly [accion: string, t: string, texto: string]>> = {
  'importar-extracto': ['importar-extracto', '', 'Traer el extracto'],
  'foto-patrimonio': ['foto-patrimonio', '', 'Hacer la foto'],
  'fin-ir:mes': ['fin-ir', 'flujo', 'Ver el mes'],
  'fin-ir:resumen': ['fin-ir', 'resumen', 'Ver la cola'],
  'fin-ir:cartera': ['fin-ir', 'cartera', 'Ver la cartera'],
};

export function botonPuerta(clave: string, etiqueta?: string): Html {
  const puerta = Object.hasOwn(PUERTA, clave) && PUERTA[clave];
  if (!puerta) return NADA;
  const [accion, t, texto] = puerta;
  return boton(etiqueta ?? texto, html`${toque(accion)}${t && html` data-t="${esc(t)}"`}`, {
    clase: 'mini suave',
  });
}

/** What one comes to the money for most often. */
export const apuntarGasto = (): Html => botonAnadir('Apuntar un gasto', toque('gasto-rapido-abrir'));

/** How to look at a series of months; each caller has an action of its own. */
export const chipsModo = (accion: string, modo: Modo, id: string): Html =>
  html`
    <div id="${esc(id)}">
      ${segmentos(
        'Cómo mirar la serie',
        MODOS.map(uno => [ET_MODO[uno], uno === modo, toque(accion, { k: uno })] as const),
      )}
    </div>
  `;

/** Where the money goes, as a ring; nothing with fewer than two slices. */
export function tartaCategorias(
  filas: readonly { nombre: string; cents: number }[],
  titulo = 'En qué se va',
): Html {
  const tarta = donutSVG(
    filas.map(({ nombre, cents }) => ({ nombre: esc(nombre), cents })),
    { etiqueta: esc(titulo) },
  );
  return (
    tarta &&
    html`<section class="card"><h3>${icoSeguro('ahorro', { tam: 20 })}${esc(titulo)}</h3>${tarta}</section>`
  );
}
