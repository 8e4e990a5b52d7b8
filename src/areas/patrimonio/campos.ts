// The fields of the wealth sheets, and what is typed into them.

import { $, campo, numeroDe } from '../../cascara';
import { hoyISO } from '../../nucleo/fechas';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { redondeoA } from '../../nucleo/redondeo';
import { type Centimos, centimos } from '../../nucleo/tipos/dinero';

export const campoTexto = (
  id: string,
  etiqueta: string,
  valor: string | null | undefined,
  ejemplo: string,
): Html =>
  campo(
    id,
    etiqueta,
    html`
      <input
        type="text"
        id="${esc(id)}"
        autocomplete="off"
        value="${esc(valor)}"
        placeholder="${esc(ejemplo)}"
      >
    `,
  );

/** A day that has come. */
export const campoDia = (id: string, etiqueta: string, valor = hoyISO()): Html =>
  campo(id, etiqueta, html`<input type="date" id="${esc(id)}" max="${esc(hoyISO())}" value="${esc(valor)}">`);

export const campoMes = (id: string, etiqueta: string, valor: string | null, desde = ''): Html =>
  campo(
    id,
    etiqueta,
    html`
      <input
        type="month"
        id="${esc(id)}"
        placeholder="2030-06"${desde && html` min="${esc(desde)}"`}
        value="${esc(valor)}"
      >
    `,
  );

export const escrito = (id: string): string =>
  $<HTMLInputElement | HTMLSelectElement>(`#${id}`)?.value.trim() ?? '';
export const diaEscrito = (id: string): string | null =>
  /^\d{4}-\d{2}-\d{2}$/.test(escrito(id)) ? escrito(id) : null;

/** The whole cents of an amount typed in euros; null for none. */
export function centsEscritos(id: string): Centimos | null {
  const euros = numeroDe(id);
  return euros === null ? null : centimos(redondeoA(euros * 100, 0));
}
