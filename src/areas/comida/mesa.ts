// Who else comes to eat.

import { S } from '../../cascara';
import { visitaDe } from '../../nucleo/agenda/eventos';
import { MAX_COMENSALES } from '../../nucleo/comida/raciones';
import { comensales } from './hogar';

/** How many will sit at the table of a date, when they are more than the menu can cook for. */
export function notaMesa(iso: string): string {
  const seran = comensales() + (visitaDe(S.eventos, iso)?.n ?? 0);
  return seran > MAX_COMENSALES ? `Seréis ${seran}: el menú y la lista llegan hasta ${MAX_COMENSALES}` : '';
}
