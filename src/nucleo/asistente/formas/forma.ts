// What each of the three ways of asking has to tell.

export interface Turno {
  rol: 'user' | 'asistente';
  texto: string;
}

/** What is sent: a POST of `body` as JSON. The key travels in the headers alone. */
export interface Peticion {
  url: string;
  headers: Record<string, string>;
  body: Record<string, unknown>;
}

interface Encargo {
  url: string;
  clave: string;
  modelo: string;
  sistema: string;
  /** The question stands last. */
  turnos: readonly Turno[];
  stream: boolean;
}

/** An answer, or the reason why there is none. */
export type Respuesta =
  | { texto: string; cortada: boolean; tokens: number; error?: undefined }
  | { texto: ''; error: string; cortada?: undefined; tokens?: undefined };

/** What one event of a streamed answer says; most say little. */
export interface Pieza {
  texto?: string;
  /** To be added up. */
  tokens?: number;
  /** Of the whole call so far: it takes the place of the last one. */
  total?: number;
  /** It stopped before it was complete. */
  cortada?: boolean;
  error?: string;
}

export interface Dialecto {
  peticion(encargo: Encargo): Peticion;
  /** A whole answer without an error of its own. */
  respuesta(json: unknown): Respuesta;
  pieza(json: unknown): Pieza;
}

/**
 * The answer's limit. It has to hold what a model thinks and a whole week of menu, which comes late: a cut answer
 * loses it.
 */
export const MAX_TOKENS = 8000;

export const SIN_MOTIVO = 'error de la API';
export const NO_QUIERE = 'no ha querido responder a eso';
const SIN_TEXTO = 'respuesta sin texto';

export const fallida = (error: string): Respuesta => ({ texto: '', error });

/** Models of one's own write what they think before their answer, some without a word for its beginning. */
export const sinPensar = (texto: string): string =>
  texto.replace(/^[\s\S]*<\/think>|^\s*<think>[\s\S]*/, '').trim();

export function lograda(texto: string, cortada: boolean, tokens: number): Respuesta {
  const limpio = sinPensar(texto);
  return limpio ? { texto: limpio, cortada, tokens } : fallida(SIN_TEXTO);
}
