// Folding blocks.

import { ico } from '../iconos';
import { esc } from '../nucleo/formato';
import { type Html, html, marcado, NADA } from '../nucleo/html';
import type { Ctx, Repintable } from './area';
import { V } from './mundo';
import { $$, icoSeguro } from './pagina';
import { PANTALLAS } from './pantallas';
import { invalidar, trasRepintar } from './pintar';

export const FIBRA_COSTURA: Html = marcado(
  '<span class="costura-fibra" aria-hidden="true"><svg viewBox="0 0 120 8" width="100%" height="8" preserveAspectRatio="none" fill="none" stroke="currentColor" stroke-width="1.2" stroke-linecap="round">' +
    '<path d="M0 1L5.4 1.7 13.6 2.6 21.8 3.2 30 3.5 38.1 3.6 46.4 3.6 54.6 3.4 62.8 3.3 71 3.2 79.2 3.3 87.4 3.6 95.5 4.1 103.7 4.9 111.8 5.9 120 7"/></svg></span>',
);

export interface Plegable {
  /** Unique in the app: the open state hangs on it. */
  clave: string;
  etiqueta: string;
  /** What the body holds, in a few words on the seam itself. */
  resumen?: string;
  /** The body; a long one as a function, which is asked only while it is open. */
  html: Html | '' | (() => Html);
  /** What a press repaints; without it, the stacked screen in front. */
  seccion?: Repintable;
  icono?: string;
  /** How it shows until the user touches it. */
  abierto?: boolean;
}

export interface Costura {
  tap: Html;
  abre: boolean;
  /** Id of the body. */
  id: string;
  etiqueta: Html;
  /** What the body holds, in a few words. */
  resumen?: string;
}
/** The seam alone, for a fold that keeps its own state. */
export const costura = ({ tap, abre, id, etiqueta, resumen = '' }: Costura): Html =>
  html`
    <button type="button" class="hoy-costura" ${tap} aria-expanded="${esc(abre)}" aria-controls="${esc(id)}">
      <span class="et">${etiqueta}</span>
      ${FIBRA_COSTURA}
      <span class="ch${abre && esc(' abierta')}">${ico('adelante', { tam: 16 })}</span>
      ${resumen && html`<span class="que">${esc(resumen)}</span>`}
    </button>
  `;

/** A labelled seam that shows or hides a body; nothing when the body is empty. */
export function plegable({
  clave,
  etiqueta,
  resumen = '',
  html: cuerpo,
  seccion,
  icono = '',
  abierto = false,
}: Plegable): Html {
  if (!cuerpo) return NADA;
  const abre = Object.hasOwn(V.abierto, clave) ? V.abierto[clave] === true : abierto;
  const id = `pleg-${clave.replace(/[^\w-]/g, '-')}`;
  return html`
    ${costura({
      tap: html`data-accion="plegar" data-id="${esc(clave)}"${seccion && html` data-sec="${esc(seccion)}"`}`,
      etiqueta: html`${icono && icoSeguro(icono, { tam: 16 })}${esc(etiqueta)}`,
      abre,
      id,
      resumen,
    })}
    <div id="${esc(id)}"${!abre && esc(' hidden')}>
      ${typeof cuerpo === 'function' ? abre && cuerpo() : cuerpo}
    </div>
  `;
}

/** One card that holds several folding blocks; `ancha` when boards stand in them. */
export function pliegues(trozos: readonly (Html | '' | false | undefined)[], { ancha = false } = {}): Html {
  const llenos = trozos.filter(trozo => !!trozo);
  return llenos.length
    ? html`
      <div class="card pliegues${ancha && esc(' ancha')}">
        ${llenos.map(trozo => html`<div class="pliegue">${trozo}</div>`)}
      </div>
    `
    : NADA;
}

/** The long explanation under a chart: read once, folded from then on. */
export const comoSeLee = (
  clave: string,
  explicacion: Html,
  seccion?: Repintable,
  resumen = 'Qué es cada cosa y cómo acercarte',
): Html =>
  plegable({
    clave: `lee-${clave}`,
    etiqueta: 'Cómo se lee',
    resumen,
    seccion,
    html: html`<p class="hint">${explicacion}</p>`,
  });

/** The action of a seam. */
export function plegar({ b, id }: Ctx) {
  if (!id) return;
  const abre = b.getAttribute('aria-expanded') !== 'true';
  V.abierto[id] = abre;
  // A sheet is not painted again: its folds open where they stand.
  if (b.closest('#hoja')) {
    const cuerpo = b.nextElementSibling as HTMLElement | null;
    b.setAttribute('aria-expanded', String(abre));
    b.querySelector('.ch')?.classList.toggle('abierta', abre);
    if (cuerpo) cuerpo.hidden = !abre;
    return;
  }
  const donde = (b.dataset.sec as Repintable | undefined) ?? PANTALLAS.at(-1);
  if (donde) invalidar(donde);
  if (!abre) return;
  trasRepintar(() =>
    $$('[data-accion="plegar"]')
      .find(costura => costura.dataset.id === id)
      ?.scrollIntoView({ block: 'nearest' }),
  );
}
