// The versions that this device knows of each piece. One is kept before the document says that it holds it, and beside
// the one before: whatever text of the document a crash leaves behind, the version that it names is there.

import { type Documento, ponerAlDia } from '../../../estado';
import { porClave } from '../../../nucleo/listas';
import type { Mapa } from '../../../nucleo/mapa';
import { letrasAlAzar } from '../../../nucleo/nube/cifrado';
import { type Bloques, enBloques, esDeAnio, juntar, type Linaje } from '../../../nucleo/nube/sincro';
import type { Sincro } from '../../../nucleo/tipos/hogar';
import type { Contexto } from './contexto';

export interface Version {
  /** The schema version that it was written with. */
  v: number;
  valor: Mapa;
  linaje: Linaje;
}

const VACIO: Omit<Sincro, 'firma'> = {
  tiene: {},
  huellas: {},
  enviado: {},
  ultima: '',
  error: '',
  conflictos: [],
  nuevos: [],
  faltan: 0,
};
export const sincroDe = ({ cuenta }: Documento): Sincro => ({
  ...VACIO,
  firma: letrasAlAzar(6),
  ...cuenta?.sincro,
});

/** The document in pieces, which share all with it. A year that had movements, and has none left, is an empty one. */
export function piezas(S: Documento, { tiene }: Sincro): Bloques {
  const bloques = enBloques(S);
  for (const bloque of Object.keys(tiene)) if (esDeAnio(bloque)) bloques[bloque] ??= { lista: [] };
  return bloques;
}

const claveBase = ({ uid }: Contexto, bloque: string, nombre: string) => `${uid}:${bloque}:${nombre}`;

export const leerVersion = async (ctx: Contexto, bloque: string, nombre: string | undefined) =>
  nombre ? ctx.almacen.leer('base', claveBase(ctx, bloque, nombre)) : undefined;
export const guardarVersion = (ctx: Contexto, bloque: string, nombre: string, version: unknown) =>
  ctx.almacen.guardar('base', claveBase(ctx, bloque, nombre), version);

/** The same pieces in today's shape: another device, or this one before its update, may have written an older one. */
export function enFormaDeHoy<T extends Version>(
  { version }: Contexto,
  piezas: Readonly<Record<string, T>>,
): Record<string, T> {
  const deHoy = { ...piezas };
  for (const [v, viejas] of porClave(Object.entries(piezas), ([, pieza]) => pieza.v)) {
    if (v >= version) continue;
    const doc = { ...juntar(Object.fromEntries(viejas.map(([bloque, { valor }]) => [bloque, valor]))), v };
    ponerAlDia(doc);
    const valores = enBloques(doc);
    for (const [bloque, pieza] of viejas)
      deHoy[bloque] = {
        ...pieza,
        v: version,
        valor: valores[bloque] ?? (esDeAnio(bloque) ? { lista: [] } : {}),
      };
  }
  return deHoy;
}

/**
 * The versions that this device may hold of those pieces, the latest first. They are read beforehand; which of them
 * count is for the document to say, and another may have taken its place meanwhile.
 */
export async function versionesDe(
  ctx: Contexto,
  bloques: readonly string[],
): Promise<(sincro: Sincro, bloque: string) => Version[]> {
  const { enviado, tiene } = sincroDe(ctx.estado());
  const leidas = new Map<string, Version>();
  for (const nombres of [enviado, tiene]) {
    const guardadas: Record<string, Version> = {};
    for (const bloque of bloques) {
      const version = await leerVersion(ctx, bloque, nombres[bloque]);
      if (version) guardadas[bloque] = version as Version;
    }
    for (const [bloque, version] of Object.entries(enFormaDeHoy(ctx, guardadas)))
      leidas.set(claveBase(ctx, bloque, nombres[bloque]!), version);
  }
  return (sincro, bloque) =>
    [sincro.enviado[bloque], sincro.tiene[bloque]].flatMap(
      nombre => (nombre && leidas.get(claveBase(ctx, bloque, nombre))) || [],
    );
}

/** By piece, the etag of the version that this device holds and knows. */
export async function sabidosDe(ctx: Contexto): Promise<Record<string, string>> {
  const guardadas = new Set(await ctx.almacen.claves('base'));
  const { tiene } = sincroDe(ctx.estado());
  return Object.fromEntries(
    Object.entries(tiene).filter(([bloque, etag]) => guardadas.has(claveBase(ctx, bloque, etag))),
  );
}

const nombradas = (ctx: Contexto, { tiene, enviado }: Sincro): string[] =>
  [tiene, enviado].flatMap(nombres =>
    Object.entries(nombres).map(([bloque, nombre]) => claveBase(ctx, bloque, nombre)),
  );

/** Drops those that neither this document names nor the one of before. */
export async function limpiar(ctx: Contexto, antes: Sincro) {
  const quedan = new Set([antes, sincroDe(ctx.estado())].flatMap(sincro => nombradas(ctx, sincro)));
  for (const clave of await ctx.almacen.claves('base'))
    if (clave.startsWith(`${ctx.uid}:`) && !quedan.has(clave)) await ctx.almacen.borrar('base', clave);
}

/** Changes the document through its one door, if the account is still the same. */
export function cambiar(ctx: Contexto, une: (S: Documento, sincro: Sincro) => Documento) {
  ctx.corte.signal.throwIfAborted();
  let esOtra = false;
  const hecho = ctx.fundir(S => {
    esOtra = S.cuenta?.uid !== ctx.uid;
    return esOtra ? S : une(S, sincroDe(S));
  });
  if (esOtra) throw new Error('La cuenta ya es otra');
  if (!hecho) throw new Error('No he podido guardar lo que llega');
}

export const conSincro = (S: Documento, sincro: Sincro): Documento => ({
  ...S,
  cuenta: S.cuenta && { ...S.cuenta, sincro },
});

/** What only informs waits for the next save: none is made for it. */
export function informar(ctx: Contexto, datos: Partial<Sincro>) {
  const S = ctx.estado();
  if (S.cuenta?.uid === ctx.uid) S.cuenta.sincro = { ...sincroDe(S), ...datos };
}
