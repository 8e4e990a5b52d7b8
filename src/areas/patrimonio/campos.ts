// The fields of the wealth sheets, and what is typed into them.

import { escrito, grave, numeroDe } from '../../cascara';
import { esDia, hoyISO } from '../../nucleo/fechas';
import { redondeoA } from '../../nucleo/redondeo';
import { type Centimos, centimos } from '../../nucleo/tipos/dinero';

export const diaEscrito = (id: string): string | null => (esDia(escrito(id)) ? escrito(id) : null);

/** Refuses a day that has not come: the field's own limit does not stop a typed one. */
export function esFuturo(id: string): boolean {
  if ((diaEscrito(id) ?? '') <= hoyISO()) return false;
  grave('Ese día todavía no ha llegado', id);
  return true;
}

/** The whole cents of an amount typed in euros; null for none. */
export function centsEscritos(id: string): Centimos | null {
  const euros = numeroDe(id);
  return euros === null ? null : centimos(redondeoA(euros * 100, 0));
}
