// A row that shows what is chosen and opens the options in a sheet.

import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html, marcado, NADA } from '../../nucleo/html';
import type { Ctx } from '../area';
import { hoja } from '../hoja';
import { fila } from './filas';

export type Opcion = readonly [texto: string, on: boolean, tap: Html, detalle?: string];

/** The options themselves, for a sheet that one tap closes. */
export const opcionesUnicas = (nombre: string, opciones: readonly Opcion[]): Html =>
  html`
    <div class="lista eleccion" role="radiogroup" aria-label="${esc(nombre)}">
      ${opciones.map(([texto, on, tap, detalle = '']) =>
        fila(esc(texto), {
          tap: html`role="radio" aria-checked="${esc(on)}" ${tap}`,
          detalle: esc(detalle),
          fin: on ? ico('check', { tam: 20 }) : NADA,
        }),
      )}
    </div>
  `;

export interface Eleccion {
  guia?: Html;
  /** Explains the choice, in the sheet. */
  ayuda?: string;
  /** What follows from the present value, under it. */
  nota?: string;
}
/**
 * For more options than `segmentos` can hold, which it takes alike. A tap on one closes the sheet.
 * On a screen only: inside a sheet, a choice is a field (`<select>`).
 */
export const eleccion = (
  nombre: string,
  opciones: readonly Opcion[],
  { ayuda = '', nota = '', guia }: Eleccion = {},
): Html =>
  fila(esc(nombre), {
    tap: html`data-accion="elegir-opcion" aria-haspopup="dialog"`,
    guia,
    detalle: html`
      <span class="valor">${esc(opciones.find(([, on]) => on)?.[0] ?? 'Sin elegir')}</span>
      ${nota && html`<br>${esc(nota)}`}
    `,
    // The options wait beside their row, so that the sheet shows just what was painted.
    fin: html`
      ${ico('abajo', { tam: 18 })}
      <template data-titulo="${esc(nombre)}" data-ayuda="${esc(ayuda)}">
        ${opcionesUnicas(nombre, opciones)}
      </template>
    `,
  });

export function elegirOpcion({ b }: Ctx) {
  const opciones = b.querySelector('template');
  if (opciones)
    hoja(opciones.dataset.titulo ?? '', opciones.dataset.ayuda ?? '', marcado(opciones.innerHTML));
}
