// Controls: buttons, segments, chips, steppers, the way through weeks and months.

import { ico } from '../../iconos';
import { DIAS, DIAS3 } from '../../nucleo/fechas';
import { esc, mayuscula } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';

interface Boton {
  /** Its kind, and its size: 'suave', 'ghost mini'. Without one it is the main action. */
  clase?: string;
  icono?: string;
  /** What it is for, where others say the same words: those who hear it are told. */
  de?: string;
  apagado?: boolean;
}
/** A button with a text. */
export const boton = (texto: string, tap: Html, { clase, icono, de, apagado }: Boton = {}): Html =>
  html`
    <button
      type="button"
      class="btn${clase && esc(` ${clase}`)}"
      ${tap}${de && html` aria-label="${esc(`${texto}: ${de}`)}"`}${apagado && html` disabled`}
    >
      ${icono && ico(icono, { tam: 20 })}
      ${esc(texto)}
    </button>
  `;

/** A round button that shows only its icon. */
export const botonIcono = (icono: string, etiqueta: string, tap: Html, tam = 20): Html =>
  html`
    <button type="button" class="btn-ico" ${tap} aria-label="${esc(etiqueta)}">${ico(icono, { tam })}</button>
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
  /** There is no further to go that way. */
  tope?: boolean;
}
const pasoDe = ({ etiqueta, tap, tope }: Paso, icono: string): Html =>
  html`
    <button type="button" aria-label="${esc(etiqueta)}"${tope && html` aria-disabled="true"`} ${tap}>
      ${ico(icono, { tam: 18 })}
    </button>
  `;
/** Less, how many, more. */
export const contador = (valor: Html | number, menos: Paso, mas: Paso): Html =>
  html`
    <div class="contador">
      ${pasoDe(menos, 'menos')}
      <b>${valor}</b>
      ${pasoDe(mas, 'mas')}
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

/** Weekdays as one reads them, from Monday. */
export const SEMANA = [1, 2, 3, 4, 5, 6, 0] as const;

/** The seven days of the week as chips; `etiqueta` says what the days are for. */
export const diasSemana = (
  etiqueta: string,
  puesto: (dia: number) => boolean,
  tap: (dia: number) => Html,
): Html =>
  html`
    <div class="chips semana" role="group" aria-label="${esc(etiqueta)}">
      ${SEMANA.map(dia => chip(esc(mayuscula(DIAS3[dia])), tap(dia), puesto(dia), mayuscula(DIAS[dia])))}
    </div>
  `;

export interface Periodo {
  de: 'semana' | 'mes' | 'año';
  /** Missing where there is nothing to go to. */
  antes?: Html | false;
  despues?: Html | false;
  /** Back to now: the title itself is the button. */
  ahora?: Html | false;
}
/** One week, month or year, and the way to its neighbours. */
export function periodo(titulo: Html, { de, antes, despues, ahora }: Periodo): Html {
  const lado = (icono: string, tap: Html | false | undefined, cual: string) =>
    botonIcono(icono, `${mayuscula(de)} ${cual}`, tap || html`disabled`, 18);
  return html`
    <div class="periodo">
      ${lado('atras', antes, 'anterior')}
      ${ahora ? html`<button type="button" ${ahora}>${titulo}</button>` : html`<b>${titulo}</b>`}
      ${lado('adelante', despues, 'siguiente')}
    </div>
  `;
}
