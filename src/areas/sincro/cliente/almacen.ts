// What the copy needs to remember on this device: the versions that it agreed on with the cloud and, in a browser, the
// files themselves.

import { anotarUnaVez } from '../../../nucleo/registro';
import { baseDatos } from '../../../plataforma';

export type Caja = 'base' | 'ficheros';
export interface Almacen {
  leer(caja: Caja, clave: string): Promise<unknown>;
  guardar(caja: Caja, clave: string, valor: unknown): Promise<void>;
  borrar(caja: Caja, clave: string): Promise<void>;
  claves(caja: Caja): Promise<string[]>;
}

const NOMBRE = 'olva-sincro';
const base = baseDatos(NOMBRE, 'base', 'ficheros');

async function enCaja<T>(caja: Caja, modo: IDBTransactionMode, hace: (de: IDBObjectStore) => IDBRequest<T>) {
  const obra = (await base()).transaction(caja, modo);
  const pide = hace(obra.objectStore(caja));
  return new Promise<T>((bien, mal) => {
    obra.oncomplete = () => bien(pide.result);
    obra.onabort = () => mal(obra.error);
  });
}

/** Where the browser keeps nothing, what is agreed on is forgotten with the page: the next pass then removes nothing. */
const enMemoria: Record<Caja, Map<string, unknown>> = { base: new Map(), ficheros: new Map() };
async function oEnMemoria<T>(pide: () => Promise<T>, siNo: () => T): Promise<T> {
  try {
    return await pide();
  } catch (error) {
    anotarUnaVez('sincro:almacen', error);
    return siNo();
  }
}

export const almacenNavegador: Almacen = {
  leer: (caja, clave) =>
    oEnMemoria(
      async () => (await enCaja(caja, 'readonly', de => de.get(clave))) ?? enMemoria[caja].get(clave),
      () => enMemoria[caja].get(clave),
    ),
  guardar: (caja, clave, valor) =>
    oEnMemoria(
      async () => void (await enCaja(caja, 'readwrite', de => de.put(valor, clave))),
      () => void enMemoria[caja].set(clave, valor),
    ),
  async borrar(caja, clave) {
    enMemoria[caja].delete(clave);
    await oEnMemoria(
      async () => void (await enCaja(caja, 'readwrite', de => de.delete(clave))),
      () => {},
    );
  },
  claves: caja =>
    oEnMemoria(
      async () => {
        const guardadas = await enCaja(caja, 'readonly', de => de.getAllKeys());
        return [...new Set([...guardadas.map(String), ...enMemoria[caja].keys()])];
      },
      () => [...enMemoria[caja].keys()],
    ),
};

/** Fails where there is no room: a file in the page's memory alone is not kept. */
export const guardarFichero = async (ruta: string, bytes: Uint8Array): Promise<void> =>
  void (await enCaja('ficheros', 'readwrite', de => de.put(bytes, ruta)));

/** Removes all of it, of every account. */
export const borrarAlmacen = () =>
  new Promise<void>(listo => {
    for (const caja of Object.values(enMemoria)) caja.clear();
    const pide = indexedDB.deleteDatabase(NOMBRE);
    // One that another tab holds on to goes when that one lets go.
    pide.onsuccess = pide.onerror = pide.onblocked = () => listo();
  });
