import { ico } from '../../iconos';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Pantalla } from '../area';
import { fila, lista } from './filas';

/** One row of an index: it leads to a stacked screen, or runs an action. */
export interface FilaIndice {
  destino: Pantalla | { accion: string };
  icono: string;
  etiqueta: string;
  resumen: string;
  /** Only what is really pressing carries a dot. */
  punto?: 'verde' | 'ambar' | 'gris' | 'rojo' | '';
  familia?: 'casa' | 'vida';
  /** Nothing recorded there yet. */
  vacia?: boolean;
}

/** The rows of the settings and of the map, one button each. */
export const listaIndice = (filas: readonly FilaIndice[]): Html =>
  lista(
    filas.map(({ destino, icono, etiqueta, resumen, punto, familia, vacia }) =>
      fila(esc(etiqueta), {
        tap:
          typeof destino === 'string'
            ? html`data-pantalla="${esc(destino)}"`
            : html`data-accion="${esc(destino.accion)}"`,
        guia: ico(icono, { tam: 20 }),
        detalle: html`${punto && html`<i class="punto ${esc(punto)}"></i>`}${esc(resumen)}`,
        abre: !vacia,
        clase: [familia, vacia && 'vacia'].filter(Boolean).join(' '),
      }),
    ),
  );
