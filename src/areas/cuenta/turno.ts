// Passes, sign-out and deletion go one at a time, in all tabs of a browser.

let ultimo: Promise<unknown> = Promise.resolve();

/** Without locks (an old web view has no second tab) they queue up here. */
function enCola<T>(fn: () => Promise<T>): Promise<T> {
  const turno = ultimo.then(fn);
  ultimo = turno.catch(() => {});
  return turno;
}

/** Waits for the account's turn and keeps it until `fn` is done. Never ask for it from within a turn: it would wait for itself. */
export const enTurno = <T>(fn: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request('olva-cuenta', fn) : enCola(fn);
