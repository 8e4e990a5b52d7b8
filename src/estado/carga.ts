import { azarDemo, enriquecerDemo, semillaDemo } from '../nucleo/demo';
import { hoyISO } from '../nucleo/fechas';
import { anotar } from '../nucleo/registro';
import { CLAVE, type Documento, MODO_DEMO, S_VACIO } from './documento';
import { migrar } from './migraciones';

/** A stored text that could not be read waits here for someone to look at it. */
export const CLAVE_ILEGIBLE = `${CLAVE}-ilegible`;

type Json = Record<string, unknown>;
const esObjeto = (x: unknown): x is Json => typeof x === 'object' && x !== null;

/** Copies the top-level keys, whole. A key "__proto__" in outside JSON must not reach the prototype. */
function pon<T extends object>(sobre: T, claves: object): T {
  for (const [clave, valor] of Object.entries(claves))
    if (clave !== '__proto__') (sobre as Json)[clave] = valor;
  return sobre;
}

/**
 * The document that any stored, exported or copied one becomes today: laid over an empty one and
 * migrated. It may still be unsound: ask `pareceSano`.
 */
export function documentoDe(guardado: unknown): Documento {
  const claves = esObjeto(guardado) && !Array.isArray(guardado) ? guardado : {};
  const doc = pon(S_VACIO(), claves);
  // Only the first schema had neither version nor profile.
  if (Object.keys(claves).length && !('v' in claves) && !('perfil' in claves)) doc.v = 1;
  migrar(doc);
  doc.perfil ??= { genero: '', comensales: 1, modulos: {} };
  return doc;
}

/** Fewer than these of our keys, and it is some other program's file. */
const CLAVES_PROPIAS = 3;

/** What was read, as a document of today; null when it is not one of ours or does not hold together. */
export function aceptar(leido: unknown): Documento | null {
  if (typeof leido !== 'object' || leido === null || Array.isArray(leido)) return null;
  const propias = Object.keys(S_VACIO()).filter(clave => Object.hasOwn(leido, clave));
  if (propias.length < CLAVES_PROPIAS) return null;
  const doc = documentoDe(leido);
  return pareceSano(doc) ? doc : null;
}

/** Keeps a text aside. Where there is no room for it twice, it moves. */
function apartar(texto: string) {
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

/** The stored document, or a fresh one. Never fails. */
export function cargarEstado(): Documento {
  if (MODO_DEMO) return cargarDemo();
  let texto: string | null = null;
  try {
    texto = localStorage.getItem(CLAVE);
    return documentoDe(JSON.parse(texto || '{}'));
  } catch (error) {
    anotar('estado:cargar', error);
    try {
      if (texto) apartar(texto);
    } catch (otro) {
      anotar('estado:cargar', otro);
    }
    return S_VACIO();
  }
}

/** Today's invented household: as the visitor left it, or a new one. */
export function cargarDemo(): Documento {
  const hoy = hoyISO();
  try {
    const guardado: unknown = JSON.parse(localStorage.getItem(CLAVE) || 'null');
    if (esObjeto(guardado) && guardado.demoDe === hoy) return documentoDe(guardado);
  } catch (error) {
    anotar('demo:cargar', error);
  }
  const doc = pon(S_VACIO(), semillaDemo());
  return pon(doc, enriquecerDemo(doc, hoy, azarDemo(2026)));
}

let borrado = false;

/** Removes the stored document for good: until the page loads again, no save brings it back. */
export function borrarEstado() {
  borrado = true;
  localStorage.removeItem(CLAVE);
}

/** Writes the document; false when it was refused or did not fit. */
export function guardarEstado(S: Documento): boolean {
  if (borrado) return true;
  try {
    if (!pareceSano(S)) throw new Error('el estado no pasa la comprobación mínima; no lo escribo');
    const texto = JSON.stringify(S);
    try {
      localStorage.setItem(CLAVE, texto);
    } catch (error) {
      if (localStorage.getItem(CLAVE_ILEGIBLE) === null) throw error;
      localStorage.removeItem(CLAVE_ILEGIBLE);
      localStorage.setItem(CLAVE, texto);
    }
    return true;
  } catch (error) {
    anotar('estado:guardar', error);
    return false;
  }
}

const listaONada = (x: unknown) => x === undefined || x === null || Array.isArray(x);

/**
 * Whether the collections that every screen walks are what they claim to be. Not a validation: it keeps
 * a broken document from taking the place of a sound one.
 */
export function pareceSano(S: unknown): S is Documento {
  return (
    esObjeto(S) &&
    ['compra', 'eventos', 'recetas', 'recProp'].every(k => Array.isArray(S[k])) &&
    ['vehiculos', 'plantas', 'mascotas'].every(k => listaONada(S[k])) &&
    (S.cafe === undefined || S.cafe === null || (esObjeto(S.cafe) && Array.isArray(S.cafe.tiros))) &&
    esObjeto(S.despensa) &&
    esObjeto(S.tareas)
  );
}
