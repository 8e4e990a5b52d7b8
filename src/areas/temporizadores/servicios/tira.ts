// The strip above the tab bar, on every screen while a timer exists.

import { pon, toque, V } from '../../../cascara';
import { ico } from '../../../iconos';
import { elQueAntesAcaba, formato, restante, vencido } from '../../../nucleo/cocina/temporizador';
import { esc } from '../../../nucleo/formato';
import { type Html, html, NADA } from '../../../nucleo/html';
import type { Temporizador } from '../../../nucleo/tipos/casa';
import { detalleDe, nombreDe, temporizadores } from './lista';

/** A live figure: the tick keeps it. */
export const cifraViva = (t: Temporizador, ahora = Date.now()): Html =>
  html`
    <span class="reloj${vencido(t, ahora) && esc(' vencido')}" data-temp-id="${esc(t.id)}">
      ${esc(formato(restante(t, ahora)))}
    </span>
  `;

/** "Vale" to one that rings, "Parar" to one that runs. */
export const textoParar = (t: Temporizador, ahora = Date.now()): string =>
  vencido(t, ahora) ? 'Vale' : 'Parar';

const mando = (texto: string, tap: Html, etiqueta = texto): Html =>
  html`<button type="button" aria-label="${esc(etiqueta)}" ${tap}>${esc(texto)}</button>`;

function tira(t: Temporizador, cuantos: number, ahora: number): Html {
  const datos = { id: String(t.id) };
  const nombre = nombreDe(t);
  const detalle = detalleDe(t);
  const corre = t.tipo === 'cuenta' && !vencido(t, ahora);
  return html`
    <button
      type="button"
      aria-label="${esc(`${corre ? 'Cambiar el tiempo de' : 'Ir a'} ${nombre}`)}"
      ${toque(corre ? 'temp-ajustar' : 'temp-ir', datos)}
    >
      ${ico('reloj', { tam: 20 })}
      <span class="que"><span>${esc(nombre)}</span>${detalle && html`<small>${esc(detalle)}</small>`}</span>
      ${cifraViva(t, ahora)}
    </button>
    ${cuantos > 1 && mando(`${cuantos - 1} más`, toque('temp-todos'), `${cuantos - 1} más: todos los temporizadores`)}
    ${t.tipo === 'cuenta' && mando('+1 min', toque('temp-mas', datos))}
    ${mando(textoParar(t, ahora), toque('temp-parar', datos))}
  `;
}

export function pintarTira(ahora = Date.now()) {
  const caja = document.getElementById('tira-temp');
  if (!caja) return;
  const lista = temporizadores();
  const t = elQueAntesAcaba(lista, ahora);
  const acabado = !!t && vencido(t, ahora);
  const firma = t ? [t.id, lista.length, Number(acabado), t.tipo, t.inicio].join('|') : '';
  if (firma && firma === V.tiraDe) return;
  V.tiraDe = firma;
  if (!t && caja.hidden) return;
  pon(caja, t ? tira(t, lista.length, ahora) : NADA);
  caja.hidden = !t;
  caja.classList.toggle('acabado', acabado);
  document.documentElement.classList.toggle('con-tira', !!t);
}
