import { fila } from '../../cascara';
import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';

/** One row of an index. */
export type FilaIndice = readonly [
  /** A stacked screen, or "!" and an action. */
  destino: string,
  icono: string,
  etiqueta: string,
  resumen: string,
  /** Only what is really pressing carries a dot. */
  punto?: 'verde' | 'ambar' | 'gris' | 'rojo' | '',
  familia?: 'casa' | 'vida' | '',
  /** Nothing recorded there yet. */
  vacia?: boolean,
];

/** The rows of the settings and of the map, one button each. */
export const filasIndice = (filas: readonly FilaIndice[]): Html =>
  html`
    ${filas.map(([destino, icono, etiqueta, resumen, punto, familia, vacia]) => {
      const al = destino.startsWith('!')
        ? html`data-accion="${esc(destino.slice(1))}"`
        : html`data-pantalla="${esc(destino)}"`;
      return fila(esc(etiqueta), {
        tap: al,
        guia: ico(icono, { tam: 20 }),
        detalle: html`${punto && html`<i class="punto ${esc(punto)}"></i>`}${esc(resumen)}`,
        abre: !vacia,
        clase: [familia, vacia && 'vacia'].filter(Boolean).join(' '),
      });
    })}
  `;
