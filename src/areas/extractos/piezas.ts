// What the previews of every kind of document show alike.

import { fila, icoSeguro, lista, plegable } from '../../cascara';
import { ico } from '../../iconos';
import { categoriza } from '../../nucleo/dinero/finanzas';
import { conceptoLimpio } from '../../nucleo/documentos/extracto';
import { fechaClara } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Movimiento } from '../../nucleo/tipos/dinero';
import { catsGasto, fin, importe, nombreSub, subDe } from '../finanzas/servicios';

export const aviso = (texto: Html | string): Html =>
  html`
    <div class="nota">
      ${ico('aviso', { tam: 20 })}
      <span>${typeof texto === 'string' ? esc(texto) : texto}</span>
    </div>
  `;
export const nota = (texto: Html): Html =>
  html`<div class="nota">${ico('info', { tam: 20 })}<span>${texto}</span></div>`;

export const largo = (dia: string): string => fechaClara(dia, undefined, { larga: true });
/** One end of a range of days. */
export const extremo = (dia: string): string => fechaClara(dia, undefined, { tramo: true });
export const delAl = (desde: string, hasta: string): string => `del ${extremo(desde)} al ${extremo(hasta)}`;

/** "· 3 ya estaban", when there are any. */
export const yaEstaban = (n: number): string => (n ? ` · ${cuantos(n, 'ya estaba', 'ya estaban')}` : '');

/** What was left out, with the first of it. */
export const filaIlegibles = (lineas: readonly string[]): Html | false =>
  lineas.length > 0 &&
  fila(esc(cuantos(lineas.length, 'línea que no he sabido leer', 'líneas que no he sabido leer')), {
    detalle: esc(lineas.slice(0, 2).join(' · ').slice(0, 90)),
  });

const VISTOS = 8;

type Leido = Pick<Movimiento, 'fecha' | 'concepto' | 'cents'>;
/** The first movements that would come in, each where it would go. */
export function primeros(entran: readonly Leido[]): Html {
  const cats = catsGasto();
  const quedan = entran.length - VISTOS;
  return html`
    ${lista(
      entran.slice(0, VISTOS).map(m => {
        const { sub } = categoriza(m, fin().reglas, cats);
        return fila(esc(conceptoLimpio(m.concepto ?? '')), {
          guia: icoSeguro(subDe(sub)?.icono, { tam: 20 }),
          detalle: esc(`${fechaClara(m.fecha)} · ${nombreSub(sub)}`),
          fin: importe(m.cents),
        });
      }),
    )}
    ${quedan > 0 && html`<p class="hint">Y ${quedan} más.</p>`}
  `;
}

/** For whoever has no file, or one that cannot be opened here. Read it from the field `…-texto`. */
export const pegarTexto = (id: string, que: string, ejemplo: string, abierto = false): Html =>
  plegable({
    clave: `${id}-pegar`,
    etiqueta: '…o pegar el texto a mano',
    abierto,
    html: html`
      <textarea id="${esc(id)}-texto" rows="6" aria-label="${esc(que)}" placeholder="${esc(ejemplo)}"></textarea>
    `,
  });
