// What one owned in one month, class by class, and how that is known.

import { fila, lista } from '../../../cascara';
import { nombreMesLargo } from '../../../nucleo/dinero/finanzas';
import { fechaClara } from '../../../nucleo/fechas';
import { cts, esc, mayuscula } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import { claseDe } from '../comun';
import type { PuntoGrafico } from './puntos';

function deDondeSale({ heredado, estimado, sinDatos }: PuntoGrafico): Html {
  if (heredado)
    return html`
      <p class="hint">
        Esta foto solo trae el total —es de antes de que se guardara el desglose—, así que lo he repartido con la composición de la foto más cercana que sí lo trae. El total es el de verdad; el reparto, una estimación.
      </p>
    `;
  if (sinDatos)
    return html`
      <p class="hint">
        De este mes <b>no hay foto ni movimientos</b>, así que no hay nada que estimar: queda el hueco.
      </p>
    `;
  if (!estimado) return NADA;
  return html`
    <p class="hint">
      De este mes <b>no hay foto</b>: sale de la foto más cercana moviendo cada parte por lo que consta —el efectivo por lo que entró y salió, lo invertido por tus compras al precio de cada mes cuando hay histórico, y por lo aportado cuando no—, ajustado para casar con la foto. Es una estimación.
    </p>
  `;
}

export function detallePunto(punto: PuntoGrafico): Html {
  const { iso, total, clases, estimado, deHoy, sinDatos } = punto;
  const filas = Object.entries(clases ?? {})
    .filter(([, cents]) => cents)
    .sort(([, a], [, b]) => b - a);
  return html`
    <section class="card">
      <div class="card-cab">
        <h3>${esc(mayuscula(estimado || deHoy ? nombreMesLargo(iso) : fechaClara(iso)))}</h3>
        ${total !== null && html`<b class="importe">${cts(total)}</b>`}
      </div>
      ${deDondeSale(punto)}
      ${
        filas.length > 0
          ? lista(
              filas.map(([id, cents]) =>
                fila(esc(claseDe(id).nombre), {
                  clase: 'baja',
                  fin: html`<b class="importe">${cts(cents)}</b>`,
                }),
              ),
            )
          : !sinDatos &&
            html`
              <p class="hint">
                Esta foto es de antes de que se guardara el desglose, así que de ella solo consta el total.
              </p>
            `
      }
    </section>
  `;
}
