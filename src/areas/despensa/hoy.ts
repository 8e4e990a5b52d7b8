// The pantry on Today.

import { D, fila, icoSeguro, producto, toque } from '../../cascara';
import { ico } from '../../iconos';
import { cantidad } from '../../nucleo/compra/compra';
import type { PorCaducar } from '../../nucleo/compra/despensa';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';

const MAXIMO = 5;

function cuandoCaduca(dias: number): string {
  if (dias < 0) return `caducó hace ${cuantos(-dias, 'día', 'días')}`;
  return `caduca ${['hoy', 'mañana'][dias] ?? `en ${dias} días`}`;
}

function filaCaduca({ id, n, dias }: PorCaducar): Html {
  const { nombre, pasillo, formato, unidad } = producto(id);
  const cuanto = cantidad({ cant: n * (formato || 1), u: unidad }) || 'uno';
  const texto = esc(cuandoCaduca(dias));
  return fila(esc(nombre), {
    tap: toque('gastar-esto', { id }),
    guia: icoSeguro(D.iPasillo.get(pasillo)?.icono, { tam: 20 }),
    detalle: esc(cuanto),
    fin: html`<small>${dias > 0 ? texto : html`<em class="urge">${texto}</em>`}</small>`,
  });
}

/** What spoils within days, each with the way to what can be cooked with it. */
export const tarjetaCaducan = (filas: readonly PorCaducar[]): Html =>
  html`
    <section class="card alerta">
      <div class="card-cab">
        <h3>${ico('aviso', { tam: 20 })}Gasta esto</h3>
        <span class="pill">${filas.length}</span>
      </div>
      <div class="lista">${filas.slice(0, MAXIMO).map(filaCaduca)}</div>
      ${filas.length > MAXIMO && html`<p class="hint">y ${filas.length - MAXIMO} más en la despensa.</p>`}
    </section>
  `;
