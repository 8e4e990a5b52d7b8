// The few documents that the account keeps in the cloud. Nothing here is tried again, and nothing waits longer than 20 s.

import { aCampos, deCampos } from '../../nucleo/nube/valores';
import { anotarUnaVez } from '../../nucleo/registro';
import { leido, pide } from './red';
import { tokenActual } from './sesion';
import { config } from './sesion/config';

/** The access rules say no: so they do where there is no such home. */
export class Prohibido extends Error {}
/** Somebody wrote since the document was read: what would have been written is out of date. */
export class YaNoVale extends Error {}

/** A document may hold 1 MiB, with a margin: the cloud counts otherwise. One that is longer is not written at all. */
const TOPE = 950_000;
/** Up to where what is long may fill it. What is short, as the menu of some weeks, finds room in what this leaves. */
const TOPE_DE_LO_LARGO = 850_000;
const CORTO = 60_000;
const largoDe = (valor: unknown): number => new TextEncoder().encode(JSON.stringify(valor)).length;

/** The slices that were too long when they last had something new. */
export const sinSitio = new Set<string>();
/**
 * Whether there is room for a slice beside what else the document holds: one that grows for years, such as a diary or a
 * kitty, stays here before it takes the room of the others.
 */
export function cabe(clave: string, valor: unknown, documento: Record<string, unknown>): boolean {
  const largo = largoDe(valor);
  const haySitio =
    largo < largoDe(documento[clave] ?? null) ||
    largoDe({ ...documento, [clave]: valor }) < (largo < CORTO ? TOPE : TOPE_DE_LO_LARGO);
  if (haySitio) sinSitio.delete(clave);
  else sinSitio.add(clave);
  if (!haySitio) anotarUnaVez('nube:sitio', `«${clave}» ya no cabe en la cuenta`);
  return haySitio;
}

const esQueNoVale = (estado: number, texto: string): boolean =>
  estado === 409 || estado === 412 || (estado === 400 && texto.includes('FAILED_PRECONDITION'));

interface Peticion {
  method?: 'GET' | 'PATCH' | 'DELETE';
  body?: string;
}
export interface Leido {
  datos: Record<string, unknown>;
  /** Names this state of the document for `escribirDoc`. */
  version: string;
}
export type Documentos = ReturnType<typeof documentosDe>;

/** The documents as whoever has that token may see them. */
export function documentosDe(token: () => Promise<string>) {
  /** One request to a document or to a listing; null when there is none. */
  async function pedir(ruta: string, opciones: Peticion = {}): Promise<Record<string, unknown> | null> {
    const raiz = `https://firestore.googleapis.com/v1/projects/${config.projectId}/databases/(default)/documents/`;
    const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${await token()}` };
    const { ok, estado, texto } = await pide(raiz + ruta, { headers, ...opciones });
    if (estado === 404) return null;
    if (ok) return leido(texto);
    const fallo = `Firestore ${estado}: ${texto.slice(0, 200)}`;
    if (esQueNoVale(estado, texto)) throw new YaNoVale(fallo);
    throw estado === 403 ? new Prohibido(fallo) : new Error(fallo);
  }

  async function leerDoc(ruta: string): Promise<Leido | null> {
    const doc = await pedir(ruta);
    return doc && { datos: deCampos(doc.fields), version: String(doc.updateTime) };
  }

  /**
   * Replaces those fields and leaves the others. `sobre` is the document that one has read, null when there was none: if
   * anybody has written since, nothing is written and it fails with `YaNoVale`.
   */
  async function escribirDoc(
    ruta: string,
    datos: Record<string, unknown>,
    sobre?: Pick<Leido, 'version'> | null,
  ): Promise<void> {
    const pregunta = new URLSearchParams(Object.keys(datos).map(nombre => ['updateMask.fieldPaths', nombre]));
    if (sobre) pregunta.set('currentDocument.updateTime', sobre.version);
    if (sobre === null) pregunta.set('currentDocument.exists', 'false');
    // In JSON what has no value is not there; the cloud would keep it, and give it back, as null.
    const body = JSON.stringify({ fields: aCampos(JSON.parse(JSON.stringify(datos))) });
    const escrito = await pedir(`${ruta}?${pregunta}`, { method: 'PATCH', body });
    if (!escrito) throw new YaNoVale('El documento ya no está');
  }

  return { pedir, leerDoc, escribirDoc, borrarDoc: (ruta: string) => pedir(ruta, { method: 'DELETE' }) };
}

export const nube = documentosDe(tokenActual);
