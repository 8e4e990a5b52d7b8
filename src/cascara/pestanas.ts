// Two tabs, or the installed app and a tab, share one document.

import { CLAVE, CLAVE_LEJOS, type DeOtra, deOtraPestana, loDeOtraLejos, loQueLlegaTarde } from '../estado';
import { hayBienvenida } from './atras';
import { guardar, guardarYa, hayPorGuardar } from './guardado';
import { hayDatos, ponerS, S } from './mundo';
import { relevar } from './relevo';

/**
 * Takes in what another tab has saved. What was changed here and not saved yet stays, and so does an open sheet. True
 * when this tab now holds something that the others do not have.
 */
export function tomarLoAjeno(deLejos?: DeOtra): boolean {
  const ajeno = S && deOtraPestana(S, hayPorGuardar(), deLejos);
  if (!ajeno) return false;
  if (ajeno === 'borrado') {
    location.reload();
    return false;
  }
  if (hayDatos()) relevar(ajeno.doc);
  else ponerS(ajeno.doc);
  return ajeno.conAlgoMas;
}

/** The same of a document that has outgrown localStorage: it takes a moment to be read. */
export async function tomarLoLejano(): Promise<boolean> {
  const escrito = await loDeOtraLejos();
  return !!escrito && tomarLoAjeno(escrito);
}

function contar(algoMas: boolean) {
  if (!algoMas) return;
  guardar();
  guardarYa();
}

/** Takes in what there is, and the others hear at once of what they lack. */
export function ponerseAlDia(): Promise<void> {
  contar(tomarLoAjeno());
  return tomarLoLejano().then(contar);
}

/** Takes in what was written last, where the disk was too slow for the start. */
export async function tomarLoTardio() {
  const escrito = await loQueLlegaTarde();
  if (!escrito || !S) return;
  contar(tomarLoAjeno(escrito));
  // It has greeted somebody whom it knows.
  if (hayBienvenida()) location.reload();
}

export const escucharPestanas = () =>
  addEventListener('storage', ({ key }) => {
    if (key === CLAVE || key === CLAVE_LEJOS || key === null) ponerseAlDia();
  });
