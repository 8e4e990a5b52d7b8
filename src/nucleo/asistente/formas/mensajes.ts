// The messages format.

import { cuentaDe, en, textoDe, textosDe } from '../json';
import { type Dialecto, fallida, lograda, MAX_TOKENS, NO_QUIERE, SIN_MOTIVO } from './forma';

const CORTAN: readonly unknown[] = ['max_tokens', 'model_context_window_exceeded'];

export const mensajes: Dialecto = {
  peticion: ({ url, clave, modelo, sistema, turnos, stream }) => ({
    url,
    headers: {
      'content-type': 'application/json',
      'x-api-key': clave,
      'anthropic-version': '2023-06-01',
      'anthropic-dangerous-direct-browser-access': 'true',
    },
    body: {
      model: modelo,
      max_tokens: MAX_TOKENS,
      system: sistema,
      ...(stream && { stream }),
      messages: turnos.map(({ rol, texto }) => ({
        role: rol === 'user' ? 'user' : 'assistant',
        content: texto,
      })),
    },
  }),
  respuesta(json) {
    if (en(json, 'type') === 'error') return fallida(SIN_MOTIVO);
    const fin = en(json, 'stop_reason');
    // A refusal comes as a success without a text.
    if (fin === 'refusal') return fallida(NO_QUIERE);
    return lograda(
      textosDe(en(json, 'content'), 'text').join('\n'),
      CORTAN.includes(fin),
      cuentaDe(en(json, 'usage', 'input_tokens')) + cuentaDe(en(json, 'usage', 'output_tokens')),
    );
  },
  pieza(json) {
    const tipo = en(json, 'type');
    if (tipo === 'content_block_delta' && en(json, 'delta', 'type') === 'text_delta')
      return { texto: textoDe(en(json, 'delta', 'text')) };
    if (tipo === 'message_start') return { tokens: cuentaDe(en(json, 'message', 'usage', 'input_tokens')) };
    if (tipo !== 'message_delta') return {};
    const fin = en(json, 'delta', 'stop_reason');
    return {
      tokens: cuentaDe(en(json, 'usage', 'output_tokens')),
      cortada: CORTAN.includes(fin),
      ...(fin === 'refusal' && { error: NO_QUIERE }),
    };
  },
};
