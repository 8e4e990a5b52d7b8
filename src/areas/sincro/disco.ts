// Where this device keeps the files that the document names: the phone in its private storage, a browser beside what it
// has agreed on with the cloud.

import { b64, deB64, esRutaNuestra, mimeDe, S } from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import type { Bytes } from '../../nucleo/nube/cifrado';
import { ficherosDelEstado } from '../../nucleo/nube/sincro';
import { anotarUnaVez } from '../../nucleo/registro';
import { type Archivos, enApp, movil } from '../../plataforma';
import { almacenNavegador, guardarFichero } from './cliente/almacen';
import { type Disco, traerFichero } from './cliente/ficheros';
import { ctxSincro, sincroActiva } from './contexto';

const enDatos = (path: string) => ({ path, directory: 'DATA' }) as const;

const delMovil = (archivos: Archivos): Disco => ({
  async leer(ruta) {
    try {
      const { data } = await archivos.readFile(enDatos(ruta));
      return new Uint8Array(await deB64(data.replace(/^data:[^,]*,/, ''), '').arrayBuffer());
    } catch {
      return null;
    }
  },
  async escribir(ruta, bytes) {
    await archivos.writeFile({ ...enDatos(ruta), data: await b64(new Blob([bytes])), recursive: true });
  },
  existe: ruta =>
    archivos.stat(enDatos(ruta)).then(
      () => true,
      () => false,
    ),
});

let guardados: Promise<Set<string>> | undefined;
const delNavegador: Disco = {
  leer: async ruta => ((await almacenNavegador.leer('ficheros', ruta)) as Bytes | undefined) ?? null,
  async escribir(ruta, bytes) {
    await guardarFichero(ruta, bytes);
    (await guardados)?.add(ruta);
  },
  async existe(ruta) {
    guardados ??= almacenNavegador.claves('ficheros').then(rutas => new Set(rutas));
    return (await guardados).has(ruta);
  },
};

/** A path may come from a restored copy, or from another device: nothing outside the app's own folders is touched. */
export function discoFicheros(): Disco {
  const disco = enApp() && movil.archivos ? delMovil(movil.archivos) : delNavegador;
  return {
    leer: async ruta => (esRutaNuestra(ruta) ? disco.leer(ruta) : null),
    existe: async ruta => esRutaNuestra(ruta) && disco.existe(ruta),
    async escribir(ruta, bytes) {
      if (!esRutaNuestra(ruta)) throw new Error(`«${ruta}» no es de la app`);
      await disco.escribir(ruta, bytes);
    },
  };
}

const ESPERA = 60_000;

/**
 * A file that this phone lacks, or that this browser may have by now: another device has made it. Null when nobody has
 * it. `alPedirlo` tells that it is not here.
 */
export async function ficheroDeLaNube(ruta: string, alPedirlo?: () => void): Promise<Blob | null> {
  const ctx = ctxSincro();
  if (!ctx || !sincroActiva()) return null;
  const disco = discoFicheros();
  try {
    let bytes = await disco.leer(ruta);
    if (!bytes) {
      alPedirlo?.();
      bytes = await conTiempo(traerFichero(ctx, ruta, disco), ESPERA);
    }
    return bytes && new Blob([bytes], { type: mimeDe(ruta) });
  } catch (error) {
    anotarUnaVez('sincro:fichero', error);
    return null;
  }
}

/** At each start: what nothing names any more. The cloud keeps it for as long as it may be undone. */
export async function barrerFicheros() {
  if (enApp() || !sincroActiva()) return;
  const quedan = new Set(ficherosDelEstado(S));
  for (const ruta of await almacenNavegador.claves('ficheros'))
    if (!quedan.has(ruta)) await almacenNavegador.borrar('ficheros', ruta);
}
