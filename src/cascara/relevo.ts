// Another document takes the place of the one in use: an imported file, an automatic copy, another tab, the account.

import { type Documento, guardarEstado } from '../estado';
import { arrancar, empiezaLimpio } from './arranque';
import { rehacerDerivados } from './derivados';
import { hayFallo } from './fallo';
import { guardar } from './guardado';
import { cerrarHoja } from './hoja';
import { ponerS, S } from './mundo';
import { cerrarPaso } from './pila';
import { renderTodo } from './pintar';
import { quedarseFicheros } from './sueltos';
import { aplicarTema } from './tema';
import { toast } from './toast';
import { vecinos } from './vecinos';

/** Puts a document in use, with all that hangs on it, and paints nothing yet. */
function usa(doc: Documento) {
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

const noCabe = () => toast('No he podido guardar los cambios', { grave: true });

/**
 * Puts an accepted document in the place of the one in use, and saves it; true once it is there. Fails, or says that
 * there is no room, with everything as it was before.
 */
export async function adoptar(doc: Documento, hecho: string): Promise<boolean> {
  if (hayFallo()) {
    // Half of the app never started: it starts again from the new document.
    if (!guardarEstado(doc)) {
      noCabe();
      return false;
    }
    cerrarHoja();
    await arrancar();
    if (!hayFallo()) toast(hecho);
    return !hayFallo();
  }
  const anterior = S;
  quedarseFicheros();
  try {
    usa(doc);
    // An old copy brings an old week; and a plan that is broken shows here, not at the next start.
    if (!empiezaLimpio()) vecinos.aseguraSemana?.();
    if (!guardarEstado(doc)) {
      usa(anterior);
      noCabe();
      return false;
    }
  } catch (error) {
    usa(anterior);
    throw error;
  }
  guardar();
  cerrarHoja();
  aplicarTema();
  renderTodo();
  toast(hecho);
  return true;
}
