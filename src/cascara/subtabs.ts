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
