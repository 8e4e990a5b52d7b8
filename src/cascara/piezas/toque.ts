import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Ctx } from '../area';

/** The parameters that a control hands to its action. */
export type Parametros = Partial<Pick<Ctx, 'id' | 'iso' | 'h' | 'd' | 'n' | 'k'>>;

/** The attributes of a tap: its action and parameters. */
export const toque = (accion: string, parametros: Parametros = {}): Html =>
  html`
    data-accion="${esc(accion)}"${Object.entries(parametros).map(
      ([nombre, valor]) => valor !== undefined && html` data-${esc(nombre)}="${esc(valor)}"`,
    )}
  `;
