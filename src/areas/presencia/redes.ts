// The home's networks, and the phone's watcher of them.

import { modulo, S } from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';

/** A phone that does not answer must not leave a button dead. */
export const MS_MOVIL = 3000;

export const redesDeCasa = (): string[] => S.avisos.ssids ?? [];

/** Adds a network; false when it has no name or is there already. The phone compares them without regard to case. */
export function anadirRed(nombre: string): boolean {
  const red = nombre.trim();
  if (!red || redesDeCasa().some(una => una.toLowerCase() === red.toLowerCase())) return false;
  S.avisos.ssids = [...redesDeCasa(), red];
  return true;
}

/** Starts or stops the watcher as the settings say; false when it did not do as told. Asking again is harmless. */
export async function vigilarCasa(): Promise<boolean> {
  const { presencia } = movil;
  if (!presencia) return false;
  const ssids = redesDeCasa();
  try {
    const orden =
      modulo('presencia') && S.avisos.llegada && ssids.length
        ? presencia.arrancar({ ssids })
        : presencia.parar();
    return await conTiempo(
      orden.then(() => true),
      MS_MOVIL,
      false,
    );
  } catch (error) {
    anotar('presencia:arrancar', error);
    return false;
  }
}

export const sincronizarPresencia = async (): Promise<void> => void (await vigilarCasa());
