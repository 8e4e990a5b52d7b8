// The files that the document names: photographs, payslips, papers. They go up by themselves, and come down when they
// are looked at or when somebody asks for all of them.

import {
  aadDe,
  type Bytes,
  cifrarBytes,
  descifrarBytes,
  nombreDeFichero,
} from '../../../nucleo/nube/cifrado';
import { ficherosDelEstado } from '../../../nucleo/nube/sincro';
import { anotarUnaVez } from '../../../nucleo/registro';
import { indice } from './bloques';
import { type Contexto, comprobar, FalloPuente, pedir, vaBien } from './contexto';
import { anotarVistos, leerVistos } from './vistos';

/** Where this device keeps its files. */
export interface Disco {
  leer(ruta: string): Promise<Bytes | null>;
  escribir(ruta: string, bytes: Bytes): Promise<void>;
  existe(ruta: string): Promise<boolean>;
}

const TOPE = 120_000;
const aadFichero = ({ uid }: Contexto, id: string) => aadDe(uid, `f:${id}`);

async function subir(ctx: Contexto, clave: Bytes, id: string, bytes: Bytes) {
  const cuerpo = await cifrarBytes(clave, bytes, aadFichero(ctx, id));
  const cabeceras = { 'content-type': 'application/octet-stream' };
  comprobar(await pedir(ctx, `ficheros/${id}`, { metodo: 'PUT', cuerpo, cabeceras, tope: TOPE }), 'fichero');
}

async function bajar(ctx: Contexto, clave: Bytes, id: string): Promise<Bytes> {
  const { bytes } = comprobar(await pedir(ctx, `ficheros/${id}`, { tope: TOPE }), 'fichero');
  return descifrarBytes(clave, bytes, aadFichero(ctx, id));
}

/** One file that this device lacks; null when the bridge lacks it too. */
export async function traerFichero(ctx: Contexto, ruta: string, disco: Disco): Promise<Bytes | null> {
  const clave = ctx.llavero.leer(ctx.uid);
  if (!clave) return null;
  try {
    const bytes = await bajar(ctx, clave, await nombreDeFichero(clave, ruta));
    // A device without room for it can show it all the same.
    await disco.escribir(ruta, bytes).catch(error => anotarUnaVez('sincro:fichero', error));
    return bytes;
  } catch (error) {
    if (error instanceof FalloPuente && error.estado === 404) return null;
    throw error;
  }
}

/** What a run has found out, so that it need not ask the phone for every file at every pass. */
const sabido = new WeakMap<Contexto, { aqui: Set<string>; atascados: Set<string> }>();

interface OpcionesFicheros {
  /** Brings what is missing here. */
  bajar?: boolean;
  /** How many it moves at most. */
  tope?: number;
  /** Deletes at the bridge what nothing names any more. */
  borrar?: boolean;
  /** Those that the bridge has, if that is known. */
  ficheros?: Record<string, unknown>;
}
interface PasadaFicheros {
  bajados: number;
  /** Those that are still only here, or only there. */
  faltan: number;
  /** Of them, those that are here. */
  porSubir: number;
  /** Why the first of those that failed did. */
  fallo?: unknown;
}

export async function sincronizarFicheros(
  ctx: Contexto,
  disco: Disco,
  { bajar: baja = false, tope = 25, borrar = true, ficheros: leidos }: OpcionesFicheros = {},
): Promise<PasadaFicheros> {
  const clave = ctx.llavero.leer(ctx.uid);
  const pasada: PasadaFicheros = { bajados: 0, faltan: 0, porSubir: 0 };
  if (!clave) return pasada;
  const { aqui, atascados } = sabido.get(ctx) ?? { aqui: new Set(), atascados: new Set() };
  sabido.set(ctx, { aqui, atascados });
  const ficheros = leidos ?? (await indice(ctx)).ficheros;
  const idsDe = async (rutas: readonly string[]) =>
    new Map(await Promise.all(rutas.map(async ruta => [await nombreDeFichero(clave, ruta), ruta] as const)));
  const cuelgan = await idsDe(ficherosDelEstado(ctx.estado()));

  /** Moves one to where it is missing. False when it is nowhere. */
  async function mueve(id: string, ruta: string): Promise<boolean> {
    if (id in ficheros) {
      await disco.escribir(ruta, await bajar(ctx, clave!, id));
      pasada.bajados++;
    } else {
      const bytes = await disco.leer(ruta);
      if (!bytes) return false;
      await subir(ctx, clave!, id, bytes);
    }
    aqui.add(ruta);
    return true;
  }

  const queda = (id: string) => {
    pasada.faltan++;
    if (!(id in ficheros)) pasada.porSubir++;
  };
  let movidos = 0;
  // What did not get through the last time must not stand before the others.
  const primeros = [...cuelgan].sort(([a], [b]) => Number(atascados.has(a)) - Number(atascados.has(b)));
  for (const [id, ruta] of primeros) {
    if (aqui.has(ruta) || (await disco.existe(ruta))) aqui.add(ruta);
    if (aqui.has(ruta) === id in ficheros) continue;
    if (movidos >= tope || (id in ficheros && !baja)) {
      queda(id);
      continue;
    }
    try {
      if (await mueve(id, ruta)) movidos++;
      atascados.delete(id);
    } catch (error) {
      ctx.corte.signal.throwIfAborted();
      movidos++;
      queda(id);
      pasada.fallo ??= error;
      atascados.add(id);
    }
  }
  if (borrar) await soltar(ctx, cuelgan, await idsDe(ctx.alEmpezar), ficheros);
  return pasada;
}

/** Deletes at the bridge what nothing has named since before this run: what was let go in it may still be undone. */
async function soltar(
  ctx: Contexto,
  cuelgan: ReadonlyMap<string, string>,
  colgaban: ReadonlyMap<string, string>,
  ficheros: Readonly<Record<string, unknown>>,
) {
  const { deAntes, ahora } = await leerVistos(ctx, id => colgaban.has(id) || cuelgan.has(id));
  const borrados = new Set<string>();
  for (const id of deAntes) {
    if (cuelgan.has(id) || !(id in ficheros)) continue;
    const respuesta = await pedir(ctx, `ficheros/${id}`, { metodo: 'DELETE' }).catch(() => null);
    // A bridge that has had enough, or an old token, is asked again at the next start.
    if (respuesta && (vaBien(respuesta) || respuesta.estado === 404)) borrados.add(id);
  }
  const siguen = ahora.filter(id => id in ficheros && !borrados.has(id));
  await anotarVistos(ctx, [...new Set([...siguen, ...cuelgan.keys()])], ahora);
}
