// Figures beside what they tell.

import { esc } from '../../nucleo/formato';
import { type Html, html, NADA } from '../../nucleo/html';

/** One of a few small figures that stand side by side in `datos`. */
export const dato = (valor: Html, que: string): Html =>
  html`<div class="dato"><b>${valor}</b><small>${esc(que)}</small></div>`;

export interface CabeceraDato {
  ultimo: number | null;
  media?: number | null;
  fmt?: (valor: number) => string;
  etMedia?: string;
  urg?: boolean;
}
/** The figure at the head of a chart: where it stands now, and what is usual. */
export const cabeceraDato = ({
  ultimo,
  media = null,
  fmt = String,
  etMedia = 'de media',
  urg = false,
}: CabeceraDato): Html =>
  ultimo === null
    ? NADA
    : html`
      <span class="fila-f">
        <b class="importe${urg && esc(' urge')}">${esc(fmt(ultimo))}</b>
        ${media !== null && html`<small>${esc(fmt(media))} ${esc(etMedia)}</small>`}
      </span>
    `;
