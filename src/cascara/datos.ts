// The data files come joined. Where that fails each loads on its own, so that a broken one empties its section and
// nothing else.

import { anotar } from '../nucleo/registro';
import { FICHEROS, type Fichero, ficherosDe, juntos } from './ficherosDatos';
import { D, type Datos } from './mundo';

const leeObjeto = async (ruta: string): Promise<Record<string, unknown>> => {
  const respuesta = await fetch(ruta);
  if (!respuesta.ok) throw new Error(`HTTP ${respuesta.status}`);
  const valor: unknown = await respuesta.json();
  if (typeof valor !== 'object' || valor === null) throw new Error('no es un objeto');
  return valor as Record<string, unknown>;
};

const fallidos = new Set<string>();

async function unFichero({ f, en = f, vacio }: Fichero): Promise<unknown> {
  try {
    return await leeObjeto(`data/${en}.json`);
  } catch (error) {
    anotar(`datos:${f}`, error);
    fallidos.add(f);
    return structuredClone(vacio);
  }
}

/** Starts reading the files that the first screen needs, or the others. It never fails. */
export async function leerDatos(primero: boolean): Promise<Partial<Datos>> {
  const ficheros = ficherosDe(primero);
  for (const { f } of ficheros) fallidos.delete(f);
  const todos = await leeObjeto(juntos(primero)).catch(() => ({}) as Record<string, unknown>);
  const leidos = ficheros.map(async uno => [uno.f, todos[uno.f] ?? (await unFichero(uno))]);
  return Object.fromEntries(await Promise.all(leidos));
}

/** The names of the files that could not be read. */
export const sinCargar = (): string[] =>
  FICHEROS.filter(({ f }) => fallidos.has(f)).map(({ nombre }) => nombre);

const indice = <T extends { id: string }>(lista: readonly T[] | undefined) =>
  new Map((lista ?? []).map(uno => [uno.id, uno]));

/** Fills `D` with what was read; fails when an essential file is missing. */
export function ponerDatos(leidos: Partial<Datos>) {
  Object.assign(D, leidos);
  const faltan = FICHEROS.filter(({ f, esencial }) => esencial && fallidos.has(f));
  if (faltan.length)
    throw new Error(`Faltan datos que la app necesita: ${faltan.map(({ nombre }) => nombre).join(', ')}.`);
  const { tareas, zonas } = D.tareas ?? {};
  Object.assign(D, {
    iProd: indice(D.productos.productos),
    // The first of a repeated id wins, as when walking the list.
    iReceta: indice([...D.recetas.recetas].reverse()),
    iPasillo: indice(D.pasillos?.pasillos),
    iAlias: new Map(
      Object.entries(D.recetas.alias ?? {}).map(([vieja, a]) => [vieja, typeof a === 'string' ? a : a?.r]),
    ),
    tareasBase: tareas ?? [],
    iTarea: indice(tareas),
    iTienda: indice(D.tiendas?.tiendas),
    iZona: indice(zonas),
  } satisfies Partial<Datos>);
  for (const { id, pasos } of D.pasos?.recetas ?? []) Object.assign(D.iReceta.get(id) ?? {}, { pasos });
}

/** Address of the app's own bridge service; empty switches off whatever needs it. */
export const basePuente = (): string => D.nube?.puente || D.nube?.puenteBanco || '';
