// IndexedDB, where the text of the document goes as well: what it calls written is there after a crash.

import { baseDatos } from '../plataforma';

const CAJA = 'documento';

const base = baseDatos('olva', CAJA);

/** Reads one thing after another as they stood at one moment. */
export async function lectura() {
  const caja = (await base()).transaction(CAJA).objectStore(CAJA);
  return <T>(clave: string) =>
    new Promise<T | undefined>((bien, mal) => {
      const pide: IDBRequest<T | undefined> = caja.get(clave);
      pide.onsuccess = () => bien(pide.result);
      pide.onerror = () => mal(pide.error);
    });
}

/** All of them or none. Resolves once they are on the disk. */
export async function escribir(valores: Readonly<Record<string, unknown>>) {
  const obra = (await base()).transaction(CAJA, 'readwrite', { durability: 'strict' });
  for (const [clave, valor] of Object.entries(valores)) obra.objectStore(CAJA).put(valor, clave);
  // Left to itself it would wait for answers that a closing page never gets.
  obra.commit();
  await new Promise<void>((bien, mal) => {
    obra.oncomplete = () => bien();
    obra.onabort = () => mal(obra.error);
  });
}
