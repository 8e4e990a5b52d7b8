// The local error log: the only trace of a failure inside the phone app. Nothing here raises.

export interface Incidencia {
  cuando: string;
  donde: string;
  que: string;
  extra?: string;
}

const CLAVE_REGISTRO = 'olva-registro';
const TOPE = 50;
/** Letters of each text that are kept: a server's answer can be a whole page. */
const TOPE_TEXTO = 4000;

const SECRETOS = [
  /\bey[\w-]{10,}\.[\w-]{10,}\.[\w-]{10,}/g,
  /\bya29\.[\w.-]{20,}/g,
  /\b1\/\/[\w.-]{20,}/g,
  /\bAIza[\w-]{30,}/g,
  /\bg?sk[-_][\w-]{16,}/g,
  /\\?"?(?:(?:access_?token|id_?token|refresh_?token|client_secret|secret|password)\\?"?\s*[:=]\s*\\?"?|authorization\\?"?\s*[:=]\s*\\?"?(?:(?:bearer|basic)\s+)?)[\w.~+/-]{8,}\\?"?/gi,
  /-----BEGIN [^-]*PRIVATE KEY-----[\s\S]*?-----END [^-]*-----/g,
];

/** The text with everything that looks like a token, a key or a password covered. */
export const tapar = (texto: unknown): string =>
  SECRETOS.reduce((limpio, secreto) => limpio.replace(secreto, '«tapado»'), String(texto ?? ''));

function detalle(error: unknown): string {
  if (error == null) return '';
  if (error instanceof Error) return `${error.name}: ${error.message}\n${error.stack ?? ''}`.trim();
  if (typeof error === 'string') return error;
  try {
    return JSON.stringify(error) ?? String(error);
  } catch {
    return String(error);
  }
}

/** A failure as the log keeps it. */
const guardable = (error: unknown): string => tapar(detalle(error)).slice(0, TOPE_TEXTO);

/** A failure in its own words, or else in those. Plugins fail with texts and plain records too. */
export function mensajeDe(error: unknown, siNo = ''): string {
  const { message = error } = Object(error ?? '') as { message?: unknown };
  return (typeof message === 'string' && message) || siNo;
}

export function registro(): Incidencia[] {
  try {
    const lista = JSON.parse(localStorage.getItem(CLAVE_REGISTRO) ?? '[]');
    return Array.isArray(lista) ? lista : [];
  } catch {
    return [];
  }
}

export const hayRegistro = (): boolean => registro().length > 0;

export function limpiarRegistro() {
  try {
    localStorage.removeItem(CLAVE_REGISTRO);
  } catch {
    // Without storage there is no log to empty.
  }
}

export function anotar(donde: string, error?: unknown, extra?: string) {
  try {
    const que = guardable(error);
    const entrada: Incidencia = { cuando: new Date().toISOString(), donde, que };
    if (extra) entrada.extra = tapar(extra).slice(0, TOPE_TEXTO);
    if (que) console.error(`[olva:${donde}]`, que);
    localStorage.setItem(CLAVE_REGISTRO, JSON.stringify([...registro(), entrada].slice(-TOPE)));
  } catch {
    // Storage is full or missing: this entry is lost.
  }
}

/** What `hace` gives. A failure goes into the log, and `siNo` stands in for it. */
export function intenta<T, F = undefined>(donde: string, hace: () => T, siNo?: F): T | F {
  try {
    return hace();
  } catch (error) {
    anotar(donde, error);
    return siNo as F;
  }
}

/** For what is tried again at every change: more than once a day, it would push all others out of the log. */
export function anotarUnaVez(donde: string, error: unknown) {
  const [que = ''] = guardable(error).split('\n');
  const hoy = new Date().toISOString().slice(0, 10);
  const dicho = registro().some(
    una => una.donde === donde && una.que.startsWith(que) && una.cuando.startsWith(hoy),
  );
  if (!dicho) anotar(donde, error);
}

export function registroEnTexto(): string {
  const entradas = registro().map(({ cuando, donde, que, extra }) =>
    [`── ${cuando} · ${donde}`, que, ...(extra ? [extra] : [])].join('\n'),
  );
  return entradas.join('\n\n') || 'Sin incidencias registradas.';
}

let vigilando = false;

/** Records the errors that escape every guard. Start-up may run again: the listeners are installed once. */
export function vigilarErroresSueltos() {
  if (vigilando) return;
  vigilando = true;
  addEventListener('error', e =>
    anotar('suelto', e.error ?? e.message, `${e.filename || ''}:${e.lineno || ''}`),
  );
  addEventListener('unhandledrejection', e => anotar('promesa', e.reason));
}
