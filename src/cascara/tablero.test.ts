import { expect, test } from 'vitest';
import { repartir } from './tablero';

test('cards go to the shorter column, and one across both starts them anew', () => {
  const alto = (n: number, entero = false) => ({ alto: n, entero });
  expect(repartir([alto(300), alto(100), alto(100), alto(200), alto(50)])).toEqual([
    false,
    true,
    true,
    true,
    false,
  ]);
  expect(repartir([alto(900), alto(10, true), alto(100), alto(100)])).toEqual([false, false, false, true]);
});
