import { chip, D, icoSeguro, toque } from '../../cascara';
import { DIAS, DIAS3 } from '../../nucleo/fechas';
import { enCampo, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Respuestas } from './vista';

interface Paso {
  titulo: string;
  texto: string;
  controles: (bien: Respuestas) => Html;
}

const chipAncho = (on: boolean, tap: Html, dentro: Html): Html =>
  html`
    <button type="button" class="chip ancho${on && esc(' on')}" aria-pressed="${esc(on)}" ${tap}>
      ${dentro}
      <i class="casilla"></i>
    </button>
  `;

/** What is not answered stays as it came, so each of them can be skipped. */
export const PASOS: readonly Paso[] = [
  {
    titulo: 'Para empezar',
    texto:
      'Con tu peso salen los objetivos del día: 30 kcal y 1,6 g de proteína por kilo. Si conectas Health Connect después, manda el peso de verdad.',
    controles: ({ peso }) =>
      html`
        <div class="campo bien-peso">
          <label for="bien-peso">Cuánto pesas</label>
          <div class="con-unidad">
            <input
              class="cifra-campo"
              type="text"
              inputmode="decimal"
              autocomplete="off"
              id="bien-peso"
              placeholder="80"
              value="${esc(enCampo(peso))}"
            >
            <span>kg</span>
          </div>
        </div>
      `,
  },
  {
    titulo: 'Tus días',
    texto:
      'Los días que tienes tiempo de cocinar de verdad. En los demás la app propone platos de montar y sobras, y pide menos casa.',
    controles: ({ libres }) =>
      html`
        <div class="chips semana">
          ${[1, 2, 3, 4, 5, 6, 0].map(d =>
            chip(esc(DIAS3[d]), toque('bien-dia', { n: String(d) }), libres.has(d), DIAS[d]),
          )}
        </div>
      `,
  },
  {
    titulo: 'Tu cocina',
    texto:
      'Lo que hay en la cocina. Esto no es una preferencia: una receta que necesite horno no se propone si no marcas horno.',
    controles: ({ equipo }) =>
      html`
        <div class="chips">
          ${D.disponibilidad.equipo.map(({ id, nombre, icono }) =>
            chipAncho(
              !!equipo.get(id),
              toque('bien-equipo', { id }),
              html`${icoSeguro(icono, { tam: 18 })}<span>${esc(nombre)}</span>`,
            ),
          )}
        </div>
      `,
  },
  {
    titulo: 'Qué tienes ya',
    texto:
      'Los básicos que casi todo el mundo tiene. Quita lo que no tengas: lo que dejes marcado no saldrá en la primera lista de la compra, y sin esto salía con sesenta líneas incluyendo la sal.',
    controles: ({ fuera }) =>
      html`
        <div class="chips">
          ${D.productos.productos
            .filter(({ basico }) => basico)
            .map(({ id, nombre }) =>
              chipAncho(!fuera.has(id), toque('bien-basico', { id }), html`<span>${esc(nombre)}</span>`),
            )}
        </div>
      `,
  },
];
