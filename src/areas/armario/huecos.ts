// What one could not wear tomorrow, and what hangs there unworn.

import { fila, lista } from '../../cascara';
import { ico } from '../../iconos';
import { hoyISO } from '../../nucleo/fechas';
import { enEuros, esc } from '../../nucleo/formato';
import { candidatasARetirar, type Desgaste, type HuecoArmario, huecos } from '../../nucleo/hogar/armario';
import { type Html, html } from '../../nucleo/html';
import { prendas, tiposPrenda } from './estado';
import { filaPrenda, puestas } from './piezas';

const loQueHay = ({ hay, min, por }: HuecoArmario): string =>
  `Tienes ${hay} y ${min === 1 ? 'no tienes ninguna' : `lo suyo son ${min}`} · ${por}`;

function loUsado({ usos, dias, porUso }: Desgaste): string {
  const meses = Math.round((dias ?? 0) / 30);
  const cada = porUso === null ? '' : ` · ${enEuros(porUso)} cada vez`;
  return `${usos ? puestas(usos) : 'Sin estrenar'} en ${meses} meses${cada}`;
}

export function vistaHuecos(): Html {
  const faltan = huecos(prendas(), tiposPrenda());
  const sobran = candidatasARetirar(prendas(), hoyISO()).slice(0, 8);
  return html`
    <div class="tablero">
      ${
        faltan.length
          ? html`
            <section class="pila">
              <h3 class="grupo">Lo que te falta</h3>
              <div class="card">
                ${lista(
                  faltan.map(hueco =>
                    fila(esc(hueco.que), {
                      guia: ico('aviso', { tam: 20 }),
                      detalle: esc(loQueHay(hueco)),
                    }),
                  ),
                )}
                <p class="hint">
                  Esto no es lo que se lleva ni una lista de la compra: es lo que no podrías vestir mañana si te lo pidieran.
                </p>
              </div>
            </section>
          `
          : html`
            <section class="card">
              <h3>${ico('check', { tam: 20 })}No te falta nada</h3>
              <p class="hint">Con lo que tienes puedes vestir cualquier plan.</p>
            </section>
          `
      }
      ${
        sobran.length > 0 &&
        html`
          <section class="pila">
            <h3 class="grupo">Lo que quizá sobra</h3>
            <div class="card">
              ${lista(sobran.map(({ p, d }) => filaPrenda(p, loUsado(d))))}
              <p class="hint">Una lista para mirar una vez al año, no una orden de tirar nada.</p>
            </div>
          </section>
        `
      }
    </div>
  `;
}
