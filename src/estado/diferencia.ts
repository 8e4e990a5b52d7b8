// Takes one change back out of a document that others have written to since.

import type { Documento } from './documento';
import { fotoDe } from './foto';

type Json = unknown;

const iguales = (a: Json, b: Json) => a === b || JSON.stringify(a) === JSON.stringify(b);
const esLista = (x: Json): x is Json[] => Array.isArray(x);
const esMapa = (x: Json): x is object => typeof x === 'object' && x !== null && !esLista(x);

/**
 * What tells an entry of a list from the others: its id; a line of the shopping has its product and day, a weight or
 * a balance its day; else all it holds.
 */
function quien(uno: Json): string {
  const { id, p, nombre, tanda, iso } = (esMapa(uno) ? uno : {}) as Record<string, unknown>;
  if (id !== undefined) return `id ${id}`;
  if (p === undefined && iso !== undefined) return `iso ${iso}`;
  return p === undefined ? JSON.stringify(uno) : JSON.stringify([p, nombre, tanda]);
}

/** The entries of an object by key, those of a list by who they are. Twins are numbered. */
function entradas(x: object): Map<string, Json> {
  if (!esLista(x)) return new Map(Object.entries(x));
  const veces = new Map<string, number>();
  return new Map(
    x.map(uno => {
      const suyo = quien(uno);
      const vez = veces.get(suyo) ?? 0;
      veces.set(suyo, vez + 1);
      return [`${vez} ${suyo}`, uno];
    }),
  );
}

function porEntradas(antes: object, despues: object, ahora: object, hondo: number) {
  const [a, d, n] = [entradas(antes), entradas(despues), entradas(ahora)];
  const queda = new Map<string, Json>();
  // What the change took away comes back behind what it stood behind.
  const detras = new Map<string | undefined, [string, Json][]>();
  let previa: string | undefined;
  for (const [clave, valor] of a) {
    if (n.has(clave)) previa = clave;
    else if (!d.has(clave)) {
      const suyas = detras.get(previa) ?? [];
      suyas.push([clave, fotoDe(valor)]);
      detras.set(previa, suyas);
    }
  }
  const devuelve = (clave?: string) => {
    for (const [suya, valor] of detras.get(clave) ?? []) queda.set(suya, valor);
  };
  devuelve();
  for (const [clave, valor] of n) {
    const suyo = revertir(a.get(clave), d.get(clave), valor, hondo - 1);
    if (suyo !== undefined) queda.set(clave, suyo);
    devuelve(clave);
  }
  return esLista(ahora) ? [...queda.values()] : Object.fromEntries(queda);
}

/**
 * `ahora` without what led from `antes` to `despues`: what that added, removed or edited is taken back, and
 * nothing else. `undefined` is what is not there. Below `hondo` levels an entry counts as one whole.
 */
function revertir(antes: Json, despues: Json, ahora: Json, hondo: number): Json {
  if (iguales(antes, despues)) return ahora;
  if (iguales(despues, ahora)) return fotoDe(antes);
  if (antes === undefined || ahora === undefined) return undefined;
  if (despues === undefined) return ahora;
  const juntas = [antes, despues, ahora];
  if (hondo > 0 && (juntas.every(esMapa) || juntas.every(esLista)))
    return porEntradas(antes as object, despues as object, ahora as object, hondo);
  return fotoDe(antes);
}

/** A meal of the plan is one whole: half of one dish and half of another is none. */
const HONDO: Partial<Record<keyof Documento, number>> = { plan: 2 };

/** Takes back what one change did to a slice, given as it was before and after it. */
export function revertirTrozo(S: Documento, clave: keyof Documento, antes: Json, despues: Json) {
  const valor = revertir(antes, despues, S[clave], HONDO[clave] ?? Number.POSITIVE_INFINITY);
  if (valor === undefined) delete S[clave];
  else Object.assign(S, { [clave]: valor });
}
