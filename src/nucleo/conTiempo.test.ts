import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { conTiempo } from './conTiempo';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const tras = (ms: number, falla = false) =>
  new Promise<string>((bien, mal) => setTimeout(() => (falla ? mal(new Error('tarde')) : bien('listo')), ms));

test('whichever comes first wins, and a late failure disturbs nobody', async () => {
  const casos = Promise.all([
    conTiempo(tras(3000), 4000),
    conTiempo(tras(5000), 4000),
    conTiempo(tras(5000, true), 4000, 'nada'),
  ]);
  const pronto = expect(conTiempo(tras(1000, true), 4000)).rejects.toThrow('tarde');
  await vi.advanceTimersByTimeAsync(6000);
  expect(await casos).toEqual(['listo', null, 'nada']);
  await pronto;
});
