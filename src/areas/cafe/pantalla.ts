import { botonIcono, chip, fila, irASub, lista, modulo, plegable, pon, toque, V } from '../../cascara';
import { ico } from '../../iconos';
import {
  diasDeTueste,
  laQueClava,
  propuesta,
  ratioDe,
  serieTiempos,
  tirosDe,
  veredicto,
} from '../../nucleo/cocina/cafe';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc, num } from '../../nucleo/formato';
import { sparkline } from '../../nucleo/graficos/lineas';
import { type Html, html } from '../../nucleo/html';
import type { CafeGrano, CafeTiro } from '../../nucleo/tipos/casa';
import { cafeCfg, cafeS, ET_VALOR_CAFE, estaAbierto, granoCafe, granosAbiertos } from './diario';

const ULTIMOS = 10;

/** "molino 12 · 18 g → 36 g · 28 s · 1:2" */
const numeros = ({ molienda, dosis, salida, tiempo }: CafeTiro, ratio?: string | null | 0): string =>
  [
    molienda && `molino ${num(molienda, 1)}`,
    dosis && `${num(dosis, 1)}\u00a0g`,
    salida && `→\u00a0${num(salida, 1)}\u00a0g`,
    tiempo && `${num(tiempo, 1)}\u00a0s`,
    ratio,
  ]
    .filter(Boolean)
    .join(' · ')
    .replace(' · →', ' →');

function recetaDe(tiro: CafeTiro): Html {
  const ratio = ratioDe(tiro);
  return html`
    ${esc(numeros(tiro, ratio && `1:${num(ratio, 1)}`))} <small>(${esc(fechaClara(tiro.iso))})</small>
  `;
}

function tarjetaGrano(grano: CafeGrano): Html {
  const { tiros } = cafeS();
  const serie = serieTiempos(tiros, grano.id);
  const dias = diasDeTueste(grano, hoyISO());
  const tueste = dias === null ? 'Sin fecha de tueste' : `Tostado hace ${cuantos(dias, 'día', 'días')}`;
  const buena = laQueClava(tiros, grano.id, cafeCfg());
  const luego = propuesta(tiros, grano, cafeCfg(), hoyISO());
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('cafe', { tam: 20 })}${esc(grano.nombre)}</h3>
        ${serie.filter(([, segundos]) => segundos).length > 1 && sparkline(serie, { titulo: esc('Segundos de los últimos tiros') })}
      </div>
      <p class="hint">${esc(tueste + (grano.tostador && ` · ${grano.tostador}`))}.</p>
      ${
        buena
          ? html`<p><b>La que clava:</b> ${recetaDe(buena)}</p>`
          : html`
            <p class="hint">Todavía no sé cuál es la buena: apunta un par de tiros y di cómo salieron.</p>
          `
      }
      ${luego && html`<p><b>El siguiente:</b> ${esc(`${luego.texto} ${luego.tueste}`.trim())}</p>`}
    </section>
  `;
}

const sinAbrir = (): Html => html`
  <section class="card">
    <p class="hint">
      ${
        cafeS().granos.length
          ? html`No hay ningún grano abierto: abre uno abajo para apuntar tiros con él.`
          : html`
            Empieza por el grano: el nombre y, si el paquete la trae, la fecha del tueste. Lo demás sale de los tiros.
          `
      }
    </p>
  </section>
`;

const ET_VEREDICTO = { rapido: 'corto', lento: 'largo', 'en-ventana': '' } as const;

function filaTiro(tiro: CafeTiro): Html {
  const { id, iso, hora, valor, nota } = tiro;
  const v = veredicto(tiro, cafeCfg());
  const texto = [numeros(tiro) || 'Sin números', valor && (ET_VALOR_CAFE()[valor] ?? valor)];
  const detalle = [granoCafe(tiro.grano)?.nombre ?? 'Sin grano', hora, v && ET_VEREDICTO[v], nota];
  return fila(esc(`${fechaClara(iso)} · ${texto.filter(Boolean).join(' · ')}`), {
    tap: toque('cafe-ver-tiro', { id }),
    detalle: esc(detalle.filter(Boolean).join(' · ')),
    mandos: botonIcono('cerrar', 'Quitar este tiro', toque('cafe-quitar-tiro', { id }), 18),
  });
}

function filaGrano(grano: CafeGrano): Html {
  const { id, nombre, tostador, tueste, abierto, acabado } = grano;
  const estado = acabado ? 'acabado' : abierto ? `abierto el ${fechaClara(abierto)}` : 'sin abrir';
  const detalle = [tueste ? `tueste ${fechaClara(tueste)}` : 'sin fecha de tueste', tostador, estado];
  return fila(esc(nombre), {
    detalle: esc(detalle.filter(Boolean).join(' · ')),
    clase: acabado ? 'vacia' : '',
    mandos: html`
      ${estaAbierto(grano) && chip(esc('Se acabó'), toque('cafe-grano-acabado', { id }))}
      ${!abierto && !acabado && chip(esc('Abrirlo'), toque('cafe-grano-abrir', { id }))}
      ${botonIcono('lapiz', `Editar ${nombre}`, toque('cafe-editar-grano', { id }))}
    `,
  });
}

export function renderCafe() {
  const hay = modulo('cafe');
  const pestana = document.getElementById('tab-cafe');
  if (pestana) pestana.hidden = !hay;
  if (!hay) {
    if (V.sub.cocina === 'cafe') irASub('cocina', 'semana');
    return;
  }
  const { granos, tiros } = cafeS();
  const abiertos = granosAbiertos();
  const ultimos = tirosDe(tiros).slice(0, ULTIMOS);
  pon(
    'diario-cafe',
    html`
      <div class="tablero">
        ${abiertos.length ? abiertos.map(tarjetaGrano) : sinAbrir()}
        <div class="acciones">
          <button
            type="button"
            class="btn${!abiertos.length && esc(' suave')}"
            data-accion="cafe-nuevo-tiro"${!abiertos.length && esc(' disabled')}
          >
            Apuntar un tiro
          </button>
          <button
            type="button"
            class="btn${abiertos.length > 0 && esc(' suave')}"
            data-accion="cafe-nuevo-grano"
          >
            Un grano nuevo
          </button>
        </div>
        ${
          ultimos.length > 0 &&
          html`
            <section>
              <h3 class="grupo">Los últimos tiros</h3>
              <div class="card">${lista(ultimos.map(filaTiro))}</div>
            </section>
          `
        }
        ${
          granos.length > 0 &&
          html`
            <section class="card densa">
              ${plegable({
                clave: 'cafe-granos',
                etiqueta: 'Los granos',
                resumen: `${cuantos(abiertos.length, 'abierto', 'abiertos')} de ${granos.length}`,
                icono: 'despensa',
                seccion: 'comida',
                html: () => lista(granos.map(filaGrano)),
              })}
            </section>
          `
        }
      </div>
    `,
  );
}
