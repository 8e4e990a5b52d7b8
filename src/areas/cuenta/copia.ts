// The encrypted copy of everything takes part in what the account does, without the account knowing it.

import type { Html } from '../../nucleo/html';

export interface CopiaCompleta {
  /** Whether it is on in this device: the readable profile then neither goes up nor comes down. */
  activa(): boolean;
  /** After each pass over the account's own documents. It takes its own turn (`enTurno`). */
  pasar(): Promise<void>;
  /** Ends at once what is on its way: the account is about to go. */
  parar(): void;
  /** During sign-out and deletion, with a token still there and within their turn. */
  alSalir(): Promise<void>;
  /** Deletes what the bridge keeps; fails when it could not. */
  alBorrar(): Promise<void>;
  /** For who begins with an empty home here: whatever it kept on this device goes, of any account. */
  alVaciar(): Promise<void>;
  /** Its part of the account's card. */
  bloque(): Html;
}

export let copia: CopiaCompleta | undefined;
export const sumarCopia = (suya: CopiaCompleta) => {
  copia = suya;
};
