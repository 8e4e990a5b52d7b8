// Takes one change back out of a document that others have written to since, or brings it into that of another tab.

import { type Contexto, fusionar3 } from '../nucleo/nube/sincro/fusion';
import { AUSENTE } from '../nucleo/nube/sincro/valores';
import type { Documento } from './documento';
import { fotoDe } from './foto';

type Clave = keyof Documento;

function ponJunto(
  S: Documento,
  clave: Clave,
  versiones: readonly unknown[],
  ctx: Omit<Contexto, 'conflictos'>,
) {
  const [base, local, remoto] = versiones.map(x => (x === undefined ? AUSENTE : x));
  const valor = fusionar3(base, local, remoto, [clave], { ...ctx, deshace: true, conflictos: [] });
  if (valor === AUSENTE) delete S[clave];
  else Object.assign(S, { [clave]: fotoDe(valor, S[clave]) });
}

/**
 * Takes back what one change did to a slice, given as it was before and after it, and nothing else: what was before and
 * what is now are joined like the versions of two devices, which both last saw what was after it.
 */
export const revertirTrozo = (S: Documento, clave: Clave, antes: unknown, despues: unknown) =>
  ponJunto(S, clave, [despues, antes, S[clave]], { gana: 'local' });

/**
 * Brings into what another tab has what was changed here since `comun`. Lists keep the order of the other: two tabs that
 * each held to their own would go on telling each other for ever.
 */
export const juntarTrozo = (ajeno: Documento, clave: Clave, comun: unknown, aqui: unknown, aLaVez: boolean) =>
  ponJunto(ajeno, clave, [comun, ajeno[clave], aqui], { gana: 'remoto', aLaVez });
