import { expect, test } from 'vitest';
import { sumaDias } from '../../fechas';
import { caeEnMes, costeFijoMensual, periodoDe, previsionMes, recurrentes, subidasDe } from '../finanzas';
import { CATS, fijo, mv } from './muestras';

/** One charge each `cada` days. */
const cargos = (concepto: string, importes: number[], cada = 30, desde = '2025-01-05') =>
  importes.map((cents, i) => mv(sumaDias(desde, i * cada), -cents, concepto));

test('a charge whose price moved stays, with its new price, and shows as a rise', () => {
  const movs = cargos('NETFLIX', [1299, 1299, 1299, 1599, 1599, 1599]);
  const lista = recurrentes(movs, '2025-06-10');
  expect(lista).toMatchObject([{ huella: 'netflix', cents: 1599, veces: 6, periodo: 'mes', vigente: true }]);
  expect(subidasDe(lista, movs)).toMatchObject([
    { antes: 1299, ahora: 1599, dif: 300, parte: 23, alAnio: 3600 },
  ]);
  const delSuper = lista.map(r => ({ ...r, sub: 'super' }));
  expect(subidasDe(delSuper, movs)).toEqual([]);
});

test('the fees of two flats rise together, and the dearer one is no rise of the other', () => {
  const cuotas = (...porMes: number[]) => [
    ...cargos('COMUNIDAD DE VECINOS', porMes),
    ...cargos(
      'COMUNIDAD DE VECINOS',
      porMes.map(c => c + 600),
    ),
  ];
  const subidas = (movs: ReturnType<typeof cargos>) => subidasDe(recurrentes(movs, '2025-06-10'), movs);
  expect(subidas(cuotas(5500, 5500, 5500, 5500, 5500, 5500))).toEqual([]);
  expect(subidas(cuotas(5500, 5500, 5500, 6500, 6500, 6500))).toMatchObject([{ antes: 11600, ahora: 13600 }]);
});

test.each([
  ['a yearly pair', cargos('SEGURO COCHE', [40000, 42000], 365), 42000],
  ['two months only', cargos('NETFLIX', [1299, 1299]), undefined],
  ['groceries of any amount', cargos('LIDL', [800, 9000, 2100, 6000, 900, 4000]), undefined],
  ['cash taken out', cargos('REINTEGRO CAJERO 4512', Array(12).fill(12000), 7), undefined],
  ['no fingerprint', cargos('99', [1000, 1000, 1000]), undefined],
  [
    'groceries whose last amounts agree',
    cargos('LIDL', [800, 9000, 2100, 6000, 5000, 5000, 5000], 17),
    undefined,
  ],
  ['a weekly class', cargos('PISCINA', Array(12).fill(1200), 7), 1200],
  ['the fees of two flats', [5500, 6000].flatMap(c => cargos('COMUNIDAD DE VECINOS', [c, c, c])), 11500],
  [
    'one that was charged twice once',
    [...cargos('GIMNASIO', [3000, 3000, 3000]), ...cargos('GIMNASIO', [3000])],
    3000,
  ],
  [
    'one beside which something else was bought there now and then',
    [...cargos('PRIME VIDEO', Array(7).fill(499)), ...cargos('PRIME VIDEO', [2000, 2000, 2000], 60)],
    499,
  ],
  [
    'two lines of one company, each on its own day',
    [
      ...cargos('DIGI MOBIL', Array(5).fill(1000)),
      ...cargos('DIGI MOBIL', Array(5).fill(1500), 30, '2025-01-20'),
    ],
    2500,
  ],
  ['a shop of every other week', cargos('PISCINA', Array(12).fill(1200), 14), undefined],
  [
    'a rent of the 30th, which a weekend may move to the next month',
    ['2023-08-30', '2023-10-02', '2023-10-30', '2023-11-30', '2024-01-01', '2024-01-30'].map(dia =>
      mv(dia, -80000, 'ALQUILER'),
    ),
    80000,
  ],
])('recurring or not: %s', (_, movs, cents) => {
  expect(recurrentes(movs, '2026-01-10')[0]?.cents).toBe(cents);
});

test.each([
  [30, 45],
  [61, 75],
  [91, 110],
  [365, 400],
])('charged every %d days, alive for %d', (cada, vivo) => {
  const movs = cargos('IBERDROLA', [5000, 5000, 5000], cada);
  const ultimo = movs.at(-1)!.fecha;
  const vigente = (dias: number) => recurrentes(movs, sumaDias(ultimo, dias))[0]!.vigente;
  expect([vigente(vivo), vigente(vivo + 1)]).toEqual([true, false]);
});

test('periods are read from the gap between distinct days', () => {
  expect(periodoDe(['2025-01-01', '2025-02-01', '2025-02-01'])).toBe('mes');
  expect(periodoDe(['2025-01-01', '2025-02-06'])).toBeNull();
  expect(periodoDe(['2025-01-01'])).toBeNull();
});

test.each([
  [7, 52],
  [30, 12],
  [91, 4],
])('the rise of a charge every %d days is paid %d times a year', (cada, veces) => {
  const movs = cargos('IBERDROLA', [1000, 1000, 1000, 1100, 1100, 1100], cada);
  const lista = recurrentes(movs, movs.at(-1)!.fecha, { minMeses: 2 });
  expect(subidasDe(lista, movs)).toMatchObject([{ dif: 100, parte: 10, alAnio: 100 * veces }]);
  expect(subidasDe(lista, movs.slice(1))).toEqual([]);
});

test('a quarterly charge falls due every third month after the last', () => {
  const meses = ['2024-10', '2025-01', '2025-02', '2025-04', '2026-01'];
  expect(meses.map(m => caeEnMes(fijo(1, 'trimestre'), m))).toEqual([false, false, false, true, true]);
  expect(meses.map(m => caeEnMes(fijo(1, 'bimestre'), m))).toEqual([false, false, false, false, true]);
});

test('a mortgage and another loan of one bank are both expected, each with its instalment', () => {
  const cuotas = [62000, 15000]
    .flatMap(cents => cargos('CUOTA PRESTAMO', [cents, cents, cents]))
    .map(m => ({ ...m, sub: 'prestamos' }));
  expect(recurrentes(cuotas, '2025-03-20').map(r => r.cents)).toEqual([62000, 15000]);
});

test('the light and the gas of one company are two charges, and one that has come leaves the other to come', () => {
  const movs = [
    ...cargos('RECIBO IBERDROLA GAS', [8000, 8000, 8000], 61, '2024-11-20'),
    ...cargos('RECIBO IBERDROLA LUZ', [5000, 5000, 5000, 6000, 6000, 6000], 30, '2024-12-12'),
  ];
  const lista = recurrentes(movs, '2025-05-13', { porNombre: true });
  expect(lista.map(r => [r.huella, r.cents, r.periodo])).toEqual([
    ['recibo iberdrola gas', 8000, 'bimestre'],
    ['recibo iberdrola luz', 6000, 'mes'],
  ]);
  expect(subidasDe(lista, movs)).toMatchObject([{ huella: 'recibo iberdrola luz', dif: 1000 }]);
  expect(previsionMes(movs, lista, '2025-05', '2025-05-13', CATS)?.porVenir).toBe(8000);
});

test('an insurance paid twice a year is expected after six months, and costs a sixth of it each month', () => {
  const seguro = recurrentes(cargos('SEGURO COCHE', [30000, 30000, 30000], 182), '2026-02-03');
  expect(['2026-02', '2026-07'].map(mes => caeEnMes(seguro[0]!, mes))).toEqual([false, true]);
  expect(costeFijoMensual(seguro)).toBe(5000);
});

test('fixed costs by month count only what is alive', () => {
  expect(costeFijoMensual([fijo(999, 'semana')])).toBe(4329);
  expect(costeFijoMensual([fijo(60000, 'anio'), fijo(5, null), fijo(99, 'mes', { vigente: false })])).toBe(
    5005,
  );
});
