// The way up: what this device has and the cloud does not.

import { type Bytes, letrasAlAzar } from '../../../nucleo/nube/cifrado';
import {
  enviable,
  huella,
  type Linaje,
  NOMBRE_VALIDO,
  planDeSincro,
  siguiente,
} from '../../../nucleo/nube/sincro';
import type { Sincro } from '../../../nucleo/tipos/hogar';
import { subirBloque } from './bloques';
import { type Contexto, FalloPuente } from './contexto';
import { quedanLlaves } from './llaves';
import type { Informe, Nube } from './traer';
import { cambiar, conSincro, guardarVersion, piezas, sincroDe, type Version, versionesDe } from './versiones';

interface Envio extends Version {
  bloque: string;
  /** By which the document names it until the bridge gives it an etag. */
  nombre: string;
  huella: string;
}

/** What nobody can ever read is as good as missing. */
const seLee = (nube: Nube, bloque: string): boolean => !!nube[bloque] && !nube[bloque].perdido;

const vistas = new Map<string, { texto: string; huella: string }>();
/** Most pieces are as they were the last time: telling so costs a fraction of a fingerprint. */
function huellaDe(bloque: string, valor: unknown): string {
  const texto = JSON.stringify(valor);
  const vista = vistas.get(bloque);
  if (vista?.texto === texto) return vista.huella;
  const nueva = { texto, huella: huella(valor) };
  vistas.set(bloque, nueva);
  return nueva.huella;
}

function porLlevar(ctx: Contexto, nube: Nube, aparte: readonly string[]): string[] {
  const S = ctx.estado();
  const sincro = sincroDe(S);
  const huellas = Object.entries(piezas(S, sincro)).map(([bloque, valor]) => [
    bloque,
    huellaDe(bloque, valor),
  ]);
  const meta = Object.entries(sincro.tiene).map(([bloque, etag]) => [
    bloque,
    { etag, huella: sincro.huellas[bloque] ?? '' },
  ]);
  const estado = Object.entries(nube).filter(([bloque]) => seLee(nube, bloque));
  const { subir } = planDeSincro(
    Object.fromEntries(huellas),
    Object.fromEntries(meta),
    Object.fromEntries(estado),
  );
  return subir.filter(bloque => NOMBRE_VALIDO.test(bloque) && !aparte.includes(bloque));
}

/** Noted apart from the document too: a crash may put that back to an earlier text. */
const ultimoEnvio = ({ uid }: Contexto) => `envio:${uid}`;

/**
 * Takes those pieces as they are at this moment, and says so in the document itself before anything is sent: should the
 * answer never come, what others make of them is no news here.
 */
async function preparar(ctx: Contexto, bloques: readonly string[], nube: Nube): Promise<Envio[]> {
  const conocidas = await versionesDe(ctx, bloques);
  const anterior = await ctx.almacen.leer('base', ultimoEnvio(ctx));
  const marca = letrasAlAzar(6);
  let envios: Envio[] = [];
  cambiar(ctx, (S, deAntes) => {
    // A document that has forgotten what it last sent signs anew: what it sends now does not come after that.
    const loOlvido = deAntes.envio !== (anterior ?? undefined);
    const sincro = { ...deAntes, envio: marca, firma: loOlvido ? letrasAlAzar(6) : deAntes.firma };
    const aqui = piezas(S, sincro);
    // A copy may have been restored since the pieces were chosen: it has not read what it would write over.
    const leido = (bloque: string) => !seLee(nube, bloque) || nube[bloque]?.etag === sincro.tiene[bloque];
    envios = bloques.filter(leido).flatMap(bloque => {
      const versiones = conocidas(sincro, bloque);
      const valor = enviable(bloque, aqui[bloque], versiones[0]?.valor);
      if (!valor) return [];
      const linaje: Linaje = siguiente(
        sincro.firma,
        Date.parse(ctx.ahora()),
        ...versiones.map(version => version.linaje),
      );
      const nombre = `${sincro.firma}.${linaje[sincro.firma]}`;
      const version: Version = { v: ctx.version, valor: structuredClone(valor), linaje };
      return [{ ...version, bloque, nombre, huella: huella(aqui[bloque]) }];
    });
    const nombres = Object.fromEntries(envios.map(({ bloque, nombre }) => [bloque, nombre]));
    return conSincro(S, { ...sincro, enviado: { ...sincro.enviado, ...nombres } });
  });
  await ctx.almacen.guardar('base', ultimoEnvio(ctx), marca);
  for (const { bloque, nombre, v, valor, linaje } of envios)
    await guardarVersion(ctx, bloque, nombre, { v, valor, linaje });
  return envios;
}

function confirmar(ctx: Contexto, llegados: readonly (Envio & { etag: string })[]) {
  if (!llegados.length) return;
  cambiar(ctx, (S, sincro) => {
    const nuevo: Sincro = {
      ...sincro,
      tiene: { ...sincro.tiene },
      huellas: { ...sincro.huellas },
      enviado: { ...sincro.enviado },
    };
    for (const { bloque, nombre, etag, huella } of llegados) {
      // A copy was restored meanwhile: what is here now is not what was sent.
      if (sincro.enviado[bloque] !== nombre) continue;
      nuevo.tiene[bloque] = etag;
      nuevo.huellas[bloque] = huella;
      delete nuevo.enviado[bloque];
    }
    return conSincro(S, nuevo);
  });
}

/**
 * Sends what differs, but for the pieces that this device has to leave alone. One that the bridge refuses does not hold up
 * the others. True when somebody else wrote meanwhile: what they wrote has to come first.
 */
export async function llevar(ctx: Contexto, clave: Bytes, nube: Nube, informe: Informe): Promise<boolean> {
  const bloques = porLlevar(ctx, nube, [...informe.nuevos, ...informe.ilegibles]);
  if (!bloques.length) return false;
  if (bloques.some(bloque => !nube[bloque])) await quedanLlaves(ctx, clave);
  const llegados: (Envio & { etag: string })[] = [];
  let otraVez = false;
  try {
    for (const envio of await preparar(ctx, bloques, nube)) {
      const { bloque, v, valor, linaje } = envio;
      try {
        const etag = await subirBloque(ctx, clave, bloque, envio, nube[bloque]?.etag);
        if (etag === null) otraVez = true;
        else {
          await guardarVersion(ctx, bloque, etag, { v, valor, linaje });
          llegados.push({ ...envio, etag });
        }
      } catch (error) {
        if (!(error instanceof FalloPuente)) throw error;
        informe.fallo ??= error;
      }
    }
  } finally {
    confirmar(ctx, llegados);
  }
  return otraVez;
}
