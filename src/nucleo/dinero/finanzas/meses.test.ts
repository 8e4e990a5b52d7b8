import { expect, test } from 'vitest';
import {
  comparaConMedia,
  conResto,
  evolucion,
  evolucionPorCategoria,
  flujoNeto,
  ingresosMes,
  mesesAnomalos,
  movimientosDe,
  porCategoria,
  resumenMes,
  ventanaMeses,
} from '../finanzas';
import { CATS, mv } from './muestras';

const sub = (id: string) => ({ sub: id });

test('a month adds up, refunds subtract, and invested money counts as saved', () => {
  const movs = [
    mv('2026-01-28', 200000, 'EMPRESA SL', sub('nomina')),
    mv('2026-01-02', -125000, 'LIDL', sub('super')),
    mv('2026-01-03', 5000, 'LIDL', sub('super')),
    mv('2026-01-04', -50000, 'FONDO', sub('aportacion')),
    mv('2026-01-05', 10000, 'FONDO', sub('aportacion')),
    mv('2026-01-06', -7000, 'A LA OTRA', sub('entre-cuentas')),
    mv('2026-01-07', -9999, 'X', { provisional: true, caducada: true }),
  ];
  expect(resumenMes(movs, '2026-01', CATS, { fijos: [{ huella: 'empresa' }] })).toEqual({
    mes: '2026-01',
    n: 6,
    ingresos: 200000,
    gastos: 120000,
    aInvertir: 40000,
    interno: 7000,
    ahorro: 40000,
    ingresosFijos: 200000,
    ingresosVariables: 0,
    tasa: 40,
  });
  expect(flujoNeto(movs, '2026-01-31', 1, CATS)).toEqual([
    { mes: '2026-01', entra: 200000, sale: 120000, invertido: 40000, ahorro: 80000, neto: 40000 },
  ]);
  expect(ingresosMes(movs, '2026-01', CATS).porSub).toEqual([
    { id: 'nomina', nombre: 'Nómina', cents: 200000, n: 1 },
  ]);
});

test.each([
  [100000, 102500, -2],
  [20000, 14200, 29],
  [200, 171, 14],
])('income %d and spending %d save %d percent', (entra, sale, tasa) => {
  const movs = [mv('2026-01-01', entra, 'X'), mv('2026-01-01', -sale, 'X')];
  expect(resumenMes(movs, '2026-01', CATS).tasa).toBe(tasa);
});

test('a month without data is null, and one with only transfers is zero', () => {
  const movs = [
    mv('2025-12-05', -50000, 'X', sub('entre-cuentas')),
    mv('2026-01-05', -50000, 'X', { provisional: true, caducada: true }),
  ];
  const [dic, ene] = evolucion(movs, '2026-01-10', 2, CATS);
  expect(dic).toMatchObject({ mes: '2025-12', n: 1, interno: 50000, ingresos: 0, gastos: 0, tasa: null });
  expect(ene).toMatchObject({ mes: '2026-01', n: 0, ingresos: null, gastos: null, ahorro: null });
});

test('categories: refunds count in the totals and not in the comparison with other months', () => {
  const movs = [
    mv('2025-11-05', -4000, 'X', sub('ropa')),
    mv('2025-12-05', 100, 'X', sub('nomina')),
    mv('2026-01-05', -5000, 'X', sub('super')),
    mv('2026-01-06', 2000, 'X', sub('super')),
    mv('2026-01-07', -1000, 'X', sub('constructor')),
  ];
  expect(porCategoria(movs, '2026-01-01', '2026-01-31', CATS)).toMatchObject([
    {
      id: 'comida',
      nombre: 'Alimentación',
      cents: 3000,
      n: 2,
      parte: 75,
      sub: [{ id: 'super', cents: 3000 }],
    },
    { id: 'otros', nombre: 'Sin clasificar', cents: 1000, parte: 25, sub: [{ id: 'constructor' }] },
  ]);
  expect(comparaConMedia(movs, '2026-01', CATS)).toEqual([
    {
      id: 'comida',
      nombre: 'Alimentación',
      icono: 'comida',
      cents: 5000,
      media: 0,
      dif: 5000,
      parte: null,
      refs: 2,
    },
    {
      id: 'personal',
      nombre: 'Personal',
      icono: 'armario',
      cents: 0,
      media: 2000,
      dif: -2000,
      parte: -100,
      refs: 2,
    },
  ]);
  expect(comparaConMedia(movs.slice(1), '2026-01', CATS)[0]).toMatchObject({
    media: null,
    dif: null,
    refs: 1,
  });
});

test('a rolling year needs the months behind it, and a gap empties it', () => {
  const mes = (i: number) => `${2024 + Math.floor(i / 12)}-${String((i % 12) + 1).padStart(2, '0')}`;
  const movs = Array.from({ length: 24 }, (_, i) => mv(`${mes(i)}-05`, -1200 - i, 'X', sub('super')));
  const serie = (lista: typeof movs, modo: 'suma12' | 'media12') =>
    evolucionPorCategoria(lista, '2025-12', 12, CATS, { modo }).categorias[0]!.cents;
  expect(serie(movs, 'suma12')[0]).toBe(12 * 1200 + 78);
  expect(serie(movs, 'media12')[0]).toBe(1207);
  expect(serie(movs.slice(1), 'suma12')[0]).toBe(12 * 1200 + 78);
  expect(serie(movs.slice(2), 'suma12').slice(0, 2)).toEqual([null, 12 * 1200 + 90]);
  const roto = evolucionPorCategoria(movs.toSpliced(12, 1), '2025-12', 12, CATS, { modo: 'suma12' });
  expect(roto.totalMes).toEqual(Array(12).fill(null));
  expect(roto.categorias[0]!.total).toBe(11 * 1200 + 198);
});

test('everything beyond the first series is one more', () => {
  const serie = (id: string, cents: (number | null)[]) => ({ id, nombre: id, icono: id, cents }) as never;
  const tres = [serie('a', [1, 2, 3]), serie('b', [1, null, null]), serie('c', [5, 5, null])];
  expect(conResto(tres, 1)[1]).toEqual({
    id: 'resto',
    nombre: 'Lo demás',
    icono: 'info',
    cents: [6, 5, null],
  });
  expect(conResto(tres, 3)).toEqual(tres);
});

test.each([
  ['2025-04', '2025-09', '2025-01', '2025-06'],
  ['2025-09', '2025-09', '2025-04', '2025-09'],
  ['2025-11', '2025-09', '2025-06', '2025-11'],
  ['2025-11', '', '2025-08', '2026-01'],
])('the strip around %s, with data up to "%s", goes from %s to %s', (elegido, ultimo, de, a) => {
  const meses = ventanaMeses(elegido, ultimo);
  expect([meses.length, meses[0], meses.at(-1)]).toEqual([6, de, a]);
});

test('a parent brings the movements of all its subcategories, newest first or by amount', () => {
  const movs = [
    mv('2026-01-02', -1, 'X', sub('super')),
    mv('2026-01-09', -9, 'X', sub('restaurante')),
    mv('2026-01-05', -50, 'X', sub('super')),
    mv('2026-02-01', -1, 'X', sub('super')),
  ];
  const dias = (orden: string) =>
    movimientosDe(movs, 'comida', { orden, cats: CATS }).map(g => g.movs.map(m => m.fecha.slice(5)));
  expect(dias('fecha')).toEqual([['02-01'], ['01-09', '01-05', '01-02']]);
  expect(dias('importe')).toEqual([['02-01'], ['01-05', '01-09', '01-02']]);
  expect(movimientosDe(movs, 'comida')).toEqual([]);
});

test('a month that takes in far more than the others looks wrong', () => {
  const movs = [2000, 2000, 2100, 9000].map((e, i) => mv(`2026-0${i + 1}-05`, e * 100, 'X'));
  expect(mesesAnomalos(movs, '2026-04', CATS)).toEqual([
    { mes: '2026-04', ingresos: 900000, gastos: 0, porque: 'entra mucho más de lo normal' },
  ]);
  expect(mesesAnomalos(movs.slice(2), '2026-04', CATS)).toEqual([]);
});
