// The files that hung from the document of this device. Only of these can it say that they hang no more: others may
// belong to records that have not come yet.

import { letrasAlAzar } from '../../../nucleo/nube/cifrado';
import type { Contexto } from './contexto';
import { cambiar, conSincro, guardarVersion, leerVersion, sincroDe } from './versiones';

const VISTOS = '_ficheros';

/** What hung from nothing when the run began. */
const sueltos = new WeakMap<Contexto, readonly string[]>();

/** The list counts only if the document in use names it: one that starts anew has let nothing go. */
export async function leerVistos(
  ctx: Contexto,
  cuelga: (id: string) => boolean,
): Promise<{ deAntes: readonly string[]; ahora: readonly string[] }> {
  const lista = await leerVersion(ctx, VISTOS, sincroDe(ctx.estado()).tiene[VISTOS]);
  const ahora = Array.isArray(lista) ? (lista as string[]) : [];
  const deAntes = sueltos.get(ctx) ?? ahora.filter(id => !cuelga(id));
  sueltos.set(ctx, deAntes);
  return { deAntes: deAntes.filter(id => ahora.includes(id)), ahora };
}

export async function anotarVistos(ctx: Contexto, ids: readonly string[], antes: readonly string[]) {
  if (ids.length === antes.length && ids.every(id => antes.includes(id))) return;
  const nombre = letrasAlAzar(10);
  await guardarVersion(ctx, VISTOS, nombre, ids);
  cambiar(ctx, (S, sincro) => conSincro(S, { ...sincro, tiene: { ...sincro.tiene, [VISTOS]: nombre } }));
}
