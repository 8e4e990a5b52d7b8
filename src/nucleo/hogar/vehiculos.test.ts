import { expect, test } from 'vitest';
import { centimos, type Movimiento } from '../tipos/dinero';
import type { Hito, Proximo, Repostaje, Vehiculo } from '../tipos/modulos';
import * as R from './repostajes';
import * as V from './vehiculos';

const HOY = '2026-02-15';
const coche = (mas: Partial<Vehiculo> = {}): Vehiculo => ({
  id: 'v',
  nombre: 'Coche',
  marca: '',
  modelo: '',
  anio: '',
  matricula: '',
  km: 0,
  kmFecha: '',
  hitos: [],
  proximos: [],
  ...mas,
});
const hito = (fecha: string, km: number, coste = 0): Hito => ({
  id: fecha,
  fecha,
  tipo: 'revision',
  km,
  coste,
  taller: '',
  nota: '',
});
const toca = (mas: Partial<Proximo>): Proximo => ({ tipo: 'aceite', fecha: '', km: 0, aviso: 0, ...mas });
const repostaje = (fecha: string, km: number, litros: number, mas: Partial<Repostaje> = {}): Repostaje => ({
  id: fecha,
  fecha,
  km,
  litros,
  cents: litros * 150,
  lleno: true,
  donde: '',
  movId: null,
  ...mas,
});
const cargo = (fecha: string, cents: number, mas: Partial<Movimiento> = {}): Movimiento => ({
  id: fecha,
  fecha,
  cents: centimos(-cents),
  sub: 'gasolina',
  ...mas,
});
/** Driven 1,000 km in January. */
const RODADO = coche({ km: 11_000, kmFecha: '2026-01-31', hitos: [hito('2026-01-01', 10_000)] });

test.each([
  [{ km: 12_000 }, RODADO, { estado: 'pronto', dias: 15, vence: '2026-03-02', por: 'km' }],
  [{ km: 12_000, fecha: '2026-02-20' }, RODADO, { dias: 5, por: 'fecha' }],
  [{ km: 20_000 }, RODADO, { estado: 'ok' }],
  [{ km: 12_000 }, coche({ km: 11_000, kmFecha: HOY }), { estado: 'sin-fecha', dias: null, faltanKm: 1000 }],
  [{ km: 12_000 }, coche({ km: 12_000, kmFecha: HOY }), { estado: 'urgente', dias: -1, vence: null }],
  [{ fecha: HOY }, RODADO, { estado: 'pronto', dias: 0 }],
  [{ fecha: '2026-03-18' }, RODADO, { estado: 'ok', dias: 31 }],
  [{}, RODADO, { estado: 'sin-fecha', por: null }],
])('due %j', (proximo, v, esperado) => expect(V.estadoHito(toca(proximo), v, HOY)).toMatchObject(esperado));

test('what comes due is sorted, with what has no date last', () => {
  const v = {
    ...RODADO,
    proximos: [toca({ km: 90_000 }), toca({ fecha: HOY }), toca({ fecha: '2026-01-01' })],
  };
  expect(V.loQueVence([v], HOY).map(({ e }) => e.dias)).toEqual([-45, 0]);
  expect(V.loQueVence([v], HOY, { soloAvisables: false })).toHaveLength(3);
});

test('three weeks between readings tell a rhythm, less do not', () => {
  const entre = (dia: string) =>
    coche({ km: 600, kmFecha: dia, hitos: [hito('2026-01-01', 0.1), hito('2026-01-10', 9999)] });
  expect([V.kmMes(entre('2026-01-31')), V.kmMes(entre('2026-01-20'))]).toEqual([600, null]);
});

test.each([
  ['itv', '2023', { fecha: '2027-02-15', km: null }],
  ['itv', '2020', { fecha: '2028-02-15', km: null }],
  ['itv', '2014', { fecha: '2027-02-15', km: null }],
  ['aceite', '', { fecha: '2027-02-15', km: 15_871 }],
  ['averia', '', { fecha: null, km: null }],
])('the next %s of a car of "%s"', (tipo, anio, esperado) =>
  expect(V.siguienteDe(tipo, { fecha: HOY, km: 870.6, v: { anio }, hoy: HOY })).toEqual(esperado),
);

const parcial = { lleno: false };
test.each([
  [
    'a partial one counts in the cycle',
    [
      [10_000, 40],
      [10_300, 20, parcial],
      [10_800, 24],
    ],
    [null, null, 5.5],
  ],
  [
    'a slip that goes back',
    [
      [10_000, 40],
      [9900, 10],
      [10_400, 30],
    ],
    [null, null, 10],
  ],
  [
    'a slip in the reference',
    [
      [50_000, 40],
      [10_000, 30],
      [10_500, 35],
    ],
    [null, null, 7],
  ],
  [
    'unknown litres',
    [
      [10_000, 40],
      [10_700, 0, parcial],
      [11_400, 40],
      [11_900, 30],
    ],
    [null, null, null, 6],
  ],
] as [string, [number, number, object?][], (number | null)[]][])(
  'from full to full: %s',
  (_, lista, consumos) => {
    const repostajes = lista.map(([km, litros, mas], i) => repostaje(`2026-01-0${i + 1}`, km, litros, mas));
    expect(R.conConsumo({ repostajes }).map(r => r.consumo)).toEqual(consumos);
  },
);

test('litres that nobody remembers leave their cycle unknown', () => {
  const repostajes = [repostaje('2026-01-01', 1000, 40), repostaje('2026-01-20', 2000, 50)];
  expect(R.consumoMedio({ repostajes })?.consumo).toBe(5);
  expect(R.consumoMedio({ repostajes }, { sinLitros: ['2026-01-10'] })).toBeNull();
});

test('averages weigh by distance, and a drift needs six cycles', () => {
  const v = (litros: readonly number[], km = 100) => ({
    repostajes: [0, ...litros].map((l, i) => repostaje(`2026-01-${10 + i}`, 1000 + i * km, l || 1)),
  });
  expect(R.consumoSeVa(v([6, 6, 6, 7, 7, 7]))).toEqual({ antes: 6, ahora: 7, pct: 16.7, sube: true });
  expect([R.consumoSeVa(v([6, 6, 7, 7, 7])), R.consumoSeVa(v([6, 6, 6, 6.6, 6.6, 6.6]))]).toEqual([
    null,
    null,
  ]);
  const desigual = [
    repostaje('2026-01-01', 1000, 1),
    repostaje('2026-01-02', 1800, 40),
    repostaje('2026-01-03', 1900, 8),
  ];
  expect(R.consumoMedio({ repostajes: desigual })).toMatchObject({
    consumo: 5.33,
    km: 900,
    ciclos: 2,
    ultimo: 8,
  });
});

test.each([
  [
    'a little more, two days later',
    [repostaje('2026-01-10', 0, 0, { cents: 7000 })],
    [cargo('2026-01-12', 7243)],
    [7243],
  ],
  ['too late', [repostaje('2026-01-10', 0, 0, { cents: 7000 })], [cargo('2026-01-15', 7000)], []],
  [
    'no amount and two charges',
    [repostaje('2026-01-10', 0, 40, { cents: 0 })],
    [cargo('2026-01-10', 1), cargo('2026-01-11', 2)],
    [],
  ],
  ['no amount and one', [repostaje('2026-01-10', 0, 40, { cents: 0 })], [cargo('2026-01-11', 6000)], [6000]],
  [
    'the newer of two',
    [repostaje('2026-01-09', 0, 0, { cents: 5000 }), repostaje('2026-01-10', 0, 0, { cents: 5000 })],
    [cargo('2026-01-10', 5000)],
    [null],
  ],
])('a refuel and its charge: %s', (_, repostajes, movs, importes) =>
  expect(R.casarConPago(repostajes, movs).map(p => p.cambiaImporte)).toEqual(importes),
);

test('a car noted a month ago is not charged a year of statements', () => {
  const movs = [cargo('2025-05-01', 100_000), cargo('2026-01-10', 10_000), cargo('2026-02-10', 5000)];
  expect(V.costeKm(RODADO, movs, HOY, { unico: true, entreLecturas: true })).toMatchObject({
    km: 1000,
    total: 10,
    gastado: 115_000,
    mensual: 38_333,
    desde: '2025-02-01',
  });
  expect(V.costeKm(RODADO, movs, HOY).gastado).toBeNull();
});

test('charges by month and by concept; a month without them is a gap', () => {
  const movs = [
    cargo('2026-02-01', 100, { sub: 'parking' }),
    cargo('2026-02-02', 50, { vehiculo: 'v', sub: undefined }),
  ];
  expect(V.costePorMes(movs, 'v', HOY, 2, { unico: true })).toEqual([
    { mes: '2026-01', cents: null, n: 0, porSub: {} },
    { mes: '2026-02', cents: 150, n: 2, porSub: { parking: 100, otros: 50 } },
  ]);
  expect(V.costePorConcepto(movs, 'v', '2026-02-02', HOY, [])).toEqual([
    { id: 'otros', nombre: 'Sin clasificar', cents: 50, n: 1 },
  ]);
  const v = coche({ hitos: [hito('2025-01-01', 0, 120.5), hito('2025-02-01', 0, 80.6), hito('', 0, 9)] });
  expect(V.gastoPorAnio(v)).toEqual([{ anio: '2025', total: 201 }]);
});
