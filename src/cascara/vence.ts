// What is about to be missed, as the areas tell it: Today lists it, the phone's widget names the first.

import type { Html } from '../nucleo/html';

export interface Vence {
  nombre: string;
  icono: string | undefined;
  /** It is today. */
  lleno?: boolean;
  /** Days left; what has no date comes last. */
  dias: number | null;
  /** When, in the colour of its urgency. */
  plazo: string;
  estado?: string;
  nota?: string;
  botones?: readonly (readonly [texto: string, tap: Html])[];
  /** All of it in the widget's words; without them it stays in Today. */
  urge?: string;
}

export interface GrupoVence {
  grupo: string;
  icono: string;
  cosas: () => readonly Vence[];
}

export const VENCE: GrupoVence[] = [];
