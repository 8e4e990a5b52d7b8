// Two tabs, or the installed app and a tab, share one document.

import { CLAVE, CLAVE_LEJOS, loQueLlegaTarde } from '../estado';
import { hayBienvenida } from './atras';
import { guardar, guardarYa, tomarLoAjeno, tomarLoLejano } from './guardado';
import { S } from './mundo';

function contar(algoMas: boolean) {
  if (!algoMas) return;
  guardar();
  guardarYa();
}

/** Takes in what there is, and the others hear at once of what they lack. */
export async function ponerseAlDia() {
  // While it starts it has nothing to join that with: it looks again once it has.
  if (!S) return;
  contar(tomarLoAjeno());
  contar(await tomarLoLejano());
}

/** Takes in what the others wrote during the start, and what was written last, where the disk was too slow for it. */
export async function tomarLoTardio() {
  await ponerseAlDia();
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
