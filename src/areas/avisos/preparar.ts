// What the phone has to know before a notice can ring: the channels, and the buttons.

import { tiposDeAccion } from '../../nucleo/avisos/botones';
import { CANALES } from '../../nucleo/avisos/familias';
import { conTiempo } from '../../nucleo/conTiempo';
import { anotarUnaVez } from '../../nucleo/registro';
import type { Avisos } from '../../plataforma';

export const ESPERA = 4000;
const NADIE = Symbol('no contesta');

/** One call that never answers must not stop all that come after it. */
export async function contesta<T>(llamada: Promise<T>): Promise<T> {
  const dicho = await conTiempo(llamada, ESPERA, NADIE);
  if (dicho === NADIE) throw new Error('los avisos del móvil no contestan');
  return dicho as T;
}

let preparado = false;
/** The channels and the buttons, once. The kitchen's channel is its timers' business. */
export async function prepararAvisos(avisos: Avisos) {
  if (preparado) return;
  let bien = true;
  const intenta = async (donde: string, hace: () => Promise<unknown>) => {
    try {
      await hace();
    } catch (error) {
      anotarUnaVez(donde, error);
      bien = false;
    }
  };
  await intenta('canales', async () => {
    for (const canal of CANALES) if (canal.id !== 'olva-cocina') await contesta(avisos.createChannel(canal));
  });
  await intenta('acciones-avisos', () => contesta(avisos.registerActionTypes({ types: tiposDeAccion() })));
  preparado = bien;
}
