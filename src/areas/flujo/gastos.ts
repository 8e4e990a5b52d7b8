// «Lo que sale»: where the month's money went, each category against what is usual.

import { boton, chip, fila, icoSeguro, lista, toque } from '../../cascara';
import { porCategoria, sinClasificar, type TotalCategoria } from '../../nucleo/dinero/finanzas';
import { cts, ctsCorto, cuantos, esc, num } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import {
  catsGasto,
  comparativa,
  filaMovimiento,
  fin,
  mesActual,
  movimientos,
  tartaCategorias,
} from '../finanzas/servicios';
import { losDelMes, todosLosDelMes } from './delMes';

/** From this difference on, in per cent, a month is not like the others. */
const DISTINTO = 8;
const TOPE_SIN_CLASIFICAR = 12;

/** What is shown against the usual: refunds are taken off what is shown, so the difference is worked out here. */
function contraLoNormal(cents: number, media: number | null | undefined): Html {
  if (media == null) return NADA;
  const dif = cents - media;
  const parte = media ? Math.round((dif / media) * 100) : null;
  if (!dif || (parte !== null && Math.abs(parte) < DISTINTO)) return esc('Como siempre');
  const enParte = parte !== null && html` (${parte > 0 && esc('+')}${num(parte)} %)`;
  return dif > 0
    ? html`<em class="urge">${ctsCorto(dif)} más de lo normal${enParte}</em>`
    : html`${ctsCorto(-dif)} menos de lo normal${enParte}`;
}

const verCategoria = (sub: string): Html => html`${toque('hoja-categoria')} data-sub="${esc(sub)}"`;

function tarjetaCategoria({ id, nombre, icono, cents, n, parte, sub }: TotalCategoria): Html {
  const normal = contraLoNormal(cents, comparativa().find(c => c.id === id)?.media);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${icoSeguro(icono, { tam: 20 })}${esc(nombre)}</h3>
        <span class="pill">${num(parte)} %</span>
      </div>
      ${lista([
        fila(cts(-cents), {
          detalle: html`${esc(cuantos(n, 'movimiento', 'movimientos'))}${normal && html`<br>${normal}`}`,
          mandos: chip(esc('Ver todas'), verCategoria(id)),
        }),
        ...sub.map(s =>
          fila(esc(s.nombre), {
            tap: verCategoria(s.id),
            fin: html`<b class="importe">${cts(-s.cents)}</b>`,
          }),
        ),
      ])}
    </section>
  `;
}

function porClasificar(): Html {
  const movs = sinClasificar(
    losDelMes(() => true),
    fin().reglas,
    catsGasto(),
  );
  if (!movs.length) return NADA;
  return html`
    <section class="card">
      <h3>Sin clasificar (${movs.length})</h3>
      <p class="hint">
        Toca uno para decirle dónde va. Lo que corrijas se recuerda: el mismo comercio irá solo a partir de ahora, este mes y el año que viene.
      </p>
      ${lista(movs.slice(0, TOPE_SIN_CLASIFICAR).map(filaMovimiento))}
      ${boton('Ver lo de todos los meses, agrupado por concepto', toque('hoja-sin-clasificar'), { clase: 'suave ancho' })}
    </section>
  `;
}

export function parteGastos(): Html {
  const mes = mesActual();
  const categorias = porCategoria(movimientos(), `${mes}-01`, `${mes}-31`, catsGasto());
  return html`
    <div class="tablero">
      ${tartaCategorias(categorias)}
      ${
        categorias.length
          ? categorias.map(tarjetaCategoria)
          : html`<section class="card"><p class="hint">De este mes no hay gastos apuntados.</p></section>`
      }
      ${porClasificar()}
    </div>
    ${todosLosDelMes('gastos')}
  `;
}
