// What a screen shows while it has nothing, or not yet; and where it takes something new.

import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import { boton } from './mandos';

/** Nothing yet: what will stand here, and the button that begins it. */
export const vacio = (
  icono: string,
  titulo: string,
  texto: Html | '' = '',
  boton: Html | '' | false = '',
): Html =>
  html`<div class="vacio">${ico(icono)}<h3>${esc(titulo)}</h3>${texto && html`<p>${texto}</p>`}${boton}</div>`;

/** Something is on its way, and says what. */
export const cargando = (texto = 'Un momento…'): Html =>
  html`
    <p class="cargando" role="status"><span aria-hidden="true"><i></i><i></i><i></i></span>${esc(texto)}</p>
  `;

/** The screen's one "add": it floats within reach of the thumb. Write it first in the screen. */
export const botonAnadir = (texto: string, tap: Html): Html =>
  html`
    <button type="button" class="btn flota" ${tap}>
      ${ico('mas', { tam: 20 })}
      <span>${esc(texto)}</span>
    </button>
  `;

/** The buttons of a form: they stay in view at its foot. */
export const pieFijo = (botones: Html): Html => html`<div class="pie-fijo">${botones}</div>`;

/** The one button of a form that is only saved. */
export const botonGuardar = (tap: Html, texto = 'Guardar'): Html => pieFijo(boton(texto, tap));

/** Takes away what a form shows: last in it, before `pieFijo`. */
export const botonQuitar = (texto: string, tap: Html): Html => boton(texto, tap, { clase: 'ghost' });

/** How what comes due is coloured, the same for a reminder, a plant or a car. */
export const claseVence = ({ estado }: { estado: string }): Html =>
  esc(estado === 'urgente' ? 'urge' : estado === 'pronto' ? 'pronto' : '');
