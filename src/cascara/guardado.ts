// Undo and saving: the pattern behind every change of the document. What another tab has saved is taken in before anything
// is written over it.

import {
  apuntarEstado,
  type DeOtra,
  deOtraPestana,
  guardarDondeQuepa,
  loDeOtraLejos,
  pareceSano,
  revertirTrozo,
  textoConCalma,
} from '../estado';
import type { Ctx, Repintable } from './area';
import { rehacerDerivados } from './derivados';
import { relevar } from './enUso';
import { vaciarMemo } from './memo';
import { llega } from './momentos';
import { hayDatos, ponerS, S } from './mundo';
import { PANTALLAS } from './pantallas';
import { type Clave, cerrarPaso, recordar, sacarPaso } from './pila';
import { invalidar } from './pintar';
import { quitarToast, toast } from './toast';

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

/** Takes back one change and nothing else: the one with that number, or the newest. */
export function deshacer({ id }: Pick<Ctx, 'id'> = {}) {
  const paso = sacarPaso(id);
  if (!paso) {
    toast('No hay nada que deshacer');
    return;
  }
  for (const clave of paso.claves) revertirTrozo(S, clave, paso.fotos[clave], paso.despues?.[clave]);
  paso.alDeshacer?.();
  rehacerDerivados(paso.claves);
  guardar();
  quitarToast();
  const encima = PANTALLAS.at(-1);
  invalidar(...paso.secciones, ...(encima ? [encima] : []), 'todo');
  toast(`Deshecho: ${paso.etiqueta}`);
}

let _guardaPendiente: ReturnType<typeof setTimeout> | undefined;

function esperar(hace: () => unknown, ms: number) {
  clearTimeout(_guardaPendiente);
  _guardaPendiente = setTimeout(hace, ms);
}

/** Saves what nobody has changed by hand: nothing else follows from it. */
export function guardarSinSubir() {
  vaciarMemo();
  esperar(apuntar, 120);
}

/** Saves the document 120 ms after the last call. Every handler that changes `S` calls it. */
export function guardar() {
  guardarSinSubir();
  // A broken document must not reach the account either. When storage is merely full it must: it is then the only copy.
  if (pareceSano(S)) llega('alGuardar');
}

/**
 * Takes in what another tab has saved. What was changed here and not saved yet stays, and so does an open sheet. True
 * when this tab now holds something that the others do not have.
 */
export function tomarLoAjeno(deLejos?: DeOtra): boolean {
  const ajeno = S && deOtraPestana(S, _guardaPendiente !== undefined, deLejos);
  if (!ajeno) return false;
  if (ajeno === 'borrado') {
    location.reload();
    return false;
  }
  if (hayDatos()) relevar(ajeno.doc);
  else ponerS(ajeno.doc);
  return ajeno.conAlgoMas;
}

/** The same of a document that has outgrown localStorage: it takes a moment to be read. */
export async function tomarLoLejano(): Promise<boolean> {
  const escrito = await loDeOtraLejos();
  return !!escrito && tomarLoAjeno(escrito);
}

/** Until something else is saved, or another document takes the place of this one. */
function mientrasValga(): () => boolean {
  const [plazo, doc] = [_guardaPendiente, S];
  return () => _guardaPendiente === plazo && S === doc;
}

/** A long document takes its time to be written whole: it is made safe now, and that waits for a pause in the taps. */
async function apuntar() {
  cerrarPaso();
  esperar(asentar, 2000);
  await tomarLoLejano();
  if (!(await apuntarEstado(S, mientrasValga()))) guardarYa();
}

async function asentar() {
  const plazo = _guardaPendiente;
  const texto = await textoConCalma(S, mientrasValga());
  // Otherwise a newer save has taken its place.
  if (_guardaPendiente === plazo) guardarYa(texto ?? undefined);
}

/** Writes a waiting save at once; does nothing when none waits. `texto`: what the document reads now, if that is known. */
export function guardarYa(texto?: string) {
  if (_guardaPendiente === undefined) return;
  cerrarPaso();
  const doc = S;
  tomarLoAjeno();
  clearTimeout(_guardaPendiente);
  _guardaPendiente = undefined;
  void escribir(S === doc ? texto : undefined);
}

async function escribir(texto?: string) {
  if (!(await guardarDondeQuepa(S, texto))) toast('No he podido guardar los cambios', { grave: true });
}
