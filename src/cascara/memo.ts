import { V } from './mundo';

const _memo = new Map<string, unknown>();

/**
 * A value computed at most once until the next change or repaint pass. `fn` must only read: a remembered
 * change of state would not happen.
 */
export function memoPintado<T>(clave: string, fn: () => T): T {
  if (!_memo.has(clave)) _memo.set(clave, fn());
  return _memo.get(clave) as T;
}
export const vaciarMemo = () => _memo.clear();

let pasada: Map<string, unknown> | undefined;
/** Runs a repaint pass, in which nothing changes. */
export function enPasada<T>(paso: () => T): T {
  const deFuera = pasada;
  pasada ??= new Map();
  try {
    return paso();
  } finally {
    pasada = deFuera;
  }
}
export const enRepintado = (): boolean => pasada !== undefined;
/** Computed once in a repaint pass, and every time outside of one: for what handlers change where it stands. */
export function unaVezPorPasada<T>(clave: string, fn: () => T): T {
  if (!pasada) return fn();
  if (!pasada.has(clave)) pasada.set(clave, fn());
  return pasada.get(clave) as T;
}

/** Flashes the row with this key ("t:" a task, "c:" a shopping line…) in the next repaint pass. */
export const conDestello = (clave: string) => {
  V.destello = clave;
};
/** The class text that a row's painter appends to its classes. */
export const destelloDe = (clave: string): '' | ' destello' => (V.destello === clave ? ' destello' : '');
