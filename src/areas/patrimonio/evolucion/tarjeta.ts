// The long chart of what one owns, month by month: a band for each class, and the net line over them.

import { boton, chip, comoSeLee, toque, V } from '../../../cascara';
import {
  evolucionPatrimonio,
  heredarDesglose,
  nombreMesCorto,
  nombreMesLargo,
  type Punto,
  VENTANAS_FIN,
} from '../../../nucleo/dinero/finanzas';
import { ctsCorto, cuantos, esc } from '../../../nucleo/formato';
import { areasConEjes, despejadas, leyendaAreas, lineaConEjes } from '../../../nucleo/graficos/graficos';
import { type Html, html, NADA } from '../../../nucleo/html';
import { mesEnFrase } from '../../../nucleo/meses';
import {
  alterna,
  type Controles,
  loGanado,
  netoDe,
  puntosEnEuros,
  seriesParaGraf,
  sinApagadas,
} from '../../finanzas/servicios';
import { claseDe, mas } from '../comun';
import { detallePunto } from './detalle';
import { enVentana, losPuntos, type PuntoGrafico } from './puntos';

const SIN_DESGLOSE = 'estimado';
const OTRA_VISTA = { finPatrimTramo: null, finPatrimFoto: '' };
const ventana = (): number =>
  VENTANAS_FIN.some(([meses]) => meses === V.finPatrimVentana) ? V.finPatrimVentana! : 24;
/** The months that the axis names, `objetivo` of them at most. The last is always one: those that would touch it go. */
function etiquetas(puntos: readonly PuntoGrafico[], objetivo: number) {
  const cadaX = Math.max(1, Math.ceil(puntos.length / objetivo));
  return {
    cadaX,
    etiquetas: despejadas(
      puntos.map(({ iso }) => esc(nombreMesCorto(iso))),
      cadaX,
    ),
  };
}

export const CONTROLES: Controles = {
  'patrim-ventana': ({ k }) => ({ finPatrimVentana: Number(k), ...OTRA_VISTA }),
  'patrim-todo': () => OTRA_VISTA,
  'patrim-estimadas': () => ({ finPatrimSinEstimar: !V.finPatrimSinEstimar, ...OTRA_VISTA }),
  'patrim-foto': ({ b }) => {
    const dia = V.finPatrimFotos?.[Number(b.dataset.i)] ?? '';
    return { finPatrimFoto: dia === V.finPatrimFoto ? '' : dia };
  },
  'fin-clase': ({ k }) => ({ finSinClase: alterna(V.finSinClase, k) }),
};
export function estrechar(desde: number, hasta: number) {
  V.finPatrimTramo = [desde, hasta];
  V.finPatrimFoto = '';
}

const lineaDeTotales = (puntos: readonly PuntoGrafico[]): Html =>
  lineaConEjes([{ puntos: puntosEnEuros(puntos.map(({ iso, total }) => [iso, total])) }], {
    alto: 60,
    relleno: true,
    ceroVisible: true,
    clase: 'graf-euros',
    titulo: esc('Lo que tenías, mes a mes'),
    ...etiquetas(puntos, 4),
  });

export const dibujaBarrasPatrimonio = (puntos: readonly PuntoGrafico[]): Html =>
  html`
    <section class="card">
      <div class="card-cab">
        <h3>Cómo ha ido</h3>
        <span class="pill">
          ${esc(
            puntos.some(({ estimado }) => estimado)
              ? cuantos(puntos.length, 'mes', 'meses')
              : cuantos(puntos.length, 'foto', 'fotos'),
          )}
        </span>
      </div>
      ${lineaDeTotales(puntos)}
    </section>
  `;

/** One band for each class, the largest of today first; what has no split, at the bottom. */
function bandas(puntos: readonly PuntoGrafico[]) {
  const ultimo = puntos.at(-1)?.clases;
  const ids = [...new Set(puntos.flatMap(({ clases }) => Object.keys(clases ?? {})))].sort(
    (a, b) => (ultimo?.[b] ?? 0) - (ultimo?.[a] ?? 0),
  );
  const banda = (clave: string, nombre: string, valor: (punto: PuntoGrafico) => number | null) => ({
    clave,
    nombre,
    familia: 'frio' as const,
    puntos: puntos.map((punto): Punto => [punto.iso, valor(punto)]),
  });
  const porClase = seriesParaGraf(
    ids.map(id => banda(id, claseDe(id).nombre, ({ clases }) => (clases ? (clases[id] ?? 0) : null))),
    true,
  );
  if (puntos.every(({ clases, total }) => clases || total === null)) return porClase;
  const [sin] = seriesParaGraf([
    banda(SIN_DESGLOSE, 'Sin desglose', ({ clases, total }) => (clases ? null : total)),
  ]);
  return [{ ...sin!, token: '--muted' }, ...porClase];
}

/** What was one's own, where something was owed. */
function lineaNeta(puntos: readonly PuntoGrafico[]): { puntos: Punto[] } | null {
  const netos = puntos.map(netoDe);
  if (puntos.every(({ total }, i) => total === netos[i])) return null;
  return { puntos: puntosEnEuros(puntos.map(({ iso }, i) => [iso, netos[i]!])) };
}

/** What of the window is estimated, told of the months before the first snapshot and of those between two. */
interface Estimado {
  /** The month of the first snapshot in view. */
  antesDe: string | false;
  /** There are older ones, which the window leaves out: what it begins with stands between two. */
  hayMasAntes: boolean;
  entre: boolean;
}
function loEstimado(puntos: readonly PuntoGrafico[], todos: readonly PuntoGrafico[]): Estimado {
  const primero = puntos.findIndex(({ estimado }) => !estimado);
  const hayMasAntes = todos.findIndex(({ estimado }) => !estimado) < todos.length - puntos.length;
  return {
    antesDe:
      puntos.slice(0, Math.max(0, primero)).some(({ total }) => total !== null) &&
      mesEnFrase(puntos[primero]!.iso),
    hayMasAntes,
    entre: puntos.slice(hayMasAntes ? 0 : primero).some(({ estimado, sinDatos }) => estimado && !sinDatos),
  };
}

const explica = (
  { antesDe: primera, hayMasAntes, entre }: Estimado,
  conNeto: boolean,
  estrecho: boolean,
): Html => {
  const antesDe = !hayMasAntes && primera;
  return html`
    Cada franja es una clase y la altura total es lo que tenías ese día${
      conNeto && esc(', con la línea del neto —lo que tienes menos lo que debes—')
    }. Aquí no hay suma ni media de doce meses: esto es un saldo, no un flujo, y sumar doce fotos no significaría nada. Toca un mes para ver su desglose${!estrecho && esc(', o arrastra para acercarte a un tramo')}.${
      antesDe &&
      html`
        <br>
        <br>Antes de <b>${esc(antesDe)}</b> no hay fotos —no se puede fotografiar el pasado—, así que esos meses salen de ir hacia atrás desde la primera: el efectivo por lo que entró y salió, y lo invertido por tus compras y ventas al precio de cada mes —donde el histórico no llega, a lo que costó—, ajustado para casar con la foto. Lo que no tiene operaciones apuntadas va por lo que fuiste aportando. Es una estimación, y llega hasta donde llegan tus movimientos.
      `
    }
    ${
      entre &&
      html`
        ${antesDe ? esc(' ') : html`<br><br>`}Los meses sin foto entre dos fotos se estiman${antesDe && esc(' igual')}, hacia delante desde la anterior.
      `
    }
  `;
};

function botonEstimadas(hayEstimados: boolean): Html {
  const texto = V.finPatrimSinEstimar
    ? `Reconstruir lo de antes${hayEstimados ? '' : ' con mis movimientos'}`
    : hayEstimados && 'Enseñar solo mis fotos';
  if (!texto) return NADA;
  return boton(texto, toque('patrim-estimadas'), { clase: 'mini ghost' });
}

function cambio(puntos: readonly PuntoGrafico[]): Html {
  const { fotos } = evolucionPatrimonio(puntos, puntos.length);
  const [primera, ultima] = [fotos[0], fotos.at(-1)];
  const dif = primera && ultima && fotos.length > 1 ? loGanado(primera, ultima) : null;
  if (dif === null) return NADA;
  return html`<b class="importe${dif < 0 && esc(' urge')}">${mas(dif)}${ctsCorto(dif)}</b>`;
}

export function bloquePatrimonioLargo(): Html {
  const todos = losPuntos({ sinEstimar: V.finPatrimSinEstimar });
  if (todos.length < 2) return V.finPatrimSinEstimar ? soloUnaFoto() : NADA;
  const enVista = enVentana(todos, ventana());
  if (enVista.length < 2) return dibujaBarrasPatrimonio(todos);
  const estimado = loEstimado(enVista, todos);
  const hayEstimados = enVista.some(punto => punto.estimado);
  const conDesglose: PuntoGrafico[] = heredarDesglose(enVista);
  const tramo = V.finPatrimTramo?.every(i => i < enVista.length) ? V.finPatrimTramo : null;
  const [desde, hasta] = tramo ?? [0, enVista.length - 1];
  const puntos = conDesglose.slice(desde, hasta + 1);
  const dias = puntos.map(({ iso }) => iso);
  V.finPatrimFotos = dias;

  const apagadas = V.finSinClase ?? [];
  const series = bandas(puntos);
  const linea = lineaNeta(puntos);
  const marcado = dias.indexOf(V.finPatrimFoto ?? '');
  const encendidas = series.filter(({ clave }) => !apagadas.includes(clave ?? ''));
  const dibujo =
    encendidas.length > 0 &&
    areasConEjes(sinApagadas(series, apagadas), {
      alto: 96,
      titulo: esc('De qué está hecho lo que tienes, mes a mes'),
      linea,
      accion: 'patrim-foto',
      rango: 'patrim',
      desde,
      marcado,
      ...etiquetas(puntos, 8),
      nombres: dias.map(dia => esc(nombreMesLargo(dia))),
    });
  const leyenda = leyendaAreas(series, { accion: 'fin-clase', apagadas, linea: !!linea && esc('Neto') });
  const elegido = puntos[marcado];
  return html`
    <section class="card">
      <div class="card-cab"><h3>Cómo ha ido</h3>${cambio(puntos)}</div>
      <div class="chips" role="group" aria-label="Cuántos meses se ven">
        ${VENTANAS_FIN.map(([n, texto]) =>
          chip(esc(texto), toque('patrim-ventana', { k: String(n) }), n === ventana()),
        )}
      </div>
      ${
        dibujo
          ? html`
            ${dibujo}
            ${leyenda}
            ${
              estimado.antesDe &&
              html`
                <p class="hint">
                  ${esc(estimado.hayMasAntes ? 'De los meses que ves, lo' : 'Lo')} de antes de <b>${esc(estimado.antesDe)}</b> es una <b>estimación</b>, reconstruida con tus movimientos.
                </p>
              `
            }
            ${comoSeLee('patrim', explica(estimado, !!linea, !!tramo), 'mod-finanzas', 'Qué es cada franja y de dónde sale lo de antes')}
            ${botonEstimadas(hayEstimados)}
          `
          : html`
            <p class="hint">${esc(sinDibujo(puntos, encendidas.length > 0))}</p>
            ${leyenda}
            ${lineaDeTotales(puntos)}
          `
      }
      ${tramo && boton(`Ver los ${enVista.length} meses`, toque('patrim-todo'), { clase: 'mini ghost' })}
    </section>
    ${elegido && detallePunto(elegido)}
  `;
}

function sinDibujo(puntos: readonly PuntoGrafico[], hayEncendidas: boolean): string {
  if (puntos.every(({ total }) => total === null)) return 'De estos meses no hay datos.';
  return hayEncendidas
    ? 'Estas fotos son de antes de que se guardara el desglose por clase: de ellas solo consta el total.'
    : 'Las has quitado todas: enciende alguna en la leyenda.';
}

/** Nothing but one snapshot to show: the way back to the reconstructed months must not vanish with them. */
const soloUnaFoto = (): Html =>
  html`
    <section class="card">
      <h3>Cómo ha ido</h3>
      <p class="hint">Con una sola foto todavía no hay nada que dibujar.</p>
      ${botonEstimadas(false)}
    </section>
  `;
