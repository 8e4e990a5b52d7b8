// The one row that lists are made of, and what is built on it.

import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';

export interface Fila {
  /** What a tap on the row does. */
  tap?: Html;
  /** Before the text: an icon, a tick box, a photograph, or the word of `rotulo`. */
  guia?: Html | '' | false;
  /** Under the name, in small. */
  detalle?: Html | '' | false;
  /** At the end: a figure, a state. */
  fin?: Html | '' | false;
  /** At the end, with taps of their own. */
  mandos?: Html | '' | false;
  /** Below, over the whole width: chips, buttons, what a tap unfolds. */
  bajo?: Html | '' | false;
  /** It leads somewhere: a small arrow says so. */
  abre?: boolean;
  /** `vacia`, `hecha`, `toca`, `baja`, `casa`, `vida`. */
  clase?: string;
}

export function fila(nombre: Html, opciones: Fila = {}): Html {
  const { tap, guia, detalle, fin, mandos, bajo, abre, clase = '' } = opciones;
  const clases = esc(`fila ${clase}`.trim());
  const texto = html`
    ${guia}
    <span class="fila-t"><b>${nombre}</b>${detalle && html`<small>${detalle}</small>`}</span>
  `;
  const final = html`${fin && html`<span class="fila-f">${fin}</span>`}${abre && ico('adelante', { tam: 18 })}`;
  if (tap && !mandos && !bajo)
    return html`<button type="button" class="${clases}" ${tap}>${texto}${final}</button>`;
  return html`
    <div class="${clases}">
      ${tap ? html`<button type="button" class="fila-a" ${tap}>${texto}</button>` : texto}
      ${final}
      ${mandos && html`<span class="fila-m">${mandos}</span>`}
      ${bajo && html`<div class="fila-b">${bajo}</div>`}
    </div>
  `;
}

/** Rows with lines between them. */
export const lista = (filas: readonly (Html | '' | false | null | undefined)[]): Html =>
  html`<div class="lista">${filas}</div>`;

/** The word that leads a row: which meal it is, which day. */
export const rotulo = (texto: string): Html => html`<span class="rotulo">${esc(texto)}</span>`;

export const CASILLA: Html = html`<i class="casilla"></i>`;

/** A row that is on or off. */
export const filaInterruptor = (tap: Html, on: boolean, nombre: string, de: string, icono?: Html): Html =>
  fila(esc(nombre), {
    tap: html`role="switch" aria-checked="${esc(on)}" ${tap}`,
    guia: icono,
    detalle: esc(de),
    fin: html`<i class="interruptor"></i>`,
  });

/** A row with a tick box. */
export const filaCasilla = (tap: Html, on: boolean, nombre: string, de = '', icono?: Html): Html =>
  fila(esc(nombre), {
    tap: html`role="checkbox" aria-checked="${esc(on)}" ${tap}`,
    guia: icono,
    detalle: esc(de),
    fin: CASILLA,
  });
