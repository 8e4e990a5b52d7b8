// The app's voice and its ear. Both are a more comfortable way to read and to type, and no more: without the plugin,
// the permission or a voice everything works in silence, and nothing here may hold up a screen.

import { conTiempo } from '../../nucleo/conTiempo';
import { anotar, mensajeDe } from '../../nucleo/registro';
import { enApp, movil } from '../../plataforma';

const IDIOMA = 'es-ES';
const TIEMPO = 3000;
/** The system's dialog waits for somebody to answer it. */
const TIEMPO_PERMISO = 60_000;

/* Speaking */

/**
 * Only voices of the device itself: others send what they read to a server. Browsers look for theirs when they are
 * first asked for them; the phone's web view has none.
 */
async function vozPropia(): Promise<SpeechSynthesisVoice | undefined> {
  const sintesis = enApp() ? undefined : globalThis.speechSynthesis;
  if (!sintesis) return undefined;
  if (!sintesis.getVoices().length)
    await conTiempo(
      new Promise(hay => sintesis.addEventListener('voiceschanged', hay, { once: true })),
      TIEMPO,
    );
  return sintesis.getVoices().find(({ lang, localService }) => localService && /^es\b/i.test(lang));
}

interface Lectura {
  /** `sola`: it came to its end, and nobody stopped it. */
  alFinal?: (sola: boolean) => unknown;
}
let lectura: Lectura | undefined;

function termina(sola: boolean) {
  const fue = lectura;
  lectura = undefined;
  fue?.alFinal?.(sola);
}

/** Engines refuse what is longer than this. */
const TRAMOS = /[\s\S]{1,3000}(?:\s|$)/g;

/** Resolves once it has been said; false where nothing can speak. */
async function pronuncia(text: string): Promise<boolean> {
  if (movil.lectura) {
    await movil.lectura.speak({ text, lang: IDIOMA, rate: 1 });
    return true;
  }
  const voz = await vozPropia();
  if (!voz) return false;
  await new Promise((dicho, mal) => {
    const frase = Object.assign(new SpeechSynthesisUtterance(text), { voice: voz, lang: voz.lang });
    frase.onend = dicho;
    frase.onerror = ({ error }) => mal(new Error(error));
    speechSynthesis.speak(frase);
  });
  return true;
}

/** Whatever was being said ends, and nobody listens: the microphone would hear it. */
export async function hablar(texto: string, opciones: Lectura = {}) {
  const dicho = texto.trim();
  if (!dicho) return;
  const callado = silencio();
  const mia = { ...opciones };
  lectura = mia;
  /** Nobody has stopped it, nor begun another one. */
  const sigue = () => lectura === mia;
  await callado;
  let bien = true;
  try {
    for (const tramo of dicho.match(TRAMOS) ?? [dicho]) if (sigue() && bien) bien = await pronuncia(tramo);
  } catch (error) {
    bien = false;
    if (sigue()) anotar('voz:hablar', error);
  }
  if (sigue()) termina(bien);
}

export async function callar() {
  termina(false);
  try {
    if (movil.lectura) await conTiempo(movil.lectura.stop(), TIEMPO);
    else globalThis.speechSynthesis?.cancel();
  } catch (error) {
    anotar('voz:callar', error);
  }
}

/* Listening */

/** What can be done here, and why one cannot dictate: each is put right somewhere else. */
export interface Posible {
  dictado: boolean;
  permiso: boolean;
  hablar: boolean;
  motivo: string;
}

export async function disponible(): Promise<Posible> {
  const habla = !!movil.lectura || !!(await vozPropia());
  const sin = (motivo: string) => ({ dictado: false, permiso: false, hablar: habla, motivo });
  // The app's pages are newer than the app itself: its plugin may be still to come.
  if (!movil.dictado)
    return sin(
      enApp()
        ? 'esta versión de la app todavía no trae el dictado'
        : 'el dictado solo funciona dentro de la app',
    );
  try {
    const dicho = await conTiempo(movil.dictado.disponible(), TIEMPO);
    if (!dicho) return sin('el micrófono no contesta');
    const { hay, permiso } = dicho;
    return {
      dictado: hay,
      permiso,
      hablar: habla,
      motivo: hay ? '' : 'este móvil no trae reconocimiento de voz',
    };
  } catch (error) {
    anotar('voz:disponible', error);
    return sin('el micrófono no contesta');
  }
}

export async function pedirPermiso(): Promise<boolean> {
  try {
    const dicho = movil.dictado && (await conTiempo(movil.dictado.pedirPermiso(), TIEMPO_PERMISO));
    return !!dicho?.permiso;
  } catch (error) {
    anotar('voz:permiso', error);
    return false;
  }
}

interface Oido {
  asas: { remove(): Promise<void> }[];
  /** Somebody else stopped it. */
  alCortar?: () => unknown;
}
let oido: Oido | undefined;

function soltar(): Oido | undefined {
  const fue = oido;
  oido = undefined;
  for (const asa of fue?.asas ?? []) void asa.remove().catch(() => {});
  return fue;
}

/** True once it listens. It is over with the final text, with a failure, or when somebody stops it. */
export async function escuchar(
  alOir: (texto: string) => unknown,
  alFinal: (texto: string) => unknown,
  alFallar: (motivo: string) => unknown,
  alCortar?: () => unknown,
): Promise<boolean> {
  const { dictado } = movil;
  if (!dictado) return false;
  const callado = parar();
  const mio: Oido = { asas: [], alCortar };
  oido = mio;
  /** Nobody has stopped it, nor begun another one. */
  const sigue = () => oido === mio;
  await callado;
  if (!sigue()) return false;
  const siSigue =
    <D>(hace: (datos: D) => unknown) =>
    (datos: D) =>
      sigue() && hace(datos);
  mio.asas = [
    dictado.addListener(
      'parcial',
      siSigue(({ texto }) => alOir(texto ?? '')),
    ),
    dictado.addListener(
      'final',
      siSigue(({ texto }) => {
        soltar();
        alFinal(texto ?? '');
      }),
    ),
    dictado.addListener(
      'fallo',
      siSigue(({ motivo }) => {
        soltar();
        alFallar(motivo || 'no ha salido');
      }),
    ),
  ];
  try {
    await dictado.escuchar({ idioma: IDIOMA });
    return sigue();
  } catch (error) {
    anotar('voz:escuchar', error);
    if (sigue()) {
      soltar();
      alFallar(mensajeDe(error, 'no he podido escuchar'));
    }
    return false;
  }
}

export async function parar() {
  soltar()?.alCortar?.();
  try {
    if (movil.dictado) await conTiempo(movil.dictado.parar(), TIEMPO);
  } catch (error) {
    anotar('voz:parar', error);
  }
}

/** Nobody is in front any more: no open microphone, and no voice that reads on. */
export const silencio = async () => {
  await Promise.all([parar(), callar()]);
};
