import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { llamada } from '../../nucleo/asistente/asistente';
import { contesta } from './red';

const datos = { proveedor: 'groq', clave: 'k', pregunta: '¿Qué ceno?' };
const peticion = llamada({ ...datos, stream: true })!;
const suceso = (content: string, finish_reason?: string) =>
  `data: ${JSON.stringify({ choices: [{ delta: { content }, finish_reason }] })}\n\n`;
const entera = (texto: string) => Response.json({ choices: [{ message: { content: texto } }] });

const trasSegundos = (s: number) => new Promise(ya => setTimeout(ya, s * 1000));
/** A stream of texts, each after so many seconds. It never ends by itself. */
const flujo = (...piezas: [segundos: number, texto: string][]) =>
  new Response(
    new ReadableStream({
      async start(control) {
        for (const [segundos, texto] of piezas) {
          await trasSegundos(segundos);
          control.enqueue(new TextEncoder().encode(texto));
        }
      },
    }),
  );
const nunca = (signal: AbortSignal) =>
  new Promise<Response>((_, mal) => signal.addEventListener('abort', () => mal(signal.reason)));

const red = vi.fn<(url: string, opciones: { signal: AbortSignal; body: string }) => Promise<Response>>();
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  red.mockReset();
  vi.stubGlobal('fetch', red);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

async function pregunta(segundos: number, proveedor = datos.proveedor) {
  const contestada = contesta({ ...datos, proveedor }, peticion, () => {});
  await vi.advanceTimersByTimeAsync(segundos * 1000);
  const aun = Symbol('still waiting');
  const dicho = await Promise.race([contestada, Promise.resolve(aun)]);
  return dicho === aun ? 'espera' : (dicho as Awaited<typeof contestada>).respuesta;
}

test('whoever thinks for long before the first word is waited for, and silence after it ends the answer', async () => {
  red.mockResolvedValueOnce(flujo([1, ': ping\n\n'], [25, suceso('Sopa')], [19, suceso(' y pan')]));
  expect(await pregunta(66)).toMatchObject({ texto: 'Sopa y pan', cortada: true });
  expect(red).toHaveBeenCalledOnce();
});

test('a stream without a word is given up, and the whole answer has its time', async () => {
  red.mockResolvedValueOnce(flujo());
  red.mockImplementationOnce(async () => {
    await trasSegundos(100);
    return entera('Sopa');
  });
  expect(await pregunta(131)).toMatchObject({ texto: 'Sopa' });
});

test('a whole answer to a streamed question is read as it is', async () => {
  red.mockResolvedValueOnce(entera('Sopa'));
  expect(await pregunta(0)).toMatchObject({ texto: 'Sopa' });
  expect(red).toHaveBeenCalledOnce();
});

test.each([
  ['closed in the middle of a sentence', suceso('Sopa', ''), { texto: 'Sopa', cortada: true }],
  ['that has ended without a reason', `${suceso('Sopa')}data: [DONE]\n\n`, { texto: 'Sopa', cortada: false }],
  ['that broke off', suceso('Sopa') + suceso('', 'error'), { texto: 'Sopa', cortada: true }],
  [
    'that thinks aloud',
    suceso('Hm… ') + suceso('</think>') + suceso('Sopa', 'stop'),
    { texto: 'Sopa', cortada: false },
  ],
  ['that only thinks', suceso('<think>Hm…', 'length'), { error: 'respuesta sin texto' }],
])('an answer %s', async (_, dicho, respuesta) => {
  red.mockResolvedValueOnce(new Response(dicho));
  expect(await pregunta(0)).toMatchObject(respuesta);
});

test('an answer of Anthropic that says that it has ended was not cut, though it does not say why', async () => {
  const sucesos = [
    { type: 'content_block_delta', delta: { type: 'text_delta', text: 'Sopa' } },
    { type: 'message_stop' },
  ];
  red.mockResolvedValueOnce(new Response(sucesos.map(uno => `data: ${JSON.stringify(uno)}\n\n`).join('')));
  expect(await pregunta(0, 'anthropic')).toMatchObject({ texto: 'Sopa', cortada: false });
});

test('a refusal is told in its own words, also where nobody calls it an error', async () => {
  red.mockResolvedValueOnce(Response.json({ object: 'error', message: 'Invalid model: x' }, { status: 400 }));
  expect(await pregunta(0)).toMatchObject({ error: 'Invalid model: x' });
});

test('who does not even begin to answer is not asked again', async () => {
  red.mockImplementation((_, { signal }) => nunca(signal));
  expect(await pregunta(29)).toBe('espera');
  expect(await pregunta(31)).toEqual({ texto: '', error: 'tardaba demasiado' });
  expect(red.mock.calls.at(-1)?.[1].signal.aborted).toBe(true);
  expect(red).toHaveBeenCalledTimes(2);
});

test('a free quota that has less room than is asked for is asked for what it has, once', async () => {
  const cupo =
    'on tokens per minute (TPM): Limit 6000, Used 500, Requested 10452, please reduce your message';
  red.mockImplementation(async () => Response.json({ error: { message: cupo } }, { status: 413 }));
  expect(await pregunta(0)).toMatchObject({ error: cupo });
  expect(red.mock.calls.map(([, { body }]) => JSON.parse(body).max_tokens)).toEqual([8000, 3048]);
});
