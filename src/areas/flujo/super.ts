// What the shopping really cost, against what was estimated.

import { fila, lista } from '../../cascara';
import { ico } from '../../iconos';
import { fechaClara } from '../../nucleo/fechas';
import { cuantos, esc, pct } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { aciertoPrecios, compraCuadradas, eur } from '../compra/servicios';

const TOPE = 6;

function loQueDice(acierto: ReturnType<typeof aciertoPrecios>): Html {
  if (!acierto)
    return esc(
      'Con menos de tres compras cuadradas no puedo decirte si mis precios aciertan. Dos compras y una diferencia es una casualidad.',
    );
  const { bueno, desvio, realMedio, estimadoMedio } = acierto;
  if (bueno)
    return html`
      Los precios que tengo apuntados aciertan: de media pagas ${eur(realMedio)} y yo digo ${eur(estimadoMedio)}.
    `;
  return html`
    Pagas un ${pct(Math.abs(desvio))} ${esc(desvio > 0 ? 'más' : 'menos')} de lo que digo. Ya lo corrijo al estimar la lista y el menú, pero si quieres afinarlo, revisa los precios de lo que más compras.
  `;
}

export function bloqueSuper(): Html {
  const compras = compraCuadradas()
    .filter(c => c.real !== null)
    .slice(0, TOPE);
  if (!compras.length) return NADA;
  const acierto = aciertoPrecios();
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${ico('compra', { tam: 20 })}Lo que costó el súper</h3>
        ${acierto && html`<span class="pill">${pct(acierto.desvio, 1, { signo: true })}</span>`}
      </div>
      <p class="hint">${loQueDice(acierto)}</p>
      ${lista(
        compras.map(({ iso, lineas, estimado, real, cargos = [] }) =>
          fila(esc(fechaClara(iso)), {
            detalle: html`
              ${esc(cuantos(lineas, 'cosa', 'cosas'))}
              ${estimado !== null && html` · estimé ${eur(estimado)}`}
              ${cargos.length > 1 && html` · ${cargos.length} tickets`}
            `,
            fin: html`
              <b class="importe${estimado !== null && real! <= estimado && esc(' entra')}">${eur(real!)}</b>
            `,
          }),
        ),
      )}
    </section>
  `;
}
