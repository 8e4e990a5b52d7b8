// Where a device keeps the master key of an account: beside the document, never in it, so that no copy holds it.

import { aB64, type Bytes, deB64 } from '../../../nucleo/nube/cifrado';

export interface Llavero {
  leer(uid: string): Bytes | null;
  /** Not remembered, it is gone when the browser closes. */
  guardar(uid: string, clave: Bytes, recordar: boolean): void;
  olvidar(uid: string): void;
}

const PREFIJO = 'olva-llave:';
const sitios = (): Storage[] => [sessionStorage, localStorage];

/** A storage that refuses keeps nothing: the phrase is asked for again. */
function intenta<T>(fn: () => T): T | null {
  try {
    return fn();
  } catch {
    return null;
  }
}

export const llaveroNavegador: Llavero = {
  leer: uid =>
    intenta(() => {
      const guardada = sitios()
        .map(sitio => sitio.getItem(PREFIJO + uid))
        .find(Boolean);
      return guardada ? deB64(guardada) : null;
    }),
  guardar(uid, clave, recordar) {
    llaveroNavegador.olvidar(uid);
    intenta(() => (recordar ? localStorage : sessionStorage).setItem(PREFIJO + uid, aB64(clave)));
  },
  olvidar(uid) {
    for (const sitio of intenta(sitios) ?? []) intenta(() => sitio.removeItem(PREFIJO + uid));
  },
};

/** Those of all accounts that were ever here, or only what this tab keeps until it is closed. */
export function olvidarLlaves(donde = sitios) {
  for (const sitio of intenta(donde) ?? [])
    for (const clave of Object.keys(sitio)) if (clave.startsWith(PREFIJO)) sitio.removeItem(clave);
}
