// After a refusal that would only repeat itself the app stops asking, for a while or until someone mends it.

import type { MotivoParada, ParadaAsistente } from '../tipos/hogar';
import { MAX_TOKENS } from './formas/forma';
import { en, textoDe } from './json';
import { fichaDe, type Proveedor } from './proveedores';

interface Clase {
  texto: (quien: Proveedor) => string;
  /** Without it, it lasts until it is cleared. */
  minutos?: number;
}
export const PARADAS: Record<MotivoParada, Clase> = {
  'sin-saldo': {
    texto: ({ consola }) =>
      `La cuenta de API no tiene saldo: recárgalo en ${consola}. Hasta entonces no pregunto.`,
  },
  limite: {
    texto: () => 'La API ha cortado por límite de uso. Vuelvo a intentarlo en unos minutos.',
    minutos: 10,
  },
  clave: { texto: () => 'La API no acepta la clave: revísala o pon otra.' },
  caido: {
    texto: () => 'La API está caída o saturada. Vuelvo a intentarlo en un par de minutos.',
    minutos: 2,
  },
};

const MINUTO = 60_000;
/** Free quotas that are used up tell how to pay for more, and where: nothing is owed. */
const DE_CUPO = [413, 429];

function motivoDe(status: number, mensaje: string, tipos: readonly string[]): MotivoParada | null {
  const dicho = [mensaje, ...tipos].join(' ');
  const dice = (...palabras: string[]) => palabras.some(palabra => dicho.includes(palabra));
  const es = (...buscados: string[]) => tipos.some(tipo => buscados.includes(tipo));
  if (
    status === 402 ||
    dice('credit balance', 'saldo', 'insufficient_quota', 'insufficient credits') ||
    (mensaje.includes('billing') && !DE_CUPO.includes(status))
  )
    return 'sin-saldo';
  if (status === 429 || es('rate_limit_error') || dice('resource_exhausted', 'quota', 'rate limit'))
    return 'limite';
  // Google calls a wrong key, or one that has expired, a bad request; some forbid a question for what it says.
  if (
    status === 401 ||
    (status === 403 && !dice('flagged')) ||
    es('authentication_error', 'permission_error') ||
    (status === 400 && mensaje.includes('api key'))
  )
    return 'clave';
  if (status >= 500 || es('overloaded_error', 'api_error')) return 'caido';
  return null;
}

interface Fallo {
  /** Seconds that the server asked to wait. */
  retryAfter?: number | null;
  ahora?: number;
  proveedor?: string;
}
/** Null for a failure that need not happen again. */
export function clasificaError(
  status: number,
  json: unknown,
  { retryAfter, ahora = Date.now(), proveedor }: Fallo = {},
): ParadaAsistente | null {
  const dicho = (clave: string) => textoDe(en(json, 'error', clave)).toLowerCase();
  const motivo = motivoDe(status, dicho('message'), [dicho('type'), dicho('code')]);
  if (!motivo) return null;
  const { texto, minutos: fijos } = PARADAS[motivo];
  const minutos = motivo === 'limite' && retryAfter && retryAfter > 0 ? Math.ceil(retryAfter / 60) : fijos;
  return {
    motivo,
    texto: texto(fichaDe(proveedor)),
    cuando: ahora,
    hasta: minutos ? ahora + minutos * MINUTO : null,
  };
}

/** With less than this an answer breaks off before it says anything. */
const MINIMO_TOKENS = 1000;

/**
 * Free quotas count all the room asked for an answer before there is one, and refuse a short question over it. They say
 * how much there is: "tokens per minute (TPM): Limit 6000, Used 500, Requested 10452". Null when no answer would fit.
 */
export function tokensQueCaben(json: unknown): number | null {
  const cupo = /tokens per .*?Limit (\d+)(?:, Used (\d+))?, Requested ~?(\d+)/i;
  const [, limite, usados = 0, pedidos] = cupo.exec(textoDe(en(json, 'error', 'message'))) ?? [];
  const caben = MAX_TOKENS + Number(limite) - Number(usados) - Number(pedidos);
  return caben >= MINIMO_TOKENS && caben < MAX_TOKENS ? caben : null;
}

export const parado = (parada: ParadaAsistente | null | undefined, ahora = Date.now()): boolean =>
  !!parada && (parada.hasta === null || parada.hasta > ahora);

/** The model that a refusal recommends: "please use gemini-3.6-pro". Plain words are no model: "try again later". */
export function modeloSugerido(texto: string): string | null {
  for (const [, nombre = ''] of texto.matchAll(
    /(?:use|usa|switch to|try)\s+(?=(?:models\/)?([a-z0-9][\w.:/-]{3,}))/gi,
  )) {
    const limpio = nombre.replace(/[.,;]+$/, '');
    if (/[\d/-]/.test(limpio) && !limpio.includes('://')) return limpio;
  }
  return null;
}
