// The way down: what changed in the cloud is joined with the document of this moment.

import type { Documento } from '../../../estado';
import { type Bytes, FalloSincro } from '../../../nucleo/nube/cifrado';
import { aplicar, type Bloques, contiene, huella, type Llegada, unir } from '../../../nucleo/nube/sincro';
import type { Sincro } from '../../../nucleo/tipos/hogar';
import { type Bajado, bajarBloque, indice } from './bloques';
import { type Contexto, FalloPuente } from './contexto';
import { quedanLlaves } from './llaves';
import {
  cambiar,
  conSincro,
  enFormaDeHoy,
  guardarVersion,
  informar,
  piezas,
  sabidosDe,
  sincroDe,
  versionesDe,
} from './versiones';

export interface Informe {
  /** The pieces that came down. */
  tocados: Set<string>;
  conflictos: string[];
  /** Those that a newer version of the app has written: they are left alone. */
  nuevos: string[];
  /** Those that do not open, and are left alone for now. */
  ilegibles: string[];
  /** Why the first of them did not, or why the bridge refused one. */
  fallo?: unknown;
  /** The files that the bridge has, by their id. */
  ficheros: Record<string, unknown>;
}

/** What stands in the cloud, by piece. `perdido`: nobody will ever read it. */
export type Nube = Record<string, { etag: string; perdido?: true }>;

/** The piece, or why it does not open: it was sealed with keys that are gone, it is damaged, or the bridge fails to give it. */
async function siSeLee(ctx: Contexto, clave: Bytes, bloque: string, etag: string) {
  for (let vez = 0; ; vez++)
    try {
      return await bajarBloque(ctx, clave, bloque, etag);
    } catch (error) {
      if (error instanceof FalloPuente) return error;
      if (!(error instanceof FalloSincro && error.codigo === 'no-descifra')) throw error;
      await quedanLlaves(ctx, clave);
      // It may have come damaged.
      if (vez) return error;
    }
}

/** A bridge may be ill for some days, and what it fails to give may be all that is left of a home. */
const PACIENCIA = 3 * 86_400_000;
const sePerdio = (ctx: Contexto, desde: string): boolean =>
  !!sincroDe(ctx.estado()).llavesNuevas || Date.parse(ctx.ahora()) - Date.parse(desde) > PACIENCIA;

async function recibir(ctx: Contexto, llegan: Readonly<Record<string, Bajado>>, informe: Informe) {
  const bloques = Object.keys(llegan);
  for (const [bloque, { v, valor, linaje, etag }] of Object.entries(llegan))
    await guardarVersion(ctx, bloque, etag, { v, valor, linaje });
  const versiones = await versionesDe(ctx, bloques);
  const valores = Object.fromEntries(bloques.map(bloque => [bloque, llegan[bloque]!.valor]));

  cambiar(ctx, (S, sincro) => {
    const tocado = S.cuenta?.tocado ?? '';
    const llegadas = Object.entries(llegan).map(([bloque, { valor, linaje, cuando }]): [string, Llegada] => {
      const conocidas = versiones(sincro, bloque);
      // It was made out of one that this device knows: against that one it shows what was removed.
      const deLaQueSale = conocidas.find(conocida => contiene(linaje, conocida.linaje));
      // A bridge that was put back to an earlier day brings what went into this document long ago.
      const yaEntro = conocidas.some(conocida => contiene(conocida.linaje, linaje));
      const base = deLaQueSale?.valor ?? (yaEntro ? valor : undefined);
      return [bloque, { valor, base, posterior: cuando > tocado }];
    });
    const { S: unido, conflictos } = unir(S, Object.fromEntries(llegadas));
    informe.conflictos.push(...conflictos);
    const nuevo = ctx.acomodar(unido, S, aplicar(S, valores));
    return conSincro(nuevo, recibido(ctx, nuevo, sincro, llegan, valores));
  });
  for (const bloque of bloques) informe.tocados.add(bloque);
}

/** Notes what the document holds now, and whether something of those pieces has to go up. */
function recibido(
  ctx: Contexto,
  S: Documento,
  sincro: Sincro,
  llegan: Readonly<Record<string, Bajado>>,
  valores: Bloques,
): Sincro {
  const [tiene, huellas, enviado] = [{ ...sincro.tiene }, { ...sincro.huellas }, { ...sincro.enviado }];
  for (const [bloque, { etag }] of Object.entries(llegan)) tiene[bloque] = etag;
  const nuevo = { ...sincro, tiene, huellas, enviado };
  const nube = aplicar(S, valores);
  const [aqui, alli] = [S, ctx.acomodar(nube, S, nube)].map(doc => piezas(doc, nuevo));
  for (const bloque of Object.keys(llegan)) {
    const huellaAqui = huella(aqui?.[bloque]);
    huellas[bloque] = huellaAqui === huella(alli?.[bloque]) ? huellaAqui : '';
    delete enviado[bloque];
  }
  return nuevo;
}

/** Brings all that changed there, and writes nothing in the cloud. */
export async function traer(ctx: Contexto, clave: Bytes, informe: Informe): Promise<Nube> {
  const { estado, ficheros } = await indice(ctx);
  informe.ficheros = ficheros;
  const sabidos = await sabidosDe(ctx);
  const nube: Nube = { ...estado };
  const llegan: Record<string, Bajado> = {};
  const ilegibles: Record<string, string> = {};
  Object.assign(informe, { nuevos: [], ilegibles: [], fallo: undefined });
  for (const [bloque, { etag }] of Object.entries(estado)) {
    if (sabidos[bloque] === etag) continue;
    const bajado = await siSeLee(ctx, clave, bloque, etag);
    if (bajado instanceof FalloPuente) {
      informe.ilegibles.push(bloque);
      informe.fallo ??= bajado;
    } else if (bajado instanceof FalloSincro) {
      const desde = sincroDe(ctx.estado()).ilegibles?.[etag] ?? ctx.ahora();
      ilegibles[etag] = desde;
      if (sePerdio(ctx, desde)) nube[bloque] = { etag, perdido: true };
      else {
        informe.ilegibles.push(bloque);
        informe.fallo ??= bajado;
      }
    } else if (bajado.v > ctx.version) informe.nuevos.push(bloque);
    else llegan[bloque] = bajado;
  }
  informar(ctx, { ilegibles });
  if (Object.keys(llegan).length) await recibir(ctx, enFormaDeHoy(ctx, llegan), informe);
  for (const [bloque, { etag }] of Object.entries(llegan)) nube[bloque] = { etag };
  return nube;
}
