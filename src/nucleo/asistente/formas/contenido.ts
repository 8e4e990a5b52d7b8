// The generate-content format.

import { cuentaDe, en, listaDe, textosDe } from '../json';
import { type Dialecto, fallida, lograda, MAX_TOKENS, NO_QUIERE } from './forma';

/** Part of `MAX_TOKENS`: without a limit of its own, thinking may leave nothing for the answer. */
export const TOPE_PENSAR = 2000;

export const cabeceras = (clave: string) => ({
  'content-type': 'application/json',
  'x-goog-api-key': clave,
});
export const conModelo = (url: string, modelo: string) => url.replace('{modelo}', encodeURIComponent(modelo));

const candidato = (json: unknown, ...camino: string[]) => en(json, 'candidates', 0, ...camino);
/** Without what it thought, or drew on the way. */
export const partes = (json: unknown) =>
  listaDe(candidato(json, 'content', 'parts')).filter(parte => !en(parte, 'thought'));
export const seNiega = (json: unknown): boolean =>
  !!en(json, 'promptFeedback', 'blockReason') ||
  ['SAFETY', 'PROHIBITED_CONTENT'].includes(candidato(json, 'finishReason') as string);

/** It has some fifteen reasons to stop, and one to have ended. Without any, nothing says that it was cut. */
const cortada = (json: unknown) => (candidato(json, 'finishReason') ?? 'STOP') !== 'STOP';
const total = (json: unknown) => cuentaDe(en(json, 'usageMetadata', 'totalTokenCount'));

export const contenido: Dialecto = {
  peticion: ({ url, clave, modelo, sistema, turnos, stream }) => ({
    // Without "alt=sse" the stream would be one long list.
    url: conModelo(url, modelo).replace(
      /:generateContent$/,
      stream ? ':streamGenerateContent?alt=sse' : ':generateContent',
    ),
    headers: cabeceras(clave),
    body: {
      system_instruction: { parts: [{ text: sistema }] },
      contents: turnos.map(({ rol, texto }) => ({
        role: rol === 'user' ? 'user' : 'model',
        parts: [{ text: texto }],
      })),
      generationConfig: { maxOutputTokens: MAX_TOKENS, thinkingConfig: { thinkingBudget: TOPE_PENSAR } },
    },
  }),
  respuesta: json =>
    seNiega(json)
      ? fallida(NO_QUIERE)
      : lograda(textosDe(partes(json)).join('\n'), cortada(json), total(json)),
  pieza(json) {
    if (seNiega(json)) return { error: NO_QUIERE };
    const texto = textosDe(partes(json)).join('');
    const suma = total(json);
    return {
      ...(texto && { texto }),
      ...(suma && { total: suma }),
      ...(cortada(json) && { cortada: true }),
    };
  },
};
