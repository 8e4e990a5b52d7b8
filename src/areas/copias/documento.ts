// Every way in for a whole document that is not the stored one: an imported file, an automatic copy.

import {
  aplicarTema,
  arrancar,
  cerrarHoja,
  empiezaLimpio,
  guardar,
  hayFallo,
  invalidar,
  PANTALLAS,
  ponerS,
  rehacerDerivados,
  renderTodo,
  S,
  toast,
  vecinos,
} from '../../cascara';
import { type Documento, documentoDe, guardarEstado, pareceSano, S_VACIO } from '../../estado';

/** Fewer than these of our keys, and it is some other program's file. */
const CLAVES_PROPIAS = 3;

/** What was read, as a document of today; null when it is not one of ours or does not hold together. */
export function aceptar(leido: unknown): Documento | null {
  if (typeof leido !== 'object' || leido === null || Array.isArray(leido)) return null;
  const propias = Object.keys(S_VACIO()).filter(clave => Object.hasOwn(leido, clave));
  if (propias.length < CLAVES_PROPIAS) return null;
  const doc = documentoDe(leido);
  return pareceSano(doc) ? doc : null;
}

function usa(doc: Documento) {
  ponerS(doc);
  rehacerDerivados();
}

const noCabe = () => toast('No he podido guardar los cambios', { grave: true });

/**
 * Puts an accepted document in the place of the one in use. Fails, or says that there is no room, with
 * everything as it was before.
 */
export async function adoptar(doc: Documento, hecho: string) {
  if (hayFallo()) {
    // Half of the app never started: it starts again from the new document.
    if (!guardarEstado(doc)) {
      noCabe();
      return;
    }
    cerrarHoja();
    await arrancar();
    if (!hayFallo()) toast(hecho);
    return;
  }
  const anterior = S;
  try {
    usa(doc);
    // An old copy brings an old week; and a plan that is broken shows here, not at the next start.
    if (!empiezaLimpio()) vecinos.aseguraSemana?.();
    if (!guardarEstado(doc)) {
      usa(anterior);
      noCabe();
      return;
    }
  } catch (error) {
    usa(anterior);
    throw error;
  }
  guardar();
  cerrarHoja();
  aplicarTema();
  renderTodo();
  invalidar(...PANTALLAS);
  toast(hecho);
}
