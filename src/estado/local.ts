// localStorage, where the tabs of a browser meet: the text of the document with its numbers or, of one that it has no room
// for, the numbers alone.

import { intenta } from '../nucleo/registro';
import type { Parte } from './cambios';
import { CLAVE } from './documento';

export interface Apunte {
  /** How many times the document was written: tells the newer text, whatever the clock says. */
  vez: number;
  /** Null: wiped on purpose. */
  texto: string | null;
}
export interface Escrito extends Apunte {
  /** The number of the text that it was written over. */
  sobre: number;
}

/** A browser that forbids storage still runs the app, for as long as the page is open. */
export const textoGuardado = (clave = CLAVE): string | null =>
  intenta('estado:cargar', () => localStorage.getItem(clave), null);

/** Ends the text in localStorage: its own number, and that of the text that it was written over. */
export const CLAVE_VEZ = '_vez';
const SELLO = /,"_vez":"([\d.]+) ([\d.]+)"\}$/;

export const ponGuardado = (texto: string, vez: number, sobre: number) =>
  localStorage.setItem(CLAVE, `${texto.slice(0, -1)},"${CLAVE_VEZ}":"${vez} ${sobre}"}`);
export function guardado(): Escrito {
  const texto = textoGuardado();
  const [suyo, vez = 0, sobre = 0] = SELLO.exec(texto?.slice(-100) ?? '') ?? [];
  return {
    texto: texto && suyo ? `${texto.slice(0, -suyo.length)}}` : texto,
    vez: Number(vez),
    sobre: Number(sobre),
  };
}

/** What leads to a text from the one with the number `sobre`, and from no other. */
export interface Cambio {
  sobre: number;
  vez: number;
  partes: Parte[];
}
/** The two numbers of a text that IndexedDB alone has room for, and what leads there from the one that it still holds. */
export const CLAVE_LEJOS = `${CLAVE}-lejos`;
export function lejos(): (Omit<Escrito, 'texto'> & { cambios: Cambio[] }) | null {
  const [, vez, sobre, cambios] = /^(\S+) (\S+) ?(.*)/s.exec(textoGuardado(CLAVE_LEJOS) ?? '') ?? [];
  return vez && Number(vez) > guardado().vez
    ? { vez: Number(vez), sobre: Number(sobre), cambios: JSON.parse(cambios || '[]') }
    : null;
}
export const ponLejos = (vez: number, sobre: number, cambios: readonly Cambio[] = []) =>
  localStorage.setItem(CLAVE_LEJOS, `${vez} ${sobre}${cambios.length ? ` ${JSON.stringify(cambios)}` : ''}`);

export function vaciar() {
  localStorage.removeItem(CLAVE);
  localStorage.removeItem(CLAVE_LEJOS);
}
