// The pantry on Today.

import { D, fila, icoSeguro, lista, producto, toque } from '../../cascara';
import { ico } from '../../iconos';
import { type PorCaducar, restanPorVencer, textoQueda } from '../../nucleo/compra/despensa';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { despensaSupuesta } from './supuesta';

const MAXIMO = 5;

function cuandoCaduca(dias: number): string {
  if (dias < 0) return `caducó hace ${cuantos(-dias, 'día', 'días')}`;
  return `caduca ${['hoy', 'mañana'][dias] ?? `en ${dias} días`}`;
}

function filaCaduca({ id, dias }: PorCaducar): Html {
  const prod = producto(id);
  const { nombre, pasillo } = prod;
  const cuanto = textoQueda(restanPorVencer(despensaSupuesta()[id], prod), prod);
  const texto = esc(cuandoCaduca(dias));
  return fila(esc(nombre), {
    tap: toque('gastar-esto', { id }),
    guia: icoSeguro(D.iPasillo.get(pasillo)?.icono, { tam: 20 }),
    detalle: esc(cuanto),
    fin: html`<small>${dias > 0 ? texto : html`<em class="urge">${texto}</em>`}</small>`,
  });
}

/** What spoils within days, each with the way to what can be cooked with it; what is past its date comes last. */
export function tarjetaCaducan(todas: readonly PorCaducar[]): Html {
  const filas = todas.toSorted((a, b) => Number(a.dias < 0) - Number(b.dias < 0));
  return html`
    <section class="card alerta">
      <div class="card-cab">
        <h3>
          ${ico('aviso', { tam: 20 })}
          ${esc(filas[0]!.dias < 0 ? 'Se ha pasado de fecha' : 'Gasta esto')}
        </h3>
        <span class="pill">${filas.length}</span>
      </div>
      ${lista(filas.slice(0, MAXIMO).map(filaCaduca))}
      ${filas.length > MAXIMO && html`<p class="hint">y ${filas.length - MAXIMO} más en la despensa.</p>`}
    </section>
  `;
}
