// Two tabs, or the installed app and a tab, share one document.

import { CLAVE_VEZ, deOtraPestana } from '../estado';
import { guardar, hayPorGuardar } from './guardado';
import { hayDatos, ponerS, S } from './mundo';
import { relevar } from './relevo';

/** Takes in what another tab has saved. What was changed here and not saved yet stays, and so does an open sheet. */
export function ponerseAlDia() {
  if (!S) return;
  const otra = deOtraPestana(S, hayPorGuardar());
  if (!otra) return;
  if (otra === 'borrado') {
    location.reload();
    return;
  }
  if (hayDatos()) relevar(otra.doc);
  else ponerS(otra.doc);
  if (otra.conAlgoMas) guardar();
}

/** The document is written first, then how many times it was: by then both are there. */
export const escucharPestanas = () =>
  addEventListener('storage', ({ key }) => {
    if (key === CLAVE_VEZ || key === null) ponerseAlDia();
  });
