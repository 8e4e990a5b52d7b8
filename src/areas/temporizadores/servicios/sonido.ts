import { movil } from '../../../plataforma';

const IDIOMA = 'es-ES';

/** Only voices of the device itself: others send what they read to a server. */
const vozPropia = (): SpeechSynthesisVoice | undefined =>
  globalThis.speechSynthesis
    ?.getVoices()
    .find(({ lang, localService }) => localService && /^es\b/i.test(lang));

/** Browsers look for their voices when they are first asked for them. */
export const prepararVoz = () => {
  if (!movil.lectura) vozPropia();
};

/** Nobody waits for it, and it may stay silent. */
export function decir(texto: string) {
  if (movil.lectura) {
    movil.lectura.speak({ text: texto, lang: IDIOMA }).catch(() => {});
    return;
  }
  const voz = vozPropia();
  if (!voz) return;
  const lectura = new SpeechSynthesisUtterance(texto);
  lectura.voice = voz;
  lectura.lang = voz.lang;
  speechSynthesis.speak(lectura);
}

export function vibrar(patron: number[]) {
  try {
    navigator.vibrate?.(patron);
  } catch {
    // Without it, it still speaks and shows.
  }
}
