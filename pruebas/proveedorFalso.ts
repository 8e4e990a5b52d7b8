// The providers of the assistant, pretended: one server behind their real addresses, which speaks as each of them does.

import type { IncomingMessage, ServerResponse } from 'node:http';
import { createServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { setTimeout as espera } from 'node:timers/promises';

/** Made for this server alone, and known to everybody: it proves nothing to anyone. */
const TLS = {
  key: `-----BEGIN PRIVATE KEY-----
MIGHAgEAMBMGByqGSM49AgEGCCqGSM49AwEHBG0wawIBAQQg1oCXWxGIduPnjsf8
wx4+akRVW7Yr9wCSanZnrzcP/0+hRANCAARWzRNtNzfIb6z71YJ1IjC0jU4gslKz
jLOlyCIOc92f8UuKN5OL6ZLq8KBW9fT3vVT6Q17idsyU53MfrtsVh9TN
-----END PRIVATE KEY-----`,
  cert: `-----BEGIN CERTIFICATE-----
MIIBfzCCASWgAwIBAgIUeKR9+44J1FYmdjkEhsAxh7mBnvowCgYIKoZIzj0EAwIw
FDESMBAGA1UEAwwJbG9jYWxob3N0MCAXDTI3MDEwMTE2NTAwMVoYDzIxMjYxMjA4
MTY1MDAxWjAUMRIwEAYDVQQDDAlsb2NhbGhvc3QwWTATBgcqhkjOPQIBBggqhkjO
PQMBBwNCAARWzRNtNzfIb6z71YJ1IjC0jU4gslKzjLOlyCIOc92f8UuKN5OL6ZLq
8KBW9fT3vVT6Q17idsyU53MfrtsVh9TNo1MwUTAdBgNVHQ4EFgQUwG6xgYsrusJm
kzZygiC2lok85wcwHwYDVR0jBBgwFoAUwG6xgYsrusJmkzZygiC2lok85wcwDwYD
VR0TAQH/BAUwAwEB/zAKBggqhkjOPQQDAgNIADBFAiEAukSa9EDmldWZdZ314l1P
H88FMLA637uUMS7eP39ryPICIG+yxqyvzWnDxS0U0YnKllAlPGubljQUc0wYi9tT
eYHA
-----END CERTIFICATE-----`,
};

export interface Guion {
  /** What it answers, piece by piece. */
  dice?: readonly string[];
  /** Milliseconds between them. */
  cada?: number;
  /** The line breaks after the last piece. */
  corta?: boolean;
  tokens?: number;
  /** It refuses, with that status and text. */
  status?: number;
  error?: string;
}

export interface Pedida {
  sitio: string;
  headers: IncomingMessage['headers'];
  /** All that was sent, as text. */
  cuerpo: string;
}

const sucesos: Record<string, (texto: string | null, tokens: number) => object> = {
  'api.anthropic.com': (text, tokens) =>
    text === null
      ? { type: 'message_delta', delta: { stop_reason: 'end_turn' }, usage: { output_tokens: tokens } }
      : { type: 'content_block_delta', delta: { type: 'text_delta', text } },
  'generativelanguage.googleapis.com': (text, tokens) => ({
    candidates: [
      { content: { parts: [{ text: text ?? '' }] }, ...(text === null && { finishReason: 'STOP' }) },
    ],
    usageMetadata: { totalTokenCount: text === null ? tokens : 1 },
  }),
  'api.groq.com': (content, tokens) =>
    content === null
      ? { choices: [{ delta: {}, finish_reason: 'stop' }], usage: { total_tokens: tokens } }
      : { choices: [{ delta: { content } }] },
};

/** `args` lead a browser's calls here. What was asked gathers in `pedidas`. */
export async function levantaProveedor() {
  const pedidas: Pedida[] = [];
  let guion: Guion = {};

  async function contesta(pide: IncomingMessage, dice: ServerResponse) {
    const cors = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*, authorization' };
    if (pide.method === 'OPTIONS') {
      dice.writeHead(204, cors).end();
      return;
    }
    const sitio = pide.headers.host ?? '';
    pedidas.push({ sitio, headers: pide.headers, cuerpo: await new Response(pide as never).text() });
    const { dice: piezas = [], cada = 0, corta, tokens = 10, status = 200, error } = guion;
    if (status !== 200) {
      dice.writeHead(status, { ...cors, 'content-type': 'application/json' });
      dice.end(JSON.stringify({ error: { message: error } }));
      return;
    }
    dice.writeHead(200, { ...cors, 'content-type': 'text/event-stream' });
    for (const pieza of [...piezas, null]) {
      if (pieza === null && corta) dice.destroy();
      else dice.write(`data: ${JSON.stringify(sucesos[sitio]?.(pieza, tokens))}\r\n\r\n`);
      await espera(cada);
    }
    dice.end();
  }

  const servidor = createServer(TLS, (pide, dice) => void contesta(pide, dice));
  await new Promise<void>(listo => servidor.listen(0, '127.0.0.1', listo));
  const { port } = servidor.address() as AddressInfo;
  const aqui = Object.keys(sucesos).map(sitio => `MAP ${sitio}:443 127.0.0.1:${port}`);
  return {
    pedidas,
    args: [`--host-resolver-rules=${aqui.join(', ')}`, '--ignore-certificate-errors'],
    responde(nuevo: Guion) {
      guion = nuevo;
      pedidas.length = 0;
    },
    cierra() {
      servidor.closeAllConnections();
      servidor.close();
    },
  };
}
