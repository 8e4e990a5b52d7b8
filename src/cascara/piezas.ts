// Controls that many screens share, as markup. Their taps are actions like any other.

import { ico } from '../iconos';
import { enCampo, esc, leerNumero } from '../nucleo/formato';
import { type Html, html } from '../nucleo/html';
import type { Ctx } from './area';

/** The parameters that a control hands to its action. */
export type Parametros = Partial<Pick<Ctx, 'id' | 'iso' | 'h' | 'd' | 'n' | 'k'>>;

/** The attributes of a tap: its action and parameters. */
export const toque = (accion: string, parametros: Parametros = {}): Html =>
  html`
    data-accion="${esc(accion)}"${Object.entries(parametros).map(
      ([nombre, valor]) => valor !== undefined && html` data-${esc(nombre)}="${esc(valor)}"`,
    )}
  `;

/** A row that is on or off. */
export const filaInterruptor = (tap: Html, on: boolean, nombre: string, de: string): Html =>
  html`
    <button type="button" class="fila" role="switch" aria-checked="${esc(on)}" ${tap}>
      <span class="fila-t"><b>${esc(nombre)}</b>${de && html`<small>${esc(de)}</small>`}</span>
      <i class="interruptor"></i>
    </button>
  `;

/** A row with a tick box. */
export const filaCasilla = (tap: Html, on: boolean, nombre: string, de = '', icono?: Html): Html =>
  html`
    <button type="button" class="fila" role="checkbox" aria-checked="${esc(on)}" ${tap}>
      ${icono}
      <span class="fila-t"><b>${esc(nombre)}</b>${de && html`<small>${esc(de)}</small>`}</span>
      <i class="casilla"></i>
    </button>
  `;

/** A few options of which one is chosen, each with a tap of its own. */
export const segmentos = (
  etiqueta: string,
  opciones: readonly (readonly [texto: string, on: boolean, tap: Html])[],
): Html =>
  html`
    <div class="seg" role="group" aria-label="${esc(etiqueta)}">
      ${opciones.map(
        ([texto, on, tap]) =>
          html`
            <button type="button"${on && html` class="on"`} aria-pressed="${esc(on)}" ${tap}>
              ${esc(texto)}
            </button>
          `,
      )}
    </div>
  `;

interface Paso {
  etiqueta: string;
  tap: Html;
}
/** Less, how many, more. */
export const contador = (valor: Html | number, menos: Paso, mas: Paso): Html =>
  html`
    <div class="contador">
      <button type="button" aria-label="${esc(menos.etiqueta)}" ${menos.tap}>
        ${ico('menos', { tam: 18 })}
      </button>
      <b>${valor}</b>
      <button type="button" aria-label="${esc(mas.etiqueta)}" ${mas.tap}>${ico('mas', { tam: 18 })}</button>
    </div>
  `;

/** A chip; without `on` it only acts. */
export const chip = (texto: Html, tap: Html, on?: boolean, etiqueta?: string): Html =>
  html`
    <button
      type="button"
      class="chip"${on !== undefined && html` aria-pressed="${esc(on)}"`}${
        etiqueta && html` aria-label="${esc(etiqueta)}"`
      }
      ${tap}
    >
      ${texto}
    </button>
  `;

export interface CampoNumero {
  id: string;
  etiqueta: string;
  valor?: number | null;
  /** What stands behind the figure: "kg". */
  unidad?: string;
  /** The keypad has no decimals. */
  entero?: boolean;
  /** It may be negative: keypads for figures have no minus, so one stands beside the field. */
  conSigno?: boolean;
  ejemplo?: string;
  ayuda?: Html;
}
/** A field for a figure. Text, because browsers read a number field by their own language: see `numeroDe`. */
export const campoNumero = ({
  id,
  etiqueta,
  valor,
  unidad,
  entero,
  conSigno,
  ejemplo,
  ayuda,
}: CampoNumero): Html => {
  const campo = html`
    <input
      id="${esc(id)}"
      type="text"
      inputmode="${esc(entero ? 'numeric' : 'decimal')}"
      autocomplete="off"
      value="${esc(enCampo(valor))}"
      placeholder="${esc(ejemplo)}"
    >
  `;
  return html`
    <div class="campo">
      <label for="${esc(id)}">${esc(etiqueta)}</label>
      ${
        unidad || conSigno
          ? html`
            <div class="con-unidad">
              ${campo}
              ${unidad && html`<span>${esc(unidad)}</span>`}
              ${
                conSigno &&
                html`
                  <button
                    type="button"
                    class="btn-ico"
                    aria-label="Cambiar el signo"
                    ${toque('cambiar-signo', { id })}
                  >
                    ±
                  </button>
                `
              }
            </div>
          `
          : campo
      }
      ${ayuda && html`<p class="hint">${ayuda}</p>`}
    </div>
  `;
};

/** The figure typed into a field; null when it is empty or holds none. */
export const numeroDe = (id: string, opciones?: { puntoDecimal?: boolean }): number | null =>
  leerNumero((document.getElementById(id) as HTMLInputElement | null)?.value, opciones);

/** The minus that keypads lack. */
export function cambiarSigno({ id }: Ctx) {
  const campo = document.getElementById(id ?? '') as HTMLInputElement | null;
  if (!campo) return;
  campo.value = /^[-−]/.test(campo.value) ? campo.value.slice(1) : `-${campo.value}`;
  campo.focus();
}
