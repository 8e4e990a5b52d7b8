import { hoyISO } from '../nucleo/fechas';
import { esMapa, type Mapa } from '../nucleo/mapa';
import { anotar, anotarUnaVez, intenta } from '../nucleo/registro';
import { respiro } from '../nucleo/respiro';
import { asentar, esLargo, estaBorrado, reservar, textoAMano, textoDeReserva, ultimoTexto } from './almacen';
import { renombrarCargos } from './cargos';
import { type Documento, MODO_DEMO, S_VACIO } from './documento';
import { darForma, pareceSano } from './forma';
import { CLAVE_VEZ, textoGuardado } from './local';
import { migrar } from './migraciones';
import { apartar } from './sitio';
import { textoConCalma } from './texto';

/** Copies the top-level keys, whole; null is missing. A key "__proto__" in outside JSON must not reach the prototype. */
function pon<T extends object>(sobre: T, claves: object): T {
  const destino = sobre as Mapa;
  for (const [clave, valor] of Object.entries(claves))
    if (clave !== '__proto__' && clave !== CLAVE_VEZ) destino[clave] = valor ?? destino[clave] ?? null;
  return sobre;
}

/**
 * The document that any stored, exported or copied one becomes today: laid over an empty one and
 * migrated. It may still be unsound: ask `pareceSano`.
 */
export function documentoDe(guardado: unknown): Documento {
  const claves = esMapa(guardado) ? guardado : {};
  const doc = pon(S_VACIO(), claves);
  // Only the first schema had neither version nor profile.
  if (Object.keys(claves).length && !('v' in claves) && !('perfil' in claves)) doc.v = 1;
  migrar(doc);
  darForma(doc);
  intenta('estado:cargos', () => renombrarCargos(doc));
  return doc;
}

/** Fewer than these of our keys, and it is some other program's file. */
const CLAVES_PROPIAS = 3;

/** What was read, as a document of today; null when it is not one of ours or does not hold together. */
export function aceptar(leido: unknown): Documento | null {
  if (!esMapa(leido)) return null;
  const propias = Object.keys(S_VACIO()).filter(clave => Object.hasOwn(leido, clave));
  if (propias.length < CLAVES_PROPIAS) return null;
  const doc = documentoDe(leido);
  return pareceSano(doc) ? doc : null;
}

/** The start stops here rather than greet somebody with an empty home. */
export class DocumentoRoto extends Error {
  constructor() {
    super('Lo que tenías guardado está dañado y no lo puedo leer. No he borrado nada.');
  }
}
/** The stored text is damaged: the next save sets it aside. */
let roto = false;

/** The document of that text, or a fresh one without it. Fails when it is damaged. */
export function cargarEstado(texto: string | null = textoGuardado()): Documento {
  try {
    const doc = documentoDe(JSON.parse(texto || '{}'));
    if (!pareceSano(doc)) throw new Error('el estado guardado no pasa la comprobación mínima');
    roto = false;
    return doc;
  } catch (error) {
    anotar('estado:cargar', error);
    roto = true;
    throw new DocumentoRoto();
  }
}

/** Nearly always the text at hand is the newest: it is read while IndexedDB is asked. */
async function leerAMano(): Promise<{ texto: string; doc: Documento } | null> {
  const texto = textoAMano();
  if (!texto) return null;
  // Ten years take long to read: by themselves, so that taps wait for nothing else.
  await respiro();
  try {
    const leido: unknown = JSON.parse(texto);
    await respiro();
    const doc = documentoDe(leido);
    return pareceSano(doc) ? { texto, doc } : null;
  } catch {
    return null;
  }
}

/** The newest document that can be read. */
export async function abrirEstado(): Promise<Documento> {
  if (MODO_DEMO) return cargarDemo(await ultimoTexto());
  const buscando = ultimoTexto();
  const aMano = await leerAMano();
  const texto = await buscando;
  if (aMano && aMano.texto === texto) {
    roto = false;
    return aMano.doc;
  }
  try {
    return cargarEstado(texto);
  } catch (error) {
    const deReserva = await textoDeReserva();
    if (!deReserva || deReserva === texto) throw error;
    return cargarEstado(deReserva);
  }
}

/** Today's invented household: as the visitor left it, or a new one. */
async function cargarDemo(texto: string | null): Promise<Documento> {
  const hoy = hoyISO();
  try {
    const guardado: unknown = JSON.parse(texto || 'null');
    if (esMapa(guardado) && guardado.demoDe === hoy) return documentoDe(guardado);
  } catch (error) {
    anotar('demo:cargar', error);
  }
  const { azarDemo, enriquecerDemo, semillaDemo } = await import('../nucleo/demo');
  const doc = pon(S_VACIO(), semillaDemo());
  return pon(doc, enriquecerDemo(doc, hoy, azarDemo(2026)));
}

/** Writes the document, whose text may be there already; false when it was refused or did not fit. */
export function guardarEstado(S: Documento, hecho?: string): boolean {
  if (estaBorrado()) return true;
  try {
    if (!pareceSano(S)) throw new Error('el estado no pasa la comprobación mínima; no lo escribo');
    const texto = hecho ?? JSON.stringify(S);
    if (roto) apartar();
    roto = false;
    asentar(texto);
    return true;
  } catch (error) {
    anotarUnaVez('estado:guardar', error);
    return false;
  }
}

/**
 * Saves a long document so that it survives a crash, and leaves `guardarEstado` for later; false when it is due now. Once
 * `vale` says no, a newer save is on its way.
 */
export async function apuntarEstado(S: Documento, vale: () => boolean): Promise<boolean> {
  if (estaBorrado() || roto || !esLargo() || !pareceSano(S)) return false;
  const texto = await textoConCalma(S, vale);
  return texto === null || reservar(texto);
}

/** Writes the document, also one that has outgrown localStorage. False when it was refused or fits nowhere. */
export const guardarDondeQuepa = async (S: Documento, hecho?: string): Promise<boolean> =>
  guardarEstado(S, hecho) || (pareceSano(S) && reservar(hecho ?? JSON.stringify(S), true));
