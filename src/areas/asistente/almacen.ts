// What must never be part of the document, and so never reaches copies, exports or clouds: the user's keys, one a
// provider, and the conversation.

import { CHARLA_ASISTENTE } from '../../estado';
import type { Mensaje } from '../../nucleo/asistente/asistente';
import { esMapa } from '../../nucleo/mapa';

const CLAVES_ASISTENTE = 'olva-asistente-claves';
/** Where the key stood when there was only one provider. */
const CLAVE_ASISTENTE = 'olva-asistente-clave';
const MAX_CHARLA = 40;

type Claves = Record<string, string>;

const leido = (entrada: string): unknown => JSON.parse(localStorage.getItem(entrada) ?? 'null');
const escribe = (claves: Claves) => localStorage.setItem(CLAVES_ASISTENTE, JSON.stringify(claves));

export function clavesAsistente(): Claves {
  try {
    const guardadas = leido(CLAVES_ASISTENTE);
    const claves = esMapa(guardadas) ? (guardadas as Claves) : {};
    const vieja = localStorage.getItem(CLAVE_ASISTENTE);
    if (vieja) {
      claves.anthropic ||= vieja;
      // Written before the old one goes: storage may refuse it.
      escribe(claves);
      localStorage.removeItem(CLAVE_ASISTENTE);
    }
    return claves;
  } catch {
    return {};
  }
}

/** Without a text the key goes. */
export function guardarClaveAsistente(clave: string, proveedor: string) {
  const { [proveedor]: _, ...otras } = clavesAsistente();
  try {
    escribe(clave ? { ...otras, [proveedor]: clave } : otras);
  } catch {
    // Whoever asked for it looks at what is stored.
  }
}

/** Where storage refuses it, it lasts as long as the page. */
let sinSitio: Mensaje[] | undefined;

const esMensaje = (x: unknown): x is Mensaje => esMapa(x) && typeof x.texto === 'string';

export function charlaAsistente(): Mensaje[] {
  if (sinSitio) return sinSitio;
  try {
    const charla = leido(CHARLA_ASISTENTE);
    return Array.isArray(charla) ? charla.filter(esMensaje) : [];
  } catch {
    return [];
  }
}

export function guardarCharla(charla: readonly Mensaje[]) {
  const ultimos = charla.slice(-MAX_CHARLA);
  sinSitio = undefined;
  try {
    localStorage.setItem(CHARLA_ASISTENTE, JSON.stringify(ultimos));
  } catch {
    sinSitio = ultimos;
  }
}
