// Another document takes the place of the one in use: an imported file, an automatic copy, the account.

import { type Documento, documentoDe, enEsteMovil, guardarDondeQuepa, pareceSano } from '../estado';
import { anotar } from '../nucleo/registro';
import { arrancar, empiezaLimpio } from './arranque';
import { relevar, usa } from './enUso';
import { hayFallo } from './fallo';
import { guardar, guardarSinSubir, guardarYa } from './guardado';
import { cerrarHoja } from './hoja';
import { ponerS, S } from './mundo';
import { ponerseAlDia } from './pestanas';
import type { Clave } from './pila';
import { renderTodo } from './pintar';
import { quedarseFicheros } from './sueltos';
import { aplicarTema } from './tema';
import { toast } from './toast';
import { vecinos } from './vecinos';

/** What the clouds note about themselves: whoever changes something there that shows paints it. */
const NOTAS: readonly Clave[] = ['cuenta', 'hogar'];

/**
 * The one door by which a cloud changes the document: what it brings is merged into the document of this moment, and
 * saved with it. `une` gives a new document, which may share what did not change, or the same one when there is nothing
 * new. It counts as no change of the user's, and nothing goes up because of it. False, with everything as it was, when the
 * result does not hold together.
 */
export function fundir(une: (S: Documento) => Documento): boolean {
  void ponerseAlDia();
  const anterior = S;
  try {
    const unido = une(anterior);
    if (unido === anterior) return true;
    const doc = documentoDe(unido);
    if (!pareceSano(doc)) throw new Error('lo que llega de la nube no se sostiene');
    const claves = Object.keys(doc) as Clave[];
    const soloNotas = claves.every(clave => unido[clave] === anterior[clave] || NOTAS.includes(clave));
    if (soloNotas) ponerS(doc);
    else relevar(doc);
  } catch (error) {
    anotar('nube:fundir', error);
    if (S !== anterior) usa(anterior);
    return false;
  }
  guardarSinSubir();
  // Whoever leaves may end the app at once: a cloud must never know of a change what this device has forgotten.
  if (document.hidden) guardarYa();
  return true;
}

const noCabe = () => toast('No he podido guardar los cambios', { grave: true });

/**
 * Puts an accepted document in the place of the one in use, and saves it; true once it is there. Fails, or says that
 * there is no room, with everything as it was before.
 */
export async function adoptar(copia: Documento, hecho: string): Promise<boolean> {
  const doc = enEsteMovil(copia, S);
  if (hayFallo()) {
    // Half of the app never started: it starts again from the new document.
    if (!(await guardarDondeQuepa(doc))) {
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
    if (!(await guardarDondeQuepa(doc))) {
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
