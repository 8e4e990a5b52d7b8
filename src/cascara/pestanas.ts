// Two tabs, or the installed app and a tab, share one document.

import { CLAVE, deOtraPestana } from '../estado';
import { guardar, guardarYa, hayPorGuardar } from './guardado';
import { hayDatos, ponerS, S } from './mundo';
import { relevar } from './relevo';

/**
 * Takes in what another tab has saved. What was changed here and not saved yet stays, and so does an open sheet. True
 * when this tab now holds something that the others do not have.
 */
export function tomarLoAjeno(): boolean {
  const otra = S && deOtraPestana(S, hayPorGuardar());
  if (!otra) return false;
  if (otra === 'borrado') {
    location.reload();
    return false;
  }
  if (hayDatos()) relevar(otra.doc);
  else ponerS(otra.doc);
  return otra.conAlgoMas;
}

/** The same, and the others hear of it at once. */
export function ponerseAlDia() {
  if (!tomarLoAjeno()) return;
  guardar();
  guardarYa();
}

export const escucharPestanas = () =>
  addEventListener('storage', ({ key }) => {
    if (key === CLAVE || key === null) ponerseAlDia();
  });
