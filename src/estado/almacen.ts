// The text of the document, in the two stores that a browser has. localStorage is where it lives, but browsers write
// it to disk when they please, up to minutes later; what IndexedDB calls written is there after a crash as well. The
// newer of the two texts counts. One that has outgrown localStorage lives in IndexedDB alone, and localStorage holds its
// number, by which the tabs hear of each other, and until IndexedDB is done also what changed: the page may go first.

import { conTiempo } from '../nucleo/conTiempo';
import { anotar } from '../nucleo/registro';
import { cambiosDe, conCambios, type Parte } from './cambios';
import { CLAVE, MODO_DEMO } from './documento';

/** A stored text that could not be read waits here for someone to look at it. */
export const CLAVE_ILEGIBLE = `${CLAVE}-ilegible`;
export const CLAVE_WEB = MODO_DEMO ? 'olva-demo-copias' : 'olva-copias';

interface Apunte {
  /** How many times the document was written: tells the newer text, whatever the clock says. */
  vez: number;
  /** Null: wiped on purpose. */
  texto: string | null;
}
interface Escrito extends Apunte {
  /** The number of the text that it was written over. */
  sobre: number;
}

const NADA: Apunte = { vez: 0, texto: null };
/** What this tab last read or wrote where the tabs meet, and in IndexedDB. */
let visto = NADA;
let reservado = NADA;
/**
 * What this tab had there lately, the newest last: another tab may still be writing over any of it. All tabs have had the
 * time to hear of the first.
 */
const recientes = [{ apunte: NADA, desde: 0 }];
const ENTERADAS = 2000;

/** This text stands where the tabs meet. */
function esta(apunte: Apunte) {
  const ahora = performance.now();
  recientes.push({ apunte, desde: ahora });
  while (recientes[1] && ahora - recientes[1].desde > ENTERADAS) recientes.shift();
  visto = apunte;
}

/** A browser that forbids storage still runs the app, for as long as the page is open. */
export function textoGuardado(clave = CLAVE): string | null {
  try {
    return localStorage.getItem(clave);
  } catch (error) {
    anotar('estado:cargar', error);
    return null;
  }
}
/** The decimals are chance: two tabs may write at once. */
const vezSiguiente = () => Math.floor(Math.max(visto.vez, reservado.vez)) + 1 + Math.random();

/** Ends the text in localStorage: its own number, and that of the text that it was written over. */
export const CLAVE_VEZ = '_vez';
const sello = (vez: number, sobre: number) => `,"${CLAVE_VEZ}":"${vez} ${sobre}"}`;
const SELLO = /,"_vez":"([\d.]+) ([\d.]+)"\}$/;

function guardado(): Escrito {
  const texto = textoGuardado();
  const [suyo, vez = 0, sobre = 0] = SELLO.exec(texto?.slice(-100) ?? '') ?? [];
  return {
    texto: texto && suyo ? `${texto.slice(0, -suyo.length)}}` : texto,
    vez: Number(vez),
    sobre: Number(sobre),
  };
}

/** What leads to a text from the one with the number `sobre`, and from no other. */
interface Cambio {
  sobre: number;
  vez: number;
  partes: Parte[];
}
/** The two numbers of a text that IndexedDB alone has room for, and what leads there from the one that it still holds. */
export const CLAVE_LEJOS = `${CLAVE}-lejos`;
function lejos(): (Omit<Escrito, 'texto'> & { cambios: Cambio[] }) | null {
  const [, vez, sobre, cambios] = /^(\S+) (\S+) ?(.*)/s.exec(textoGuardado(CLAVE_LEJOS) ?? '') ?? [];
  return vez && Number(vez) > guardado().vez
    ? { vez: Number(vez), sobre: Number(sobre), cambios: JSON.parse(cambios || '[]') }
    : null;
}
const ponLejos = (vez: number, sobre: number, cambios: readonly Cambio[] = []) =>
  localStorage.setItem(CLAVE_LEJOS, `${vez} ${sobre}${cambios.length ? ` ${JSON.stringify(cambios)}` : ''}`);

/* IndexedDB */

const VEZ = `${CLAVE}-vez`;
const SOBRE = `${CLAVE}-sobre`;

let abierta: Promise<IDBDatabase> | undefined;
const reserva = () =>
  (abierta ??= new Promise<IDBDatabase>((bien, mal) => {
    const pide = indexedDB.open('olva', 1);
    pide.onupgradeneeded = () => pide.result.createObjectStore('documento');
    pide.onsuccess = () => bien(pide.result);
    pide.onerror = () => mal(pide.error);
  }).catch(error => {
    abierta = undefined;
    throw error;
  }));

const respuesta = <T>(pide: IDBRequest<T>) =>
  new Promise<T>((bien, mal) => {
    pide.onsuccess = () => bien(pide.result);
    pide.onerror = () => mal(pide.error);
  });

const terminada = (obra: IDBTransaction) =>
  new Promise<void>((bien, mal) => {
    obra.oncomplete = () => bien();
    obra.onabort = () => mal(obra.error);
  });

async function enReserva({ vez, texto }: Apunte, sobre: number) {
  const obra = (await reserva()).transaction('documento', 'readwrite', { durability: 'strict' });
  const caja = obra.objectStore('documento');
  caja.put(texto, CLAVE);
  caja.put(vez, VEZ);
  caja.put(sobre, SOBRE);
  // Left to itself it would wait for answers that a closing page never gets.
  obra.commit();
  await terminada(obra);
}

/**
 * What IndexedDB holds, if it is newer than that, and no tab wrote it before it had heard of that. Reading the numbers
 * alone costs next to nothing.
 */
async function deReserva(vezQueHay: number): Promise<Apunte | null> {
  const caja = (await reserva()).transaction('documento').objectStore('documento');
  // Not a number where nothing was ever written.
  let vez = Number(await respuesta(caja.get(VEZ)));
  if (vez === vezQueHay) reservado = visto;
  const faltan: Parte[][] = [];
  for (const cambio of lejos()?.cambios ?? [])
    if (cambio.sobre === vez) {
      faltan.push(cambio.partes);
      vez = cambio.vez;
    }
  const sobre = (await respuesta<number | undefined>(caja.get(SOBRE))) ?? vezQueHay;
  if (!(vez > vezQueHay) || sobre < vezQueHay) return null;
  const texto: string | null = (await respuesta(caja.get(CLAVE))) ?? null;
  return { vez, texto: texto && faltan.reduce(conCambios, texto) };
}

/** False when it could not: the next call tries again, also with the same text. */
async function alDisco(apunte: Apunte, sobre = visto.vez): Promise<boolean> {
  reservado = apunte;
  try {
    await enReserva(apunte, sobre);
    return true;
  } catch {
    if (reservado === apunte) reservado = { ...apunte, texto: null };
    return false;
  }
}

/** Above this length a text leaves no room in localStorage for what IndexedDB does not have yet. */
const TOPE = 5_000_000;
/** From this length on, a localStorage that takes the text holds up the taps of somebody in a hurry. */
const LARGO = 250_000;
export const esLargo = (): boolean =>
  Math.max(visto.texto?.length ?? 0, reservado.texto?.length ?? 0) > LARGO;

/**
 * Writes the text into IndexedDB alone, which hardly holds up anything. False where that is no use. `sola`: localStorage
 * has no room for it, and tells the other tabs where it is.
 */
export async function reservar(
  texto: string,
  sola = texto.length > TOPE || lejos() !== null,
): Promise<boolean> {
  const apunte = texto === reservado.texto ? reservado : { vez: vezSiguiente(), texto };
  const sobre = visto.vez;
  const dicho = sola && apunte !== reservado && adelantar(apunte);
  if (apunte !== reservado && !(await alDisco(apunte, sobre))) return false;
  // Where a newer one is told of by now, of this tab or another, its changes are still needed.
  if (dicho && textoGuardado(CLAVE_LEJOS)?.startsWith(`${apunte.vez} `)) ponLejos(apunte.vez, sobre);
  if (sola && !dicho) avisar(apunte);
  return true;
}

/** Tells of a text before IndexedDB has it, by what changed. False when that is too much for localStorage. */
function adelantar(apunte: Apunte): boolean {
  if (!reservado.texto || !apunte.texto) return false;
  const { vez: sobre, texto } = reservado;
  const cambio = { sobre, vez: apunte.vez, partes: cambiosDe(texto, apunte.texto) };
  try {
    ponLejos(apunte.vez, visto.vez, [...(lejos()?.cambios ?? []), cambio]);
  } catch {
    return false;
  }
  esta(apunte);
  return true;
}

/* localStorage */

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

/** The copies of a long document: localStorage has no room for it twice. */
export const copiasLargas = async (): Promise<CopiaWeb[]> => {
  const caja = (await reserva()).transaction('documento').objectStore('documento');
  return (await respuesta<CopiaWeb[] | undefined>(caja.get(CLAVE_WEB))) ?? [];
};
export async function ponCopiasLargas(copias: readonly CopiaWeb[]) {
  const obra = (await reserva()).transaction('documento', 'readwrite');
  obra.objectStore('documento').put(copias, CLAVE_WEB);
  await terminada(obra);
}

const ponCopias = (copias: readonly CopiaWeb[]) =>
  copias.length
    ? localStorage.setItem(CLAVE_WEB, JSON.stringify(copias))
    : localStorage.removeItem(CLAVE_WEB);

/** What was said to the assistant, which is no part of the document. */
export const CHARLA_ASISTENTE = MODO_DEMO ? 'olva-demo-asistente-charla' : 'olva-asistente-charla';

/** Of all that takes room here, a talk is what one misses least. Whether there was one. */
export function soltarCharla(): boolean {
  const habia = localStorage.getItem(CHARLA_ASISTENTE) !== null;
  localStorage.removeItem(CHARLA_ASISTENTE);
  return habia;
}

/** Writes, making room where there is none: after the talk, what could not be read goes, then the oldest copies. */
function conSitio(escribe: () => void) {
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

/** Tells the other tabs of a text that IndexedDB alone has. */
function avisar(apunte: Apunte) {
  if (apunte.vez === visto.vez) return;
  try {
    if (lejos()?.vez !== apunte.vez) conSitio(() => ponLejos(apunte.vez, visto.vez));
    esta(apunte);
  } catch (error) {
    anotar('estado:avisar', error);
  }
}

/** Writes the text into both stores. Fails, with the last one in its place, when it is in neither. */
export function asentar(texto: string) {
  if (texto === visto.texto) return;
  const vez = texto === reservado.texto ? reservado.vez : vezSiguiente();
  const sobre = visto.vez;
  try {
    if (texto.length > TOPE && reservado.texto) throw new Error('el documento ya no cabe en localStorage');
    conSitio(() => localStorage.setItem(CLAVE, texto.slice(0, -1) + sello(vez, sobre)));
  } catch (error) {
    if (texto !== reservado.texto) throw error;
    avisar(reservado);
    return;
  }
  localStorage.removeItem(CLAVE_LEJOS);
  esta({ vez, texto });
  if (vez !== reservado.vez) void alDisco(visto, sobre);
}

/** The newest text that there is, in localStorage from then on. Null when there is none, or when it was wiped. */
export async function ultimoTexto(): Promise<string | null> {
  esta(guardado());
  let nuevo: Apunte | null = null;
  try {
    // What has outgrown localStorage is nowhere else: a slow disk is waited for.
    nuevo = await conTiempo(deReserva(visto.vez), lejos() ? 30_000 : 3000);
    if (nuevo) {
      reservado = nuevo;
      if (nuevo.texto === null) olvidar(nuevo);
      else asentar(nuevo.texto);
    }
  } catch (error) {
    anotar('estado:reserva', error);
  }
  return (nuevo ?? visto).texto;
}

function olvidar(apunte: Apunte) {
  visto = apunte;
  localStorage.removeItem(CLAVE);
  localStorage.removeItem(CLAVE_LEJOS);
}

/** The text of IndexedDB, whatever its age: for when the other one cannot be read. */
export const textoDeReserva = async (): Promise<string | null> => {
  try {
    return (await conTiempo(deReserva(-1), 2000))?.texto ?? null;
  } catch {
    return null;
  }
};

/** Whether a damaged text is still kept aside. */
export const hayIlegible = (): boolean => localStorage.getItem(CLAVE_ILEGIBLE) !== null;
export const olvidarIlegible = () => localStorage.removeItem(CLAVE_ILEGIBLE);

/** Keeps the stored text aside, before another takes its place. Where there is no room for it twice, it moves. */
export function apartar() {
  const texto = textoGuardado();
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

/** Wipes both stores. Resolves once not even a crash would bring the text back. */
export async function borrarTextos() {
  olvidar({ vez: vezSiguiente(), texto: null });
  await conTiempo(alDisco(visto), 3000);
}

/* Other tabs */

export interface DeOtra {
  /** Null: wiped on purpose. */
  suyo: string | null;
  /** The last text that both tabs knew. */
  comun: string | null;
  /** The other one wrote before it heard of what this one had written. */
  aLaVez: boolean;
}
function tomar(suyo: Escrito): DeOtra {
  const aLaVez = suyo.sobre !== visto.vez;
  const { apunte: comun } = recientes.findLast(({ apunte }) => apunte.vez === suyo.sobre) ?? recientes[0]!;
  esta(suyo);
  return { suyo: suyo.texto, comun: comun.texto, aLaVez };
}

/** What another tab has written since this one last read or wrote; it counts as read from then on. */
export function loDeOtra(): DeOtra | null {
  if (lejos()) return null;
  const suyo = guardado();
  return suyo.vez === visto.vez || (suyo.texto === null && visto.texto === null) ? null : tomar(suyo);
}

/** The same of a text that IndexedDB alone has. */
export async function loDeOtraLejos(): Promise<DeOtra | null> {
  const suya = lejos();
  if (!suya || suya.vez === visto.vez) return null;
  const hay = await deReserva(-1);
  if (!hay || hay.vez === visto.vez) return null;
  reservado = hay;
  return tomar({ ...hay, sobre: suya.sobre });
}
