import { expect, test } from 'vitest';
import { revertirTrozo } from './diferencia';
import type { Documento } from './documento';
import { fotoDe } from './foto';

test('a copy keeps what was there, and the next one costs what has changed', () => {
  const S = { fin: { movimientos: [{ id: 'a', cents: 1 }, { id: 'b' }], visto: '' } };
  const antes = fotoDe(S.fin) as typeof S.fin;
  S.fin.movimientos[0]!.cents = 2;
  const despues = fotoDe(S.fin, antes) as typeof S.fin;
  expect(antes.movimientos[0]!.cents).toBe(1);
  expect(despues).toEqual(S.fin);
  expect(despues.movimientos[1]).toBe(antes.movimientos[1]);
  expect(fotoDe(S.fin, despues)).toBe(despues);
  // Less than before, and nothing of it is the original itself.
  const menos = { movimientos: S.fin.movimientos };
  expect(fotoDe(menos, despues)).toEqual(menos);
  expect(fotoDe(menos, despues)).toHaveProperty('movimientos', despues.movimientos);

  // What is taken back may change again, and the copies stay.
  revertirTrozo(S as unknown as Documento, 'fin', antes, despues);
  S.fin.movimientos[0]!.cents = 3;
  expect(antes.movimientos[0]!.cents).toBe(1);
});

test.each([
  [
    { id: 'a', foto: 'f' },
    { id: 'a', nota: undefined },
  ],
  [[], {}],
  [{}, []],
])('%o is no copy of %o', (vieja, valor) => {
  expect(fotoDe(valor, vieja)).toStrictEqual(valor);
});
