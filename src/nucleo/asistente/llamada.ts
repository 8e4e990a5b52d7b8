// Asking, and reading the answer: the same for every provider.

import { esMapa, type Mapa } from '../mapa';
import { chat } from './formas/chat';
import { contenido } from './formas/contenido';
import {
  type Dialecto,
  fallida,
  type Peticion,
  type Pieza,
  type Respuesta,
  SIN_MOTIVO,
  type Turno,
} from './formas/forma';
import { mensajes } from './formas/mensajes';
import { en, textoDe } from './json';
import { type Forma, fichaDe } from './proveedores';
import { SISTEMA, SISTEMA_ACCIONES, SISTEMA_IMAGEN } from './sistema';

export {
  fallida,
  lograda,
  MAX_TOKENS,
  type Peticion,
  type Pieza,
  type Respuesta,
  sinPensar,
} from './formas/forma';

const DIALECTOS: Record<Forma, Dialecto> = { anthropic: mensajes, gemini: contenido, openai: chat };
const dialectoDe = (proveedor: string) => DIALECTOS[fichaDe(proveedor).forma];

/** The conversation as every provider takes it: by turns, from the user's first to the assistant's last. */
function alternados(historial: readonly { rol?: string; texto: string }[]): Turno[] {
  const turnos: Turno[] = [];
  for (const { rol: quien, texto: dicho } of historial) {
    const [rol, texto] = [quien === 'user' ? ('user' as const) : ('asistente' as const), dicho.trim()];
    const ultimo = turnos.at(-1);
    if (!texto) continue;
    if (ultimo?.rol === rol) ultimo.texto += `\n${texto}`;
    else turnos.push({ rol, texto });
  }
  if (turnos[0]?.rol === 'asistente') turnos.shift();
  if (turnos.at(-1)?.rol === 'user') turnos.pop();
  return turnos;
}

export interface Pregunta {
  proveedor?: string;
  clave?: string;
  /** Empty: the provider's own. */
  modelo?: string;
  /** Of a service of one's own. */
  url?: string;
  pregunta: string;
  contexto?: string;
  historial?: readonly { rol?: string; texto: string }[];
  stream?: boolean;
  conImagenes?: boolean;
  conAcciones?: boolean;
}

/** Null when something is missing for it: the question, the address, the model. */
export function llamada({
  proveedor,
  clave = '',
  modelo,
  url,
  pregunta,
  contexto = '',
  historial = [],
  stream = false,
  conImagenes = false,
  conAcciones = false,
}: Pregunta): Peticion | null {
  const ficha = fichaDe(proveedor);
  const destino = ficha.url || (url ?? '').trim();
  const elegido = modelo || ficha.modelo;
  const texto = pregunta.trim();
  if (!texto || !destino || !elegido) return null;
  const turnos = alternados(historial);
  const sistema = SISTEMA + (conImagenes ? SISTEMA_IMAGEN : '') + (conAcciones ? SISTEMA_ACCIONES : '');
  const conTurnos = turnos.length > 0;
  return DIALECTOS[ficha.forma].peticion({
    url: destino,
    clave,
    modelo: elegido,
    sistema: conTurnos && contexto ? `${sistema}\n\nContexto de hoy:\n${contexto}` : sistema,
    turnos: [
      ...turnos,
      {
        rol: 'user',
        texto: conTurnos || !contexto ? texto : `Contexto:\n${contexto}\n\nPregunta: ${texto}`,
      },
    ],
    stream,
  });
}

/** The provider's own words for what went wrong. */
export const motivoDe = (error: unknown): string =>
  ['message', 'status', 'type'].map(clave => textoDe(en(error, clave))).find(Boolean) ||
  textoDe(error) ||
  SIN_MOTIVO;

const conError = (json: Mapa) => json.error != null;

export function leerRespuestaDe(proveedor: string, json: unknown): Respuesta {
  if (!esMapa(json)) return fallida('respuesta vacía');
  return conError(json) ? fallida(motivoDe(json.error)) : dialectoDe(proveedor).respuesta(json);
}

function desdeTexto(texto: string): unknown {
  try {
    return JSON.parse(texto);
  } catch {
    return null;
  }
}

/** A broken event costs only its own text. */
export function leerTrozoDe(proveedor: string, evento: unknown): Pieza {
  const json = typeof evento === 'string' ? desdeTexto(evento) : evento;
  if (!esMapa(json)) return {};
  return conError(json) ? { error: motivoDe(json.error) } : dialectoDe(proveedor).pieza(json);
}
