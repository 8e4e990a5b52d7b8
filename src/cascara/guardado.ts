// Undo and saving: the pattern behind every change of the document.

import { type Documento, guardarEstado, pareceSano } from '../estado';
import type { Repintable } from './area';
import { rehacerDerivados } from './derivados';
import { vaciarMemo } from './memo';
import { S } from './mundo';
import { PANTALLAS } from './pantallas';
import { invalidar } from './pintar';
import { quitarToast, toast } from './toast';
import { vecinos } from './vecinos';

export type Clave = keyof Documento;

export interface PasoDeshacer {
  /** As it reads after "Deshecho: ". */
  etiqueta: string;
  claves: readonly Clave[];
  foto: Partial<Documento>;
  secciones: readonly Repintable[];
  cuando: number;
}

export const TOPE_PILA = 20;
/** The undo steps, newest last. Never saved. */
export const PILA: PasoDeshacer[] = [];

/** Records an undo step. Call it before changing `S`, with the top-level keys that the change will touch. */
export function recordar(etiqueta: string, claves: readonly Clave[], secciones: readonly Repintable[]) {
  const foto = Object.fromEntries(
    claves.map(clave => [clave, structuredClone(S[clave])]),
  ) as Partial<Documento>;
  PILA.push({ etiqueta, claves, foto, secciones, cuando: Date.now() });
  if (PILA.length > TOPE_PILA) PILA.shift();
}

/** One undoable change: records, changes, saves and repaints. Follow it with a toast that offers undo. */
export function mutar<T>(
  etiqueta: string,
  claves: readonly Clave[],
  secciones: readonly Repintable[],
  fn: () => T,
): T {
  recordar(etiqueta, claves, secciones);
  const resultado = fn();
  guardar();
  invalidar(...secciones);
  return resultado;
}

export function deshacer() {
  const paso = PILA.pop();
  if (!paso) {
    toast('No hay nada que deshacer');
    return;
  }
  for (const clave of paso.claves) {
    if (paso.foto[clave] === undefined) delete S[clave];
    else Object.assign(S, { [clave]: paso.foto[clave] });
  }
  rehacerDerivados(paso.claves);
  guardar();
  quitarToast();
  const encima = PANTALLAS.at(-1);
  invalidar(...paso.secciones, ...(encima ? [encima] : []), 'todo');
  toast(`Deshecho: ${paso.etiqueta}`);
}

let pendiente: ReturnType<typeof setTimeout> | undefined;

/** Saves the document 120 ms after the last call. Every handler that changes `S` calls it. */
export function guardar() {
  vaciarMemo();
  clearTimeout(pendiente);
  pendiente = setTimeout(guardarYa, 120);
  vecinos.marcarCambio?.();
  // A broken document must not reach the account either. When storage is merely full it must: it is then the only copy.
  if (pareceSano(S)) vecinos.subirLuego?.();
}

/** Writes a waiting save at once; does nothing when none waits. */
export function guardarYa() {
  if (pendiente === undefined) return;
  clearTimeout(pendiente);
  pendiente = undefined;
  if (!guardarEstado(S)) toast('No he podido guardar los cambios', { grave: true });
}
