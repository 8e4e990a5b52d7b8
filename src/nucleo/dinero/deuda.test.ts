import { expect, test } from 'vitest';
import { type Centimos, centimos, type Deuda } from '../tipos/dinero';
import {
  amortizar,
  conOtrasCifras,
  cuadro,
  cuotaSeQuedaCorta,
  estadoDeuda,
  netoEntonces,
  patrimonioNeto,
} from './deuda';

const HOY = '2026-03-02';
const deuda = (mas: Partial<Deuda> = {}): Deuda => ({
  id: 'd',
  principalCents: centimos(10_000_000),
  tasaAnual: 3,
  meses: 360,
  pagadas: 60,
  ...mas,
});
const sinInteres = (mas: Partial<Deuda>) =>
  deuda({ principalCents: centimos(120_000), tasaAnual: 0, meses: 12, ...mas });

test('the first and the last instalment of a mortgage', () => {
  const filas = cuadro(deuda(), { tope: 360 });
  expect(filas[0]).toEqual({ mes: 1, cuota: 42_160, interes: 25_000, capital: 17_160, saldo: 9_982_840 });
  expect(filas.at(-1)).toEqual({ mes: 360, cuota: 42_397, interes: 106, capital: 42_291, saldo: 0 });
});

test('sixty instalments later', () =>
  expect(estadoDeuda(deuda(), HOY)).toMatchObject({
    pendiente: 8_890_660,
    quedan: 300,
    cuota: 42_160,
    interesPorVenir: 3_757_577,
    parteInteres: 53,
    parte: 11,
    proxima: { mes: 61, interes: 22_227 },
  }));

test.each([
  ['without interest', { pagadas: 3 }, 90_000, 9, 0],
  ['paid off early by a higher instalment', { pagadas: 8, cuotaCents: centimos(20_000) }, 0, 0, null],
  ['more paid than there are', { pagadas: 40 }, 0, 0, null],
  ['but with an amount for its term', { pagadas: 3, meses: 1e15 }, 119_700, 1197, 0],
  ['counted from its start', { pagadas: undefined, desde: '2026-01-01' }, 110_000, 11, 0],
])('a loan of 1,200 over a year, %s', (_, mas, pendiente, quedan, parteInteres) =>
  expect(estadoDeuda(sinInteres(mas), HOY)).toMatchObject({ pendiente, quedan, parteInteres }),
);

test('prepaying lowers the instalment or shortens the term', () => {
  expect(amortizar(deuda(), 1_000_000, HOY)).toMatchObject({
    bajarCuota: { cuota: 37_418, meses: 300, ahorro: 422_664 },
    acortarPlazo: { cuota: 42_160, meses: 253, mesesMenos: 47, ahorro: 995_044 },
  });
  expect(amortizar(deuda(), 99_000_000, HOY)).toMatchObject({ bajarCuota: null, acortarPlazo: null });
  expect(amortizar(deuda(), 0, HOY)).toBeNull();
});

test('what is one’s own leaves out closed debts, and is unknown while a value is missing', () => {
  const deudas = [deuda(), deuda({ cerrada: HOY }), { id: 'x' }];
  expect(patrimonioNeto(centimos(15_110_000), deudas, HOY)).toMatchObject({
    neto: 6_219_340,
    apalancamiento: 58.8,
  });
  expect(patrimonioNeto(centimos(1), deudas, HOY, { completo: false }).neto).toBeNull();
});

/** What was owed at the end of those months, seen from today. */
const debia = (una: Deuda, hoy: string, ...meses: string[]) =>
  meses.map(mes => 0 - netoEntonces(centimos(0), [una], `${mes}-28`, hoy)!);

test('months ago fewer instalments were paid, and a loan signed since was none', () =>
  expect(debia(sinInteres({ pagadas: 2 }), HOY, '2026-03', '2026-02', '2026-01', '2025-12')).toEqual([
    100_000, 110_000, 120_000, 0,
  ]));

test('a debt looked at later, or paid early, keeps its past', () => {
  const enEnero = sinInteres({ pagadas: 2, apuntada: '2026-01-10', pagadasEl: '2026-01-10' });
  expect(debia(enEnero, '2026-06-05', '2025-12', '2026-01', '2026-04', '2026-06')).toEqual([
    110_000, 100_000, 100_000, 100_000,
  ]);
  const cuenta = (pagadas: number, iso: string) => conOtrasCifras(enEnero, { pagadas, pagadasEl: iso }, iso);
  // As many more as months went by.
  expect(cuenta(5, '2026-04-10').antes).toBeUndefined();
  expect(cuenta(9, '2026-01-20').antes).toBeUndefined();
  // Half of what was left, at once: the bank tells of a new, shorter loan.
  const cifras = { principalCents: centimos(35_000), meses: 4, pagadas: 0, pagadasEl: '2026-04-10' };
  const resto = conOtrasCifras(enEnero, cifras, '2026-04-10');
  const pasado = ['2025-12', '2026-01', '2026-03'];
  expect(debia(resto, '2026-06-05', ...pasado, '2026-04')).toEqual([110_000, 100_000, 80_000, 35_000]);
  expect(debia({ ...resto, cerrada: '2026-05-10' }, '2026-06-05', ...pasado, '2026-05')).toEqual([
    110_000, 100_000, 80_000, 0,
  ]);
  expect(debia({ ...enEnero, cerrada: '2026-01-12' }, '2026-06-05', '2025-12')).toEqual([0]);
});

test.each([
  [25_000, true],
  [25_001, false],
  [undefined, false],
])('an instalment of %s on a first interest of 250 euros falls short: %s', (cents, corta) =>
  expect(cuotaSeQuedaCorta(deuda({ cuotaCents: cents as Centimos | undefined }))).toBe(corta),
);
