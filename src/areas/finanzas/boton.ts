import { botonAnadir, hayAccion, toque } from '../../cascara';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';

/** A wide button; nothing while nobody does what it says. */
export const boton = (accion: string, texto: string, clase = 'btn suave ancho'): Html =>
  hayAccion(accion)
    ? html`<button type="button" class="${esc(clase)}" ${toque(accion)}>${esc(texto)}</button>`
    : NADA;

/** What one comes to the money for most often. */
export const apuntarGasto = (): Html => botonAnadir('Apuntar un gasto', toque('gasto-rapido-abrir'));
