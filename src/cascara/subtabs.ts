// The strips that part a tab, or a place within it.

import { esc } from '../nucleo/formato';
import { type Html, html } from '../nucleo/html';
import type { Panel, Tira } from './area';
import { V } from './mundo';

export const SUB_POR_DEFECTO: Partial<Record<Panel, string>> = {
  salud: 'cuerpo',
  casa: 'cocina',
  hoy: 'hoy',
  finanzas: 'dinero',
};

/** The half of a tab that is in view; nothing for the map. */
export const subActual = (panel: Panel): string | undefined => V.sub[panel as Tira] ?? SUB_POR_DEFECTO[panel];

/** A strip of sub-tabs (`data-t`). Its taps need a row in the area's `grupos`. */
export function subtabs(
  id: string,
  pares: readonly (readonly [valor: string, texto: string])[],
  activa: string,
  { etiqueta = '', nivel = 1 }: { etiqueta?: string; nivel?: 1 | 2 } = {},
): Html {
  const botones = pares.map(([valor, texto]) => {
    const es = valor === activa;
    return html`
      <button
        type="button"
        role="tab"${es && html` class="on"`}
        aria-selected="${esc(es)}"
        data-t="${esc(valor)}"
      >
        ${esc(texto)}
      </button>
    `;
  });
  return html`
    <div
      class="subtabs${nivel === 2 && esc(' nivel-2')}"
      id="${esc(id)}"
      role="tablist"${etiqueta && html` aria-label="${esc(etiqueta)}"`}
    >
      ${botones}
    </div>
  `;
}
