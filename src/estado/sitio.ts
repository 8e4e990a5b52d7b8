// What else takes room in localStorage, and gives it up when the document needs it.

import { CLAVE, MODO_DEMO } from './documento';

/** What was said to the assistant, which is no part of the document. */
export const CHARLA_ASISTENTE = MODO_DEMO ? 'olva-demo-asistente-charla' : 'olva-asistente-charla';
export const CLAVE_WEB = MODO_DEMO ? 'olva-demo-copias' : 'olva-copias';

export interface CopiaWeb {
  id: string;
  cuando: string;
  datos: string;
}
export function copiasWeb(): CopiaWeb[] {
  try {
    const lista = JSON.parse(localStorage.getItem(CLAVE_WEB) || '[]');
    return Array.isArray(lista) ? lista.filter(Boolean) : [];
  } catch {
    return [];
  }
}
const ponCopias = (copias: readonly CopiaWeb[]) =>
  copias.length
    ? localStorage.setItem(CLAVE_WEB, JSON.stringify(copias))
    : localStorage.removeItem(CLAVE_WEB);

/** Makes room: of all that is stored here, one misses the assistant's talk least. True when there was one. */
export function soltarCharla(): boolean {
  const habia = localStorage.getItem(CHARLA_ASISTENTE) !== null;
  localStorage.removeItem(CHARLA_ASISTENTE);
  return habia;
}

/** A stored text that could not be read waits here for someone to look at it. */
const CLAVE_ILEGIBLE = `${CLAVE}-ilegible`;
export const hayIlegible = (): boolean => localStorage.getItem(CLAVE_ILEGIBLE) !== null;
export const olvidarIlegible = () => localStorage.removeItem(CLAVE_ILEGIBLE);

/** Keeps the stored text aside, before another takes its place. Where there is no room for it twice, it moves. */
export function apartar() {
  const texto = localStorage.getItem(CLAVE);
  if (!texto) return;
  try {
    localStorage.setItem(CLAVE_ILEGIBLE, texto);
  } catch {
    localStorage.removeItem(CLAVE);
    try {
      localStorage.setItem(CLAVE_ILEGIBLE, texto);
    } catch {
      localStorage.setItem(CLAVE, texto);
    }
  }
}

/** Writes, making room where there is none: after the talk, what could not be read goes, then the oldest copies. */
export function conSitio(escribe: () => void) {
  let fallo: unknown;
  const cabe = () => {
    try {
      escribe();
      return true;
    } catch (error) {
      fallo = error;
      return false;
    }
  };
  const fuera = new Map<string, string>();
  for (const clave of [CHARLA_ASISTENTE, CLAVE_ILEGIBLE]) {
    if (cabe()) return;
    const texto = localStorage.getItem(clave);
    if (texto) fuera.set(clave, texto);
    localStorage.removeItem(clave);
  }
  const copias = copiasWeb();
  for (let n = 0; n <= copias.length; n++) {
    ponCopias(copias.slice(n));
    if (cabe()) return;
  }
  // It was none of them that took the room.
  ponCopias(copias);
  for (const [clave, texto] of fuera) localStorage.setItem(clave, texto);
  throw fallo;
}
