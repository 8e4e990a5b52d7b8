// One piece on its way to the bridge or from it.

import type { Mapa } from '../../../nucleo/mapa';
import { aadDe, type Bytes, cifrarJSON, descifrarJSON } from '../../../nucleo/nube/cifrado';
import { type Linaje, NOMBRE_VALIDO } from '../../../nucleo/nube/sincro';
import { type Contexto, comprobar, enJSON, pedir } from './contexto';
import type { Version } from './versiones';

export interface Indice {
  estado: Record<string, { etag: string }>;
  ficheros: Record<string, unknown>;
}

export async function indice(ctx: Contexto): Promise<Indice> {
  const { estado, ficheros } = enJSON(comprobar(await pedir(ctx, 'indice'), 'índice')) as Partial<Indice>;
  const validos = Object.entries(estado ?? {}).filter(([bloque]) => NOMBRE_VALIDO.test(bloque));
  return { estado: Object.fromEntries(validos), ficheros: ficheros ?? {} };
}

/** What is sealed of a piece. */
interface Contenido {
  v: number;
  cuando: string;
  valor: Mapa;
  linaje?: Linaje;
}
export interface Bajado extends Version {
  cuando: string;
  etag: string;
}

export async function bajarBloque(
  ctx: Contexto,
  clave: Bytes,
  bloque: string,
  etagDelIndice: string,
): Promise<Bajado> {
  const { bytes, etag } = comprobar(await pedir(ctx, `estado/${bloque}`), bloque);
  const contenido = (await descifrarJSON(clave, bytes, aadDe(ctx.uid, bloque))) as Contenido;
  return {
    valor: contenido.valor,
    linaje: contenido.linaje ?? {},
    v: Number(contenido.v) || 0,
    cuando: contenido.cuando || '',
    // Not every bridge lets a page read the header. A version that is newer than its name is brought again.
    etag: etag?.replace(/^W\/|"/g, '') || etagDelIndice,
  };
}

/** The etag of the stored version; null when somebody else wrote first. */
export async function subirBloque(
  ctx: Contexto,
  clave: Bytes,
  bloque: string,
  { valor, linaje }: Version,
  sobre: string | undefined,
): Promise<string | null> {
  const cuando = ctx.ahora();
  const contenido: Contenido = { v: ctx.version, cuando, valor, linaje };
  const respuesta = await pedir(ctx, `estado/${bloque}`, {
    metodo: 'PUT',
    cuerpo: await cifrarJSON(clave, contenido, aadDe(ctx.uid, bloque)),
    cabeceras: {
      'content-type': 'application/octet-stream',
      'x-olva-cuando': cuando,
      'x-olva-v': String(ctx.version),
      ...(sobre ? { 'if-match': `"${sobre}"` } : { 'if-none-match': '*' }),
    },
    tope: 60_000,
  });
  return respuesta.estado === 412 ? null : String(enJSON(comprobar(respuesta, bloque)).etag);
}
