// What a pass needs of the world. All of it comes in here, so that a test can be the world.

import type { Documento } from '../../../estado';
import { conPlazo } from '../../../nucleo/conPlazo';
import type { Bytes } from '../../../nucleo/nube/cifrado';
import { ficherosDelEstado } from '../../../nucleo/nube/sincro';
import { type Almacen, almacenNavegador } from './almacen';
import { type Llavero, llaveroNavegador } from './llavero';

export interface Ajustes {
  /** Address of the bridge, without a slash at its end. */
  puente: string;
  uid: string;
  token(): Promise<string>;
  /** Schema version of the document. */
  version: number;
  /** The document in use. */
  estado(): Documento;
  /** The one door by which a cloud changes it: merged into the document of this moment, and stored. */
  fundir(une: (S: Documento) => Documento): boolean;
  /** What came, joined with `S`, as it fits this device. `nube`: `S` with all that came in its place. */
  acomodar(doc: Documento, S: Documento, nube: Documento): Documento;
}
export interface Contexto extends Ajustes {
  almacen: Almacen;
  llavero: Llavero;
  ahora(): string;
  pide: typeof fetch;
  espera(ms: number): Promise<unknown>;
  /** The files that the document named when the run began. */
  alEmpezar: readonly string[];
  /** Ends every request of this account, and whatever would follow. */
  corte: AbortController;
}

export const contexto = (ajustes: Ajustes & Partial<Contexto>): Contexto => ({
  almacen: almacenNavegador,
  llavero: llaveroNavegador,
  ahora: () => new Date().toISOString(),
  pide: (...que) => fetch(...que),
  espera: ms => new Promise(listo => setTimeout(listo, ms)),
  alEmpezar: ficherosDelEstado(ajustes.estado()),
  corte: new AbortController(),
  ...ajustes,
});

export class FalloPuente extends Error {
  constructor(
    mensaje: string,
    readonly estado: number,
  ) {
    super(mensaje);
  }
}

class PuenteCallado extends Error {
  constructor() {
    super('El puente no contesta');
  }
}
/** The browser and the phone say so in English. */
export class SinRed extends Error {
  constructor(cause: unknown) {
    super('No hay conexión', { cause });
  }
}

export interface Respuesta {
  estado: number;
  etag: string | null;
  bytes: Bytes;
}

interface Peticion {
  metodo?: string;
  cuerpo?: BodyInit;
  cabeceras?: Record<string, string>;
  /** For the answer to begin. */
  tope?: number;
}
const TOPE = 20_000;
/** For all of it to come: one that stops half-way would hold up every later pass. */
const TOPE_CUERPO = 120_000;
const ESPERAS = [400, 800];

const unIntento = (
  ctx: Contexto,
  ruta: string,
  token: string,
  { metodo = 'GET', cuerpo, cabeceras, tope = TOPE }: Peticion,
): Promise<Respuesta> =>
  conPlazo(
    tope,
    async (signal, desdeAhora) => {
      const respuesta = await ctx.pide(`${ctx.puente}/sync/${ruta}`, {
        method: metodo,
        headers: { authorization: `Bearer ${token}`, ...cabeceras },
        body: cuerpo,
        cache: 'no-store',
        signal,
      });
      desdeAhora(TOPE_CUERPO);
      const bytes = new Uint8Array(await respuesta.arrayBuffer());
      return { estado: respuesta.status, etag: respuesta.headers.get('etag'), bytes };
    },
    { corte: ctx.corte.signal, tarde: new PuenteCallado() },
  );

/** Whatever the bridge answers. A network that fails is tried again; one that takes too long is not. */
export async function pedir(ctx: Contexto, ruta: string, peticion: Peticion = {}): Promise<Respuesta> {
  const token = await ctx.token();
  for (let vez = 0; ; vez++) {
    try {
      return await unIntento(ctx, ruta, token, peticion);
    } catch (error) {
      const espera = ESPERAS[vez];
      if (error instanceof PuenteCallado || ctx.corte.signal.aborted) throw error;
      if (!espera) throw new SinRed(error);
      await ctx.espera(espera);
    }
  }
}

const enTexto = (bytes: Bytes): string => new TextDecoder().decode(bytes);
export const enJSON = ({ bytes }: Respuesta): Record<string, unknown> => {
  const dicho: unknown = JSON.parse(enTexto(bytes));
  if (typeof dicho !== 'object' || dicho === null) throw new Error('El puente contesta algo raro');
  return dicho as Record<string, unknown>;
};

export const vaBien = ({ estado }: Respuesta): boolean => estado >= 200 && estado < 300;

/** The answer, or a failure in the bridge's own words; without them, what was asked for and the status. */
export function comprobar(respuesta: Respuesta, que: string): Respuesta {
  if (vaBien(respuesta)) return respuesta;
  let mensaje: unknown;
  try {
    ({ mensaje } = enJSON(respuesta));
  } catch {
    // Not everything between here and the bridge answers in JSON.
  }
  throw new FalloPuente(
    typeof mensaje === 'string' && mensaje ? mensaje : `${que}: ${respuesta.estado}`,
    respuesta.estado,
  );
}
