import { expect, test } from 'vitest';
import type { Operacion, Posicion } from '../tipos/dinero';
import { descuadres } from './cartera';

const op = (unidades: number): Operacion => ({ iso: null, unidades, precioCents: 100 });
const pos = (compradas: number[], unidades: number, mas: Partial<Posicion> = {}): Posicion => ({
  id: 'p',
  nombre: 'Acciones',
  lotes: compradas.map(op),
  unidades,
  ...mas,
});

test.each([
  ['a split', pos([1], 10), 9, 10],
  ['a reverse split', pos([10], 1), -9, 0.1],
  ['three for two', pos([10], 15), 5, 1.5],
  ['a missing purchase', pos([10], 12), 2, null],
  ['after sales', pos([10, 5], 20, { ventas: [op(5)] }), 10, 2],
  ['a small difference', pos([12.5], 12.502), 0.002, null],
])('units that do not match: %s', (_, posicion, dif, split) => {
  expect(descuadres([posicion])).toMatchObject([{ id: 'p', nombre: 'Acciones', dif, split }]);
});

test('no mismatch for tails, closed positions, or without operations or a broker figure', () => {
  const bien = [pos([12.5], 12.500001), pos([1], 10, { cerrada: '2026-01-01' }), pos([1], 0), pos([], 10)];
  expect(descuadres(bien)).toEqual([]);
});
