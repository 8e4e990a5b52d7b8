// Asking a provider. An answer is read while it is written; where that does not work it is asked for once more, whole.

import {
  diceQueAcaba,
  fallida,
  leerRespuestaDe,
  leerTrozoDe,
  llamada,
  lograda,
  MAX_TOKENS,
  type Peticion,
  type Pregunta,
  type Respuesta,
  sinPensar,
  tokensQueCaben,
  troceaSSE,
  ultimoSSE,
} from '../../nucleo/asistente/asistente';
import { conPlazo } from '../../nucleo/conPlazo';
import { conTiempo } from '../../nucleo/conTiempo';
import { esObjeto } from '../../nucleo/mapa';
import { anotar } from '../../nucleo/registro';

/** Until it begins to answer, and until the first word: some think for long. */
const TIEMPO_PRIMER_TROZO = 30_000;
/** The silence allowed in the middle of an answer. */
const TIEMPO_ENTRE_TROZOS = 20_000;
/** Whole answers come all at once: a week of menu takes most of a minute. */
const TIEMPO_ENTERA = 120_000;

const TARDA = 'tardaba demasiado';
const SIN_RED = 'sin red (o el sitio no está en la lista de permitidos de la app)';

interface Cuerpo {
  /** 0 when nobody answered. */
  status: number;
  retryAfter: number | null;
  json: unknown;
}
export interface Contestacion extends Partial<Cuerpo> {
  respuesta: Respuesta;
}

export const envia = ({ url, headers, body }: Peticion, signal: AbortSignal): Promise<Response> =>
  fetch(url, { method: 'POST', headers, body: JSON.stringify(body), signal });

const conMotivo = (message: string) => ({ error: { message } });

async function cuerpoDe(respuesta: Response): Promise<Cuerpo> {
  const { status, ok, headers } = respuesta;
  const json: unknown = await respuesta.json().catch(() => null);
  const { error, message } = esObjeto(json) ? json : {};
  const sirve = ok ? json !== null : error !== undefined;
  return {
    status,
    retryAfter: Number(headers.get('retry-after')) || null,
    // Some tell what is wrong without calling it an error.
    json: sirve ? json : conMotivo(typeof message === 'string' ? message : `HTTP ${status}`),
  };
}

/** Reads an answer as it comes; `onTexto` gets all of its text so far. */
export async function leerFlujoAsistente(
  { body }: Response,
  proveedor: string,
  onTexto: (texto: string) => unknown,
): Promise<Respuesta> {
  const lector = body?.getReader();
  if (!lector) throw new Error('sin flujo');
  const letras = new TextDecoder();
  let [resto, recibido, texto, error] = ['', '', '', ''];
  let [tokens, total, cortada, hubo] = [0, 0, false, false];
  // Some close the connection in the middle of a sentence: until it says that it has ended, it has not.
  let acabada = false;
  const aplica = (evento: string) => {
    hubo = true;
    acabada ||= diceQueAcaba(evento);
    const pieza = leerTrozoDe(proveedor, evento);
    if (pieza.error) {
      error = pieza.error;
      return;
    }
    tokens += pieza.tokens ?? 0;
    total = pieza.total ?? total;
    cortada ||= !!pieza.cortada;
    if (!pieza.texto) return;
    texto += pieza.texto;
    onTexto(sinPensar(texto));
  };
  for (;;) {
    try {
      const leido = await conTiempo(lector.read(), texto ? TIEMPO_ENTRE_TROZOS : TIEMPO_PRIMER_TROZO);
      if (!leido) throw new Error(TARDA);
      if (leido.done) break;
      const llegado = letras.decode(leido.value, { stream: true });
      const junto = resto + llegado;
      const corte = troceaSSE(junto);
      resto = corte.resto;
      corte.eventos.forEach(aplica);
      // All that some say of it.
      if (/^data: ?\[DONE\]/m.test(junto)) acabada = true;
      if (!hubo) recibido += llegado;
    } catch (fallo) {
      void lector.cancel().catch(() => {});
      // What has come is an answer: asked for again, it would be paid again.
      if (!texto) throw fallo;
      break;
    }
  }
  if (resto.trim()) ultimoSSE(resto).forEach(aplica);
  if (!hubo) return entera(proveedor, recibido, onTexto);
  return error ? fallida(error) : lograda(texto, cortada || !acabada, total || tokens);
}

/** Some services take no notice of being asked for a stream. */
function entera(proveedor: string, recibido: string, onTexto: (texto: string) => unknown): Respuesta {
  const respuesta = leerRespuestaDe(proveedor, JSON.parse(recibido));
  if (!respuesta.texto) throw new Error('la respuesta no venía en trozos');
  onTexto(respuesta.texto);
  return respuesta;
}

async function pedirDeUnaVez(datos: Pregunta): Promise<Cuerpo> {
  const peticion = llamada(datos);
  const sin = (motivo: string) => ({ status: 0, retryAfter: null, json: conMotivo(motivo) });
  if (!peticion) return sin('falta el modelo');
  const tarde = new Error(TARDA);
  try {
    return await conPlazo(TIEMPO_ENTERA, async signal => cuerpoDe(await envia(peticion, signal)), { tarde });
  } catch (error) {
    anotar('asistente', error);
    return sin(error === tarde ? TARDA : SIN_RED);
  }
}

/** Asks, and never fails: the answer says what went wrong. */
export async function contesta(
  datos: Pregunta,
  peticion: Peticion,
  onTexto: (texto: string) => unknown,
): Promise<Contestacion> {
  const { proveedor = '' } = datos;
  const leida = (cuerpo: Cuerpo) => ({ ...cuerpo, respuesta: leerRespuestaDe(proveedor, cuerpo.json) });
  const tarde = new Error(TARDA);
  try {
    const llegada = await conPlazo(
      TIEMPO_PRIMER_TROZO,
      async signal => {
        const respuesta = await envia(peticion, signal);
        return respuesta.ok ? respuesta : cuerpoDe(respuesta);
      },
      { tarde },
    );
    // From here on silence is watched, not the time that the whole answer takes.
    if (llegada instanceof Response)
      return { respuesta: await leerFlujoAsistente(llegada, proveedor, onTexto) };
    const caben = peticion.body.max_tokens === MAX_TOKENS && tokensQueCaben(llegada.json);
    if (!caben) return leida(llegada);
    const menor = { ...peticion, body: { ...peticion.body, max_tokens: caben } };
    return await contesta(datos, menor, onTexto);
  } catch (error) {
    anotar('asistente:flujo', error);
    if (error === tarde) return { respuesta: { texto: '', error: TARDA } };
  }
  return leida(await pedirDeUnaVez(datos));
}
