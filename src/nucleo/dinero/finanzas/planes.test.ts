import { expect, test } from 'vitest';
import { centimos } from '../../tipos/dinero';
import { colchon, estadoObjetivo, presupuesto } from '../finanzas';
import { CATS, mv } from './muestras';

test.each([
  [40000, false, 0],
  [40001, true, -1],
])('%d spent of a cap of 40000', (gastado, pasado, queda) => {
  const movs = [
    mv('2026-01-02', -gastado, 'X', { sub: 'super' }),
    mv('2026-01-03', 2000, 'X', { sub: 'super' }),
    mv('2026-01-03', -900, 'X', { sub: 'aportacion' }),
  ];
  const topes = { comida: centimos(40000), ocio: centimos(0), raro: centimos(1) };
  expect(presupuesto(topes, movs, '2026-01', CATS)).toMatchObject([
    { id: 'comida', nombre: 'Alimentación', usado: gastado, parte: 100, pasado, queda },
    { id: 'raro', nombre: 'raro', usado: 0 },
  ]);
});

const nada = { alRitmo: null, mesesQueFaltan: null, llega: null, aporteNecesario: null };
test.each([
  ['2025-12', 10000, { alRitmo: 8, mesesQueFaltan: 10, llega: true, aporteNecesario: 7500 }],
  ['2025-03', 10000, { alRitmo: 8, mesesQueFaltan: 1, llega: false, aporteNecesario: 75000 }],
  ['2025-02', 10000, { alRitmo: 8, mesesQueFaltan: 0, llega: false, aporteNecesario: null }],
  ['2025-12', 0, { alRitmo: null, mesesQueFaltan: 10, llega: false, aporteNecesario: 7500 }],
  ['', 0, nada],
])('750 euros to go by "%s" at %d a month', (para, aporteMes, estado) => {
  const objetivo = { cents: centimos(100000), lleva: centimos(25000), aporteMes: centimos(aporteMes), para };
  expect(estadoObjetivo(objetivo, '2025-03-10')).toMatchObject({
    falta: 75000,
    parte: 25,
    listo: false,
    ...estado,
  });
});

test('a goal reached is done and asks for nothing more', () => {
  const objetivo = { cents: centimos(300000), lleva: centimos(350000), para: '2025-12' };
  expect(estadoObjetivo(objetivo, '2025-03-10')).toMatchObject({ parte: 100, listo: true, ...nada });
});

test.each([
  [125000, 100000, 1.3],
  [-125000, 100000, -1.3],
  [0, 100000, 0],
  [500, 0, null],
  [500, undefined, null],
])('a cushion of %d over %j a month is %j', (liquido, fijo, meses) =>
  expect(colchon(liquido, fijo)).toBe(meses),
);
