// The ways of looking at a series of months, and how much of it.

import type { Modo } from './evolucion';

export const ET_MODO: Readonly<Record<Modo, string>> = {
  mes: 'Mes a mes',
  suma12: 'Suma 12 meses',
  media12: 'Media 12 meses',
};
export const MODOS = Object.keys(ET_MODO) as readonly Modo[];

export const modoDe = (modo: string | null | undefined): Modo => MODOS.find(uno => uno === modo) ?? 'mes';

const COLA: Readonly<Record<Modo, string>> = {
  mes: 'mes a mes',
  suma12: 'sumando cada doce meses',
  media12: 'de media al mes',
};
export const tituloModo = (base: string, modo: Modo): string => `${base}, ${COLA[modo]}`;

/** How many months a long chart shows; 0 for all that have data. */
export const VENTANAS_FIN: readonly (readonly [meses: number, nombre: string])[] = [
  [12, '1 año'],
  [24, '2 años'],
  [36, '3 años'],
  [0, 'Todo'],
];
