// The doors to the assistant. While there is none, they are not there either.

import { boton, chip, toque } from '../../cascara';
import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';
import { sugerenciasAsistente } from './datos';
import { asistenteListo } from './estado';

const preguntar = (texto: Html, pregunta: string): Html =>
  chip(texto, toque('as-desde-hoy', { id: pregunta }));

export const chipPreguntar = (pregunta: string): Html =>
  asistenteListo()
    ? html`<div class="chips">${preguntar(html`${ico('info', { tam: 16 })}Pregúntale a esto`, pregunta)}</div>`
    : NADA;

export function tarjetaAsistenteHoy(): Html {
  if (!asistenteListo()) return NADA;
  const preguntas = sugerenciasAsistente().slice(0, 3);
  return html`
    <section class="card">
      <h3>${ico('info', { tam: 20 })}Preguntar</h3>
      ${
        preguntas.length
          ? html`<div class="chips">${preguntas.map(una => preguntar(esc(una), una))}</div>`
          : html`<p class="hint">Pregunta lo que quieras sobre lo que la app sabe.</p>`
      }
      ${boton('Abrir el asistente', toque('abrir-asistente'), { clase: 'suave' })}
    </section>
  `;
}
