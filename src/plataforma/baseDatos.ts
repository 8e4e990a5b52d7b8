/** A database of the browser with those boxes in it: opened when it is first asked for, and again where that failed. */
export function baseDatos(nombre: string, ...cajas: string[]): () => Promise<IDBDatabase> {
  let abierta: Promise<IDBDatabase> | undefined;
  const abre = () =>
    new Promise<IDBDatabase>((bien, mal) => {
      const pide = indexedDB.open(nombre, 1);
      pide.onupgradeneeded = () => {
        for (const caja of cajas) pide.result.createObjectStore(caja);
      };
      pide.onsuccess = () => {
        // Another tab may be wiping it.
        pide.result.onversionchange = () => {
          pide.result.close();
          abierta = undefined;
        };
        bien(pide.result);
      };
      pide.onerror = () => mal(pide.error);
    });
  return () =>
    (abierta ??= abre().catch(error => {
      abierta = undefined;
      throw error;
    }));
}
