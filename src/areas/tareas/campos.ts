// Reading the fields of a task's sheets.

import { $, numeroDe } from '../../cascara';

export const elegido = (id: string): string =>
  $<HTMLInputElement | HTMLSelectElement>(`#${id}`)?.value.trim() ?? '';

/** Whole minutes from 1 to 240; null for an empty field or none at all. */
export function minutosDe(id: string): number | null {
  const minutos = numeroDe(id);
  return minutos ? Math.min(240, Math.max(1, Math.round(minutos))) : null;
}
