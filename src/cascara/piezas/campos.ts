// Fields one types into.

import { ico } from '../../iconos';
import { hoyISO } from '../../nucleo/fechas';
import { enCampo, esc, leerNumero } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Ctx } from '../area';
import { pon } from '../pagina';
import { fila, filaInterruptor } from './filas';
import { toque } from './toque';

/** A control with its name above and, in small, what there is to know of it below. */
export const campo = (id: string, etiqueta: string, control: Html, ayuda: Html | '' = ''): Html =>
  html`
    <div class="campo">
      <label for="${esc(id)}">${esc(etiqueta)}</label>
      ${control}
      ${ayuda && html`<p class="hint">${ayuda}</p>`}
    </div>
  `;

/** `tope`: how many letters it takes. */
export const campoTexto = (
  id: string,
  etiqueta: string,
  valor: string | null = '',
  ejemplo = '',
  tope?: number,
): Html =>
  campo(
    id,
    etiqueta,
    html`
      <input
        type="text"
        id="${esc(id)}"${tope && html` maxlength="${tope}"`}
        autocomplete="off"
        value="${esc(valor)}"
        placeholder="${esc(ejemplo)}"
      >
    `,
  );

/**
 * A day or an hour, in the phone's own field for it. `desde`: the earliest that can be chosen. Without a last one, browsers
 * take years of six digits, from which no screen can count.
 */
export const campoCuando = (
  id: string,
  etiqueta: string,
  tipo: 'date' | 'time',
  valor = '',
  desde = '',
): Html =>
  campo(
    id,
    etiqueta,
    html`
      <input
        type="${esc(tipo)}"
        id="${esc(id)}"
        value="${esc(valor)}"${desde && html` min="${esc(desde)}"`}${tipo === 'date' && html` max="9999-12-31"`}
      >
    `,
  );

/** A month. Browsers without a field for it take any text: the example tells how. */
export const campoMes = (id: string, etiqueta: string, valor: string | null = '', desde = ''): Html =>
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

/** A day that has come. */
export const campoDia = (id: string, etiqueta: string, valor = hoyISO()): Html =>
  campo(id, etiqueta, html`<input type="date" id="${esc(id)}" max="${esc(hoyISO())}" value="${esc(valor)}">`);

/** The buttons of a group (`grupos` of an area), each with its value in that attribute. */
export const opcionesDeGrupo = (
  atributo: `data-${string}`,
  valores: readonly Valor[],
  elegido: string | number,
): Html =>
  html`
    ${valores.map(
      ([valor, texto]) =>
        html`
          <button
            type="button"${valor === elegido && html` class="on"`}
            aria-pressed="${esc(valor === elegido)}"
            ${esc(atributo)}="${esc(valor)}"
          >
            ${esc(texto)}
          </button>
        `,
    )}
  `;

/** A few options of which a form keeps one: `id` is the field, and the group `seg-…` around them fills it. */
export const campoSegmentos = (
  id: string,
  etiqueta: string,
  atributo: `data-${string}`,
  valores: readonly Valor[],
  elegido: string | number,
): Html =>
  html`
    <div class="campo">
      <span class="et" id="${esc(id)}-et">${esc(etiqueta)}</span>
      <input type="hidden" id="${esc(id)}" value="${esc(elegido)}">
      <div class="seg" id="seg-${esc(id)}" role="group" aria-labelledby="${esc(id)}-et">
        ${opcionesDeGrupo(atributo, valores, elegido)}
      </div>
    </div>
  `;

export interface CampoFichero {
  id: string;
  /** What one does: "Adjuntar el PDF o una foto". */
  texto: string;
  acepta?: string;
  varios?: boolean;
  ayuda?: Html;
}
/** A button that asks for files; what was chosen stands below it. */
export const campoFichero = ({ id, texto, acepta, varios, ayuda }: CampoFichero): Html =>
  html`
    <div class="campo">
      <label class="btn suave">
        ${ico('papeles', { tam: 20 })}
        <span>${esc(texto)}</span>
        <input
          type="file"
          id="${esc(id)}"
          class="solo-lector"${varios && html` multiple`}${acepta && html` accept="${esc(acepta)}"`}
        >
      </label>
      <output for="${esc(id)}" hidden></output>
      ${ayuda && html`<p class="hint">${ayuda}</p>`}
    </div>
  `;

export function decirFicheros(campo: HTMLInputElement) {
  const dicho = campo.closest('.campo')?.querySelector('output');
  const [fichero, ...mas] = campo.files ?? [];
  if (!dicho) return;
  dicho.hidden = !fichero;
  pon(
    dicho,
    fichero
      ? html`${ico('check', { tam: 18 })}${esc(mas.length ? `${mas.length + 1} ficheros` : fichero.name)}`
      : NADA,
  );
}

export type Valor = readonly [valor: string | number, texto: string];

/** Figures to choose from, with the present one among them. */
export const conActual = (
  valores: readonly number[],
  actual: number,
  texto: (n: number) => string,
): Valor[] => [...new Set([...valores, actual])].sort((a, b) => a - b).map(n => [n, texto(n)]);

/** What a catalogue offers. What is stored and it lacks by now stays an option, with `siFalta` for a name. */
export function delCatalogo(
  entradas: readonly { id: string; nombre: string }[],
  actual: string,
  siFalta = actual,
): Valor[] {
  const valores = entradas.map(({ id, nombre }): Valor => [id, nombre]);
  return valores.some(([id]) => id === actual) ? valores : [...valores, [actual, siFalta]];
}

/** A choice among many, with attributes of its own. */
export const desplegable = (atributos: Html, valores: readonly Valor[], elegido?: string | number): Html =>
  html`
    <select ${atributos}>
      ${valores.map(
        ([valor, texto]) =>
          html`<option value="${esc(valor)}"${valor === elegido && html` selected`}>${esc(texto)}</option>`,
      )}
    </select>
  `;
export const campoLista = (
  id: string,
  etiqueta: string,
  valores: readonly Valor[],
  elegido?: string | number,
): Html => campo(id, etiqueta, desplegable(html`id="${esc(id)}"`, valores, elegido));

export interface CampoNumero {
  id: string;
  etiqueta: string;
  valor?: number | null;
  /** What stands behind the figure: "kg". */
  unidad?: string;
  /** The keypad has no decimals. */
  entero?: boolean;
  /** Always so many decimals, as prices have. */
  decimales?: number;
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
  decimales,
  conSigno,
  ejemplo,
  ayuda,
}: CampoNumero): Html => {
  const control = html`
    <input
      id="${esc(id)}"
      type="text"
      inputmode="${esc(entero ? 'numeric' : 'decimal')}"
      autocomplete="off"
      value="${esc(typeof valor === 'number' && decimales ? valor.toFixed(decimales).replace('.', ',') : enCampo(valor))}"
      placeholder="${esc(ejemplo)}"
    >
  `;
  const signo = html`
    <button
      type="button"
      class="btn mini suave"
      aria-label="Cambiar el signo"
      ${toque('cambiar-signo', { id })}
    >
      ±
    </button>
  `;
  return campo(
    id,
    etiqueta,
    unidad || conSigno
      ? html`
        <div class="con-unidad">
          ${control}
          ${unidad && html`<span>${esc(unidad)}</span>`}
          ${conSigno && signo}
        </div>
      `
      : control,
    ayuda,
  );
};

/** The minus that keypads lack. */
export function cambiarSigno({ id }: Ctx) {
  const campo = document.getElementById(id ?? '') as HTMLInputElement | null;
  if (!campo) return;
  campo.value = /^[-−]/.test(campo.value) ? campo.value.slice(1) : `-${campo.value}`;
  campo.focus();
}

export interface CampoAnadir {
  id: string;
  /** What one adds: "Añadir un producto". */
  texto: string;
  accion: string;
  /** More ways in, before the plus: a barcode. */
  otros?: Html;
}
/** The field at the head of a list that is filled by typing. It must outlive repaints: put it in fixed markup. */
export const campoAnadir = ({ id, texto, accion, otros }: CampoAnadir): Html =>
  html`
    <div class="anadir">
      <input
        type="text"
        id="${esc(id)}"
        autocomplete="off"
        enterkeyhint="done"
        placeholder="${esc(texto)}"
        aria-label="${esc(texto)}"
      >
      ${otros}
      <button type="button" class="btn-ico" data-accion="${esc(accion)}" aria-label="Añadir">
        ${ico('mas', { tam: 22 })}
      </button>
    </div>
  `;

export interface CampoContador {
  id: string;
  etiqueta: string;
  valor: number;
  min?: number;
  max?: number;
}
/** A small whole number in a form: counted with taps, without a keyboard. Read it with `numeroDe`. */
export const campoContador = ({ id, etiqueta, valor, min = 1, max = 99 }: CampoContador): Html => {
  const paso = (icono: string, texto: string, d: number) => html`
    <button type="button" aria-label="${esc(texto)}" ${toque('contar', { id, d: String(d) })}>
      ${ico(icono, { tam: 18 })}
    </button>
  `;
  return fila(esc(etiqueta), {
    mandos: html`
      <div class="contador">
        ${paso('menos', `Menos: ${etiqueta}`, -1)}
        <input
          id="${esc(id)}"
          type="text"
          inputmode="numeric"
          autocomplete="off"
          aria-label="${esc(etiqueta)}"
          data-min="${min}"
          data-max="${max}"
          value="${esc(valor)}"
        >
        ${paso('mas', `Más: ${etiqueta}`, 1)}
      </div>
    `,
  });
};

/** A switch in a form: it is flipped with a tap, and stays so until the form is saved. Read it with `encendido`. */
export const campoInterruptor = (id: string, on: boolean, nombre: string, de: string, icono?: Html): Html =>
  filaInterruptor(html`id="${esc(id)}" ${toque('conmutar')}`, on, nombre, de, icono);

/** One more or less in a counter of a form. */
export function contar({ id, d }: Ctx) {
  const campo = document.getElementById(id ?? '') as HTMLInputElement | null;
  if (!campo) return;
  const { min, max } = campo.dataset;
  const nuevo = (leerNumero(campo.value) ?? Number(min)) + Number(d);
  campo.value = String(Math.min(Number(max), Math.max(Number(min), nuevo)));
}
