// The keys of an account: they are made once, and each device opens them with the phrase or the rescue code.

import {
  abrirLlaves,
  type Bytes,
  claveNueva,
  codigoRescate,
  envolver,
  FalloSincro,
  type Llaves,
  llavesNuevas,
  nombreDeFichero,
} from '../../../nucleo/nube/cifrado';
import { huella } from '../../../nucleo/nube/huella';
import { type Contexto, comprobar, enJSON, FalloPuente, pedir } from './contexto';
import { cambiar, conSincro, informar } from './versiones';

export const MINIMO_FRASE = 8;

/** With a mark of the master key, which tells a device whether the keys are still those that it holds. */
type LlavesMarcadas = Llaves & { marca?: string };
const marcaDe = (clave: Bytes): Promise<string> => nombreDeFichero(clave, 'llaves');

export const tieneClave = (ctx: Contexto): boolean => !!ctx.llavero.leer(ctx.uid);

export function claveDe(ctx: Contexto): Bytes {
  const clave = ctx.llavero.leer(ctx.uid);
  if (!clave) throw new FalloSincro('Falta la frase en este dispositivo', 'sin-clave');
  return clave;
}

async function leerLlaves(
  ctx: Contexto,
  tope?: number,
): Promise<{ llaves: LlavesMarcadas; etag: string | null }> {
  const respuesta = comprobar(await pedir(ctx, 'llaves', { tope }), 'llaves');
  return { llaves: enJSON(respuesta) as unknown as LlavesMarcadas, etag: respuesta.etag };
}

const noHay = (error: unknown): boolean => error instanceof FalloPuente && error.estado === 404;
const seBorro = () => new FalloSincro('La copia de esta cuenta se borró en otro dispositivo', 'sin-sincro');

/** Whether the account has an encrypted copy; null when nobody can tell now. */
export async function hayLlaves(ctx: Contexto): Promise<boolean | null> {
  try {
    await leerLlaves(ctx, 8000);
    return true;
  } catch (error) {
    return noHay(error) ? false : null;
  }
}

/** What stands there, if it still wraps that master key. */
async function llavesDe(ctx: Contexto, clave: Bytes) {
  try {
    const leidas = await leerLlaves(ctx);
    const { marca } = leidas.llaves;
    return !marca || marca === (await marcaDe(clave)) ? leidas : null;
  } catch (error) {
    if (noHay(error)) return null;
    throw error;
  }
}

/** An answer may get lost after its write, and a second try is then refused: what stands there tells who wrote it. */
async function ponerLlaves(ctx: Contexto, llaves: Llaves, cabeceras: Record<string, string>, que: string) {
  try {
    const cuerpo = JSON.stringify(llaves);
    const peticion = {
      metodo: 'PUT',
      cuerpo,
      cabeceras: { 'content-type': 'application/json', ...cabeceras },
    };
    comprobar(await pedir(ctx, 'llaves', peticion), que);
  } catch (error) {
    if (error instanceof FalloPuente && error.estado < 500 && error.estado !== 412) throw error;
    const puestas = await leerLlaves(ctx).catch(() => null);
    if (!puestas || huella(puestas.llaves) !== huella(llaves)) throw error;
  }
}

const pideFrase = (frase: string) => {
  if (frase.length < MINIMO_FRASE) throw new FalloSincro('La frase tiene que tener al menos ocho caracteres');
};

interface Intento {
  clave: Bytes;
  codigo: string;
  llaves: Llaves;
}
/** Keys that were sent and never confirmed: who tries again sends the same ones. */
const sinConfirmar = new WeakMap<Contexto, Intento>();

async function prepara(ctx: Contexto, frase: string): Promise<Intento> {
  const anterior = sinConfirmar.get(ctx);
  const sirve = anterior && (await abrirLlaves(anterior.llaves, frase).catch(() => null));
  if (sirve) return anterior;
  const [clave, codigo] = [claveNueva(), codigoRescate()];
  const llaves = { ...(await llavesNuevas(clave, frase, codigo)), marca: await marcaDe(clave) };
  return { clave, codigo, llaves };
}

/** Makes the keys of an account that has none. Gives the rescue code, which nobody can ask for again. */
export async function activar(ctx: Contexto, frase: string): Promise<string> {
  pideFrase(frase);
  const reintento = sinConfirmar.has(ctx);
  const intento = await prepara(ctx, frase);
  sinConfirmar.set(ctx, intento);
  // From here on there may be a code that nobody has seen: the app may be closed before the answer comes.
  cambiar(ctx, (S, sincro) => conSincro(S, { ...sincro, codigoSinGuardar: true }));
  try {
    await ponerLlaves(ctx, intento.llaves, { 'if-none-match': '*' }, 'activar');
  } catch (error) {
    const existen = await hayLlaves(ctx);
    // There are none, or another device has made them and shown their code.
    if (existen === false || (existen && !reintento)) delete ctx.estado().cuenta?.sincro;
    if (!existen) throw error;
    throw new FalloSincro(
      'Esta cuenta ya tiene la sincronización activada desde otro dispositivo',
      'ya-activa',
    );
  }
  sinConfirmar.delete(ctx);
  ctx.llavero.guardar(ctx.uid, intento.clave, true);
  informar(ctx, { llavesNuevas: true });
  return intento.codigo;
}

/** Gives this device the key, which opens with the phrase or the rescue code. */
export async function recuperar(ctx: Contexto, escrito: string, { recordar = true } = {}): Promise<true> {
  const { llaves } = await leerLlaves(ctx).catch(error => {
    throw noHay(error) ? seBorro() : error;
  });
  ctx.llavero.guardar(ctx.uid, await abrirLlaves(llaves, escrito), recordar);
  return true;
}

/** The key stays as it is, so nothing has to go up again. Gives the new rescue code, if one was asked for. */
export async function cambiarFrase(
  ctx: Contexto,
  frase: string,
  { rescate = false } = {},
): Promise<string | undefined> {
  const clave = ctx.llavero.leer(ctx.uid);
  if (!clave) throw new FalloSincro('Este dispositivo no tiene la clave');
  pideFrase(frase);
  // An old key wrapped there would shut everybody out of what the new ones seal.
  const { llaves, etag } = await quedanLlaves(ctx, clave);
  const codigo = rescate ? codigoRescate() : undefined;
  const nuevas: LlavesMarcadas = {
    ...llaves,
    frase: await envolver(clave, frase, 'frase'),
    ...(codigo && { rescate: await envolver(clave, codigo, 'rescate') }),
  };
  // From here on the old code may be dead, and nobody has seen the new one.
  if (codigo) cambiar(ctx, (S, sincro) => conSincro(S, { ...sincro, codigoSinGuardar: true }));
  await ponerLlaves(ctx, nuevas, etag ? { 'if-match': etag } : {}, 'llaves');
  return codigo;
}

/** Takes the key and all that was agreed on off this device. Neither the document nor the cloud is touched. */
export async function olvidar(ctx: Contexto): Promise<void> {
  ctx.llavero.olvidar(ctx.uid);
  for (const clave of await ctx.almacen.claves('base'))
    if (clave.startsWith(`${ctx.uid}:`)) await ctx.almacen.borrar('base', clave);
}

/**
 * Fails, with the key forgotten, when the account was wiped from another device: this one was promised to stop, and what
 * it sent nobody could ever read.
 */
export async function quedanLlaves(ctx: Contexto, clave: Bytes) {
  const leidas = await llavesDe(ctx, clave);
  if (leidas) return leidas;
  await olvidar(ctx);
  throw seBorro();
}

/** Wipes the account at the bridge. The key goes in any case: nobody is left alone with it on a shared computer. */
export async function borrarCuenta(ctx: Contexto): Promise<void> {
  try {
    comprobar(await pedir(ctx, 'cuenta', { metodo: 'DELETE' }), 'borrar');
  } finally {
    await olvidar(ctx);
  }
}
