// The document in use, and what changes with it.

import type { Documento } from '../estado';
import { rehacerDerivados } from './derivados';
import { ponerS } from './mundo';
import { cerrarPaso } from './pila';
import { renderTodo } from './pintar';
import { aplicarTema } from './tema';
import { vecinos } from './vecinos';

/** Puts a document in use, with all that hangs on it, and paints nothing yet. */
export function usa(doc: Documento) {
  // What the last change did is told by the document that it was done to.
  cerrarPaso();
  ponerS(doc);
  rehacerDerivados();
}

/** The same, and on the screen. An open sheet stays as it is: someone may be typing into it. */
export function relevar(doc: Documento) {
  usa(doc);
  void vecinos.programarAvisos?.();
  aplicarTema();
  renderTodo();
}
