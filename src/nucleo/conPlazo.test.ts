import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { conPlazo } from './conPlazo';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const tras = (ms: number) => new Promise<string>(listo => setTimeout(() => listo('listo'), ms));
const fallo = (una: Promise<unknown>) => una.then(String, error => (error as Error).message);

test('ends when the time is up or when it is cut short, also what heeds no signal', async () => {
  const corte = new AbortController();
  const señales: AbortSignal[] = [];
  const pide = (ms: number, limites = {}) =>
    fallo(
      conPlazo(
        1000,
        signal => {
          señales.push(signal);
          return tras(ms);
        },
        limites,
      ),
    );
  const casos = Promise.all([
    pide(500),
    pide(2000, { tarde: new Error('tarde') }),
    pide(900, { corte: corte.signal }),
    fallo(
      conPlazo(1000, async (_, desdeAhora) => {
        await tras(900);
        desdeAhora(3000);
        return tras(2900);
      }),
    ),
  ]);
  await vi.advanceTimersByTimeAsync(600);
  corte.abort(new Error('fuera'));
  await vi.advanceTimersByTimeAsync(4000);
  expect(await casos).toEqual(['listo', 'tarde', 'fuera', 'listo']);
  expect(señales.map(({ aborted }) => aborted)).toEqual([false, true, true]);
  expect(await pide(1, { corte: corte.signal })).toBe('fuera');
});
