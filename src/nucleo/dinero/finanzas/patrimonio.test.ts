import { expect, test } from 'vitest';
import { centimos, type Instantanea, type Posicion } from '../../tipos/dinero';
import {
  apuntaFoto,
  apuntaSaldo,
  evolucionPatrimonio,
  frescuraPatrimonio,
  heredarDesglose,
  patrimonio,
  reconstruirPatrimonio,
  reconstruirPorClase,
  rellenarMesesPatrimonio,
  serieSaldo,
  variacionSaldo,
} from '../finanzas';
import { CATS, CLASES, mv } from './muestras';

const saldo = (iso: string, cents: number) => ({ iso, cents: centimos(cents) });
const foto = (iso: string, clases: Record<string, number>): Instantanea => ({
  iso,
  total: centimos(Object.values(clases).reduce((a, b) => a + b, 0)),
  clases: clases as Instantanea['clases'],
});
/** A month that saves `ahorro` besides what it sets aside. */
const mes = (m: string, ahorro: number, invertido = 0) => [
  mv(`${m}-10`, ahorro, 'X'),
  ...(invertido ? [mv(`${m}-11`, -invertido, 'X', { sub: 'aportacion' })] : []),
];

test('balances: one a day, the newest kept, and gaps stay gaps', () => {
  const lista = [saldo('2026-01-05', 1), saldo('2026-01-20', 2), saldo('2026-03-01', 3)];
  expect(apuntaSaldo(lista, '2026-01-20', 9)).toEqual([lista[0], saldo('2026-01-20', 9), lista[2]]);
  expect(apuntaSaldo(lista, '2026-01-01', 9, 3)).toEqual(lista);
  expect(serieSaldo(lista, '2026-03-15', 3).map(p => p.cents)).toEqual([2, null, 3]);
  expect(variacionSaldo(lista)).toEqual({ dif: 2, desde: '2026-01-05', fotos: 3 });
  expect(variacionSaldo(lista.slice(0, 1))).toEqual({ dif: null, desde: '2026-01-05', fotos: 1 });
});

test('open positions by class, largest first', () => {
  const pos = (clase: string | undefined, cents: number, mas = {}) =>
    ({ id: '', nombre: '', clase, cents, ...mas }) as Posicion;
  const { total, clases } = patrimonio(
    [pos('rv', 100), pos('raro', 300), pos(undefined, 0), pos('rv', 9, { cerrada: '2026-01-01' })],
    CLASES,
  );
  expect(total).toBe(400);
  expect(clases.map(c => [c.nombre, c.cents, c.parte, c.riesgo])).toEqual([
    ['raro', 300, 75, 2],
    ['Renta variable', 100, 25, 3],
    ['Otros', 0, 0, 2],
  ]);
});

test('snapshots of one month are one, and the oldest may be zero', () => {
  const fotos = [
    foto('2026-01-31', { rv: 0 }),
    foto('2026-02-01', { rv: 1 }),
    foto('2026-02-09', { rv: 50 }),
  ];
  expect(evolucionPatrimonio(fotos)).toEqual({ fotos: [fotos[0], fotos[2]], dif: 50, parte: null });
  expect(frescuraPatrimonio(fotos, '2026-03-10')).toEqual({ ultima: '2026-02-09', dias: 29, toca: false });
  expect(frescuraPatrimonio(fotos, '2026-03-11').toca).toBe(true);
  expect(frescuraPatrimonio([], '2026-03-11')).toEqual({ ultima: null, dias: null, toca: true });
});

test('going back undoes each month, waits for the first data and stops at a gap or below zero', () => {
  const movs = [...mes('2026-01', 5000), ...mes('2026-03', 300), ...mes('2026-04', 200, 900)];
  const filas = reconstruirPatrimonio(1000, movs, '2026-05-28', 12, CATS);
  expect(filas.map(f => [f.mes, f.cents])).toEqual([
    ['2026-02', 500],
    ['2026-03', 800],
    ['2026-04', 1000],
    ['2026-05', 1000],
  ]);
  expect(reconstruirPatrimonio(0, movs, '2026-04-28', 12, CATS)).toHaveLength(1);
  expect(reconstruirPatrimonio(null, movs, '2026-04-28', 12, CATS)).toEqual([]);
});

test('by class: cash takes the savings, the rest is shared, lots follow their value and property stands still', () => {
  const inicio = foto('2026-04-28', { efectivo: 5000, rf: 3000, mixto: 1000, rv: 4000, inmueble: 9000 });
  const valores = { clases: ['rv'], porMes: { '2026-04': { rv: 2000 }, '2026-03': { rv: 1500 } } };
  const movs = [...mes('2026-04', 1000, 400), ...mes('2026-03', 1)];
  const [marzo, abril] = reconstruirPorClase(inicio, movs, '2026-04-28', 2, CATS, CLASES, { valores });
  expect(abril!.clases).toEqual(inicio.clases);
  expect(marzo).toEqual({
    mes: '2026-03',
    clases: { efectivo: 4400, rf: 2700, mixto: 900, rv: 3000, inmueble: 9000 },
    total: 20000,
    estimado: true,
  });
  const pagado = { '2026-04': 1000 };
  const [conPagos] = reconstruirPorClase(inicio, movs, '2026-04-28', 2, CATS, CLASES, {
    valores: { ...valores, pagado },
  });
  expect(conPagos?.clases).toEqual({ ...marzo!.clases, efectivo: 5400 });
});

test('between two snapshots the flows fill the months until one has no data', () => {
  const [enero, mayo] = [
    foto('2026-01-15', { efectivo: 1000, rv: 500 }),
    foto('2026-05-15', { efectivo: 1 }),
  ];
  const movs = [...mes('2026-02', 300, 100), ...mes('2026-04', 5)];
  expect(rellenarMesesPatrimonio([mayo, enero], movs, CATS, CLASES)).toEqual([
    enero,
    { iso: '2026-02-28', total: 1800, clases: { efectivo: 1200, rv: 600 }, estimado: true },
    { iso: '2026-03-28', total: null, clases: null, estimado: true, sinDatos: true },
    { iso: '2026-04-28', total: null, clases: null, estimado: true, sinDatos: true },
    mayo,
  ]);
});

test('a point without classes borrows the split of the nearest; a gap stays a gap', () => {
  const puntos = [
    foto('2026-01-01', { rv: 100 }),
    { iso: '2026-03-01', total: centimos(1000) },
    foto('2026-04-01', { rv: 30, rf: 10 }),
    { iso: '2026-05-01', total: null, clases: null },
  ];
  const lista = heredarDesglose(puntos);
  expect(lista[1]).toEqual({ ...puntos[1], clases: { rv: 750, rf: 250 }, heredado: true });
  expect(lista[3]).toBe(puntos[3]);
});

test('snapshots made day after day do not push the years out', () => {
  const anios = ['2023-01-31', '2024-01-31', '2025-01-31'].map(iso => foto(iso, { rv: 1 }));
  const [uno, otro, tercero] = ['2026-03-01', '2026-03-02', '2026-04-01'].map(iso => foto(iso, { rv: 2 }));
  const lista = [uno!, otro!].reduce((fotos, f) => apuntaFoto(fotos, f, 4), anios);
  expect(lista.map(f => f.iso)).toEqual([...anios.map(f => f.iso), '2026-03-02']);
  expect(apuntaFoto(lista, tercero!, 4)[0]?.iso).toBe('2024-01-31');
});
