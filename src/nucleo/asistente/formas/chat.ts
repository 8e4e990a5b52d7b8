// The chat-completions format, which many services speak.

import { cuentaDe, en, textoDe, textosDe } from '../json';
import { type Dialecto, fallida, lograda, MAX_TOKENS, NO_QUIERE } from './forma';

/** Models that think send a list, with what they thought in it. */
const contenidoDe = (content: unknown): string =>
  Array.isArray(content) ? textosDe(content, 'text').join('') : textoDe(content);

const opcion = (json: unknown, ...camino: string[]) => en(json, 'choices', 0, ...camino);
/** Its limit, a full memory, or a failure: what else it may say is that it has ended. */
const CORTAN: readonly unknown[] = ['length', 'model_length', 'error'];
const uso = (json: unknown, cual: string) => cuentaDe(en(json, 'usage', cual));

/** It refuses a question with any field that it does not know, and tells unasked how much it was. */
const MISTRAL = /^https:\/\/[^/]*\bmistral\.ai\//;

/** Its newer models refuse the limit by its old name, the only one that all others know. */
const OPENAI = /^https:\/\/api\.openai\.com\//;

export const chat: Dialecto = {
  peticion: ({ url, clave, modelo, sistema, turnos, stream }) => ({
    url,
    headers: { 'content-type': 'application/json', authorization: `Bearer ${clave}` },
    body: {
      model: modelo,
      [OPENAI.test(url) ? 'max_completion_tokens' : 'max_tokens']: MAX_TOKENS,
      ...(stream && { stream }),
      // The last event then says how much it was.
      ...(stream && !MISTRAL.test(url) && { stream_options: { include_usage: true } }),
      messages: [
        { role: 'system', content: sistema },
        ...turnos.map(({ rol, texto }) => ({ role: rol === 'user' ? 'user' : 'assistant', content: texto })),
      ],
    },
  }),
  respuesta(json) {
    const fin = opcion(json, 'finish_reason');
    if (fin === 'content_filter') return fallida(NO_QUIERE);
    return lograda(
      contenidoDe(opcion(json, 'message', 'content')),
      CORTAN.includes(fin),
      uso(json, 'total_tokens') || uso(json, 'prompt_tokens') + uso(json, 'completion_tokens'),
    );
  },
  pieza(json) {
    const fin = opcion(json, 'finish_reason');
    if (fin === 'content_filter') return { error: NO_QUIERE };
    const texto = contenidoDe(opcion(json, 'delta', 'content'));
    const total = uso(json, 'total_tokens');
    return {
      ...(texto && { texto }),
      ...(total && { total }),
      ...(CORTAN.includes(fin) && { cortada: true }),
    };
  },
};
