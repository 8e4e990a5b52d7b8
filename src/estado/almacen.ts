// The text of the document, in the two stores that a browser has. The newer of the two counts.
//
// localStorage is where it lives, and where the tabs meet. Browsers write it to disk when they please, up to minutes later.
// IndexedDB is the reserve: what it calls written is there after a crash as well.
//
// One that has outgrown localStorage is far away ("lejos"), in IndexedDB alone. Then localStorage holds its number, by which
// the tabs hear of each other, and until IndexedDB is done also what changed: the page may go first.
//
// Each text has a number (`vez`), and knows that of the text that it was written over (`sobre`): so a tab can tell whether
// another one had read what this one has written.

import { conTiempo } from '../nucleo/conTiempo';
import { anotar } from '../nucleo/registro';
import { cambiosDe, conCambios, type Parte } from './cambios';
import { CLAVE } from './documento';
import {
  type Apunte,
  type Cambio,
  CLAVE_LEJOS,
  type Escrito,
  guardado,
  lejos,
  ponGuardado,
  ponLejos,
  textoGuardado,
  vaciar,
} from './local';
import { escribir, lectura } from './reserva';
import { conSitio } from './sitio';

const NADA: Apunte = { vez: 0, texto: null };
/** What this tab last read or wrote in localStorage, where the tabs meet; and in IndexedDB. */
let visto = NADA;
let reservado = NADA;
/**
 * What this tab had there lately, the newest last: another tab may still be writing over any of it. All tabs have had the
 * time to hear of the first.
 */
const recientes = [{ apunte: NADA, desde: 0 }];
const ENTERADAS = 2000;

function ponVisto(apunte: Apunte) {
  const ahora = performance.now();
  recientes.push({ apunte, desde: ahora });
  while (recientes[1] && ahora - recientes[1].desde > ENTERADAS) recientes.shift();
  visto = apunte;
}

/** Whether that is the newest text, and IndexedDB has it. An older one may read the same: somebody took a change back. */
const estaReservado = (texto: string): boolean => texto === reservado.texto && reservado.vez >= visto.vez;

/** The decimals are chance: two tabs may write at once. */
const vezSiguiente = () => Math.floor(Math.max(visto.vez, reservado.vez)) + 1 + Math.random();

/* IndexedDB */

const VEZ = `${CLAVE}-vez`;
/** Its number once more, and that of the text that it was written over. */
const SOBRE = `${CLAVE}-sobre`;

interface Reserva extends Apunte {
  /** The last of it stands in localStorage alone: the page went while it was being written. */
  aMedias: boolean;
}
/** What IndexedDB holds, if it is newer than the text with that number, and was written over it. */
async function deReserva(vezQueHay: number): Promise<Reserva | null> {
  const lee = await lectura();
  // Not a number where nothing was ever written. Reading it alone costs next to nothing.
  const escrita = Number(await lee<number>(VEZ));
  if (escrita === visto.vez && escrita > reservado.vez) reservado = visto;

  let vez = escrita;
  const faltan: Parte[][] = [];
  for (const cambio of lejos()?.cambios ?? [])
    if (cambio.sobre === vez) {
      faltan.push(cambio.partes);
      vez = cambio.vez;
    }
  if (!(vez > vezQueHay)) return null;
  // An older version of the app leaves the pair of an earlier text standing.
  const [vezDelPar, sobre = 0] = (await lee<[number, number]>(SOBRE)) ?? [];
  if (vezDelPar === escrita && sobre < vezQueHay) return null;
  const texto = await lee<string | null>(CLAVE);
  return { vez, texto: texto ? faltan.reduce(conCambios, texto) : null, aMedias: faltan.length > 0 };
}

/** False when it could not: the next call tries again, also with the same text. */
async function alDisco(apunte: Apunte, sobre: number): Promise<boolean> {
  reservado = apunte;
  try {
    await escribir({ [CLAVE]: apunte.texto, [VEZ]: apunte.vez, [SOBRE]: [apunte.vez, sobre] });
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
  if (estaReservado(texto)) {
    if (sola) avisar(reservado);
    return true;
  }
  const apunte = { vez: vezSiguiente(), texto };
  const sobre = visto.vez;
  const dicho = sola && adelantar(apunte);
  if (!(await alDisco(apunte, sobre))) return false;
  if (sola && !dicho) avisar(apunte);
  // Where a newer one is told of by now, of this tab or another, its changes are still needed.
  if (dicho && textoGuardado(CLAVE_LEJOS)?.startsWith(`${apunte.vez} `)) ponLejos(apunte.vez, sobre);
  return true;
}

/** Tells the other tabs of a text before IndexedDB has it, by what changed. False when that is too much for localStorage. */
function adelantar(apunte: Apunte): boolean {
  if (!reservado.texto || !apunte.texto) return false;
  const partes = cambiosDe(reservado.texto, apunte.texto);
  const cambio = { sobre: reservado.vez, vez: apunte.vez, partes };
  try {
    ponLejos(apunte.vez, visto.vez, [...(lejos()?.cambios ?? []), cambio]);
  } catch {
    return false;
  }
  ponVisto(apunte);
  return true;
}

/** Tells them of a text that IndexedDB has. */
function avisar(apunte: Apunte) {
  if (apunte.vez === visto.vez) return;
  try {
    if (lejos()?.vez !== apunte.vez) conSitio(() => ponLejos(apunte.vez, visto.vez));
    ponVisto(apunte);
  } catch (error) {
    anotar('estado:avisar', error);
  }
}

/* Both */

/** Writes the text into both stores. Fails, with the last one in its place, when it is in neither. */
export function asentar(texto: string) {
  if (texto === visto.texto && visto.vez >= reservado.vez) return;
  const vez = estaReservado(texto) ? reservado.vez : vezSiguiente();
  const sobre = visto.vez;
  try {
    if (texto.length > TOPE && reservado.texto) throw new Error('el documento ya no cabe en localStorage');
    conSitio(() => ponGuardado(texto, vez, sobre));
  } catch (error) {
    if (!estaReservado(texto)) throw error;
    avisar(reservado);
    return;
  }
  localStorage.removeItem(CLAVE_LEJOS);
  ponVisto({ vez, texto });
  if (vez !== reservado.vez) void alDisco(visto, sobre);
}

/** What localStorage held when the start looked; null where IndexedDB is known to have a newer text. */
export const textoAMano = (): string | null => (lejos() ? null : visto.texto);

/** What IndexedDB had to say counts here from now on. */
function traer({ vez, texto, aMedias }: Reserva) {
  reservado = { vez, texto };
  if (texto === null) return olvidar(reservado);
  asentar(texto);
  if (!aMedias) return;
  reservado = { vez, texto: null };
  void reservar(texto);
}

let tarde: Promise<DeOtra | null> = Promise.resolve(null);
/** The newest text, where IndexedDB was too slow for the start: by now it is like one that another tab has written. */
export const loQueLlegaTarde = () => tarde;

function llegarTarde(nuevo: Reserva | null, comun: string | null): DeOtra | null {
  if (borrado || !nuevo || nuevo.texto === comun) return null;
  traer(nuevo);
  borrado = nuevo.texto === null;
  return { texto: nuevo.texto, comun, aLaVez: true };
}

/** The newest text that there is, in localStorage from then on. Null when there is none, or when it was wiped. */
export async function ultimoTexto(): Promise<string | null> {
  const local = guardado();
  ponVisto(local);
  try {
    const leyendo = deReserva(local.vez);
    // What has outgrown localStorage is nowhere else: a slow disk is waited for.
    const nuevo = await conTiempo(leyendo, lejos() ? 30_000 : 3000, 'lento' as const);
    if (nuevo === 'lento') {
      tarde = leyendo.then(reserva => llegarTarde(reserva, local.texto)).catch(() => null);
    } else if (nuevo) {
      traer(nuevo);
      return nuevo.texto;
    }
  } catch (error) {
    anotar('estado:reserva', error);
  }
  return local.texto;
}

/** The text of IndexedDB, whatever its age: for when the other one cannot be read. */
export const textoDeReserva = async (): Promise<string | null> => {
  try {
    return (await conTiempo(deReserva(-1), 2000))?.texto ?? null;
  } catch {
    return null;
  }
};

function olvidar(apunte: Apunte) {
  visto = apunte;
  vaciar();
}

let borrado = false;
/** Whether the home was wiped since the page loaded, here or in another tab: no save brings it back. */
export const estaBorrado = (): boolean => borrado;

/** Wipes both stores for good. Resolves once not even a crash would bring the text back. */
export async function borrarEstado() {
  borrado = true;
  olvidar({ vez: vezSiguiente(), texto: null });
  await conTiempo(alDisco(visto, visto.vez), 3000);
}

/* Other tabs */

export interface DeOtra {
  /** Null: wiped on purpose. */
  texto: string | null;
  /** The last text that both tabs knew. */
  comun: string | null;
  /** The other one wrote before it heard of what this one had written. */
  aLaVez: boolean;
}
function tomar(escrito: Escrito): DeOtra {
  const aLaVez = escrito.sobre !== visto.vez;
  const { apunte: comun } = recientes.findLast(({ apunte }) => apunte.vez === escrito.sobre) ?? recientes[0]!;
  ponVisto(escrito);
  borrado ||= escrito.texto === null;
  return { texto: escrito.texto, comun: comun.texto, aLaVez };
}

/** What another tab has written since this one last read or wrote; it counts as read from then on. */
export function loDeOtra(): DeOtra | null {
  if (lejos()) return null;
  const escrito = guardado();
  return escrito.vez === visto.vez || (escrito.texto === null && visto.texto === null)
    ? null
    : tomar(escrito);
}

/** The text with that number, from one that this tab knows and what has changed since. */
function porCambios(vez: number, cambios: readonly Cambio[]): string | null {
  const conocido = recientes.find(({ apunte }) => apunte.vez === vez);
  if (conocido) return conocido.apunte.texto;
  const ultimo = cambios.find(cambio => cambio.vez === vez);
  const antes = ultimo && porCambios(ultimo.sobre, cambios);
  return antes ? conCambios(antes, ultimo.partes) : null;
}

/** The same of a text that IndexedDB alone has, or will have: this tab may just be writing over it there. */
export async function loDeOtraLejos(): Promise<DeOtra | null> {
  const anuncio = lejos();
  if (!anuncio || anuncio.vez === visto.vez) return null;
  const texto = porCambios(anuncio.vez, anuncio.cambios);
  const apunte = texto ? { vez: anuncio.vez, texto } : await deReserva(-1);
  if (!apunte || apunte.vez === visto.vez) return null;
  reservado = apunte;
  return tomar({ ...apunte, sobre: anuncio.sobre });
}
