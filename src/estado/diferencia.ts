// Takes one change back out of a document that others have written to since.

import { fusionar3 } from '../nucleo/nube/sincro/fusion';
import { AUSENTE } from '../nucleo/nube/sincro/valores';
import type { Documento } from './documento';
import { fotoDe } from './foto';

/**
 * Takes back what one change did to a slice, given as it was before and after it, and nothing else: what was before and
 * what is now are joined like the versions of two devices, which both last saw what was after it.
 */
export function revertirTrozo(S: Documento, clave: keyof Documento, antes: unknown, despues: unknown) {
  const [base, local, remoto] = [despues, antes, S[clave]].map(x => (x === undefined ? AUSENTE : x));
  const valor = fusionar3(base, local, remoto, [clave], { gana: 'local', deshace: true, conflictos: [] });
  if (valor === AUSENTE) delete S[clave];
  else Object.assign(S, { [clave]: fotoDe(valor, S[clave]) });
}
