// Passes, sign-out and deletion go one at a time, in all tabs of a browser.

import { guardarYa, ponerseAlDia } from '../../cascara';
import { enFila } from '../../nucleo/deUnaEnUna';

/** Without locks (an old web view has no second tab) they queue up here. */
const enCola = enFila();

/**
 * Waits for the account's turn and keeps it until `fn` is done, which begins with what the other tabs have saved, and
 * leaves them what it did. Never ask for it from within a turn: it would wait for itself.
 */
export function enTurno<T>(fn: () => Promise<T>): Promise<T> {
  const turno = async () => {
    await ponerseAlDia();
    try {
      return await fn();
    } finally {
      guardarYa();
    }
  };
  return navigator.locks ? navigator.locks.request('olva-cuenta', turno) : enCola(turno);
}
