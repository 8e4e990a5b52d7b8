import { expect, test } from 'vitest';
import { type Centimos, centimos, type Operacion, type Posicion } from '../tipos/dinero';
import * as C from './cartera';

const HOY = '2026-03-02';
const op = (unidades: number, iso: string | null = null, mas: Partial<Operacion> = {}): Operacion => ({
  iso,
  unidades,
  precioCents: 100,
  ...mas,
});
const pos = (mas: Partial<Posicion> = {}): Posicion => ({ id: 'p', nombre: 'Acciones', ...mas });
const importe = (cents: number): Partial<Operacion> => ({ importeCents: centimos(cents) });
const dolar = { 'EURUSD=X': { cents: 125, valor: 1.25 } };
const cotiza = (cents: number, mas: object = {}) => ({
  X: { cents, cuando: `${HOY}T10:00`, moneda: 'EUR', ...mas },
});

test('the oldest purchases go first, and the rest keeps its share of amount and commission', () => {
  const dos = pos({
    lotes: [
      op(100, '2024-01-02', { comisionCents: centimos(300), ...importe(120_000) }),
      op(100, '2023-01-02', { comisionCents: centimos(200), ...importe(100_000) }),
    ],
    ventas: [op(150, '2022-05-05', importe(200_000))],
  });
  expect(C.lotesVivos(dos)).toMatchObject([{ unidades: 50, comisionCents: 150, importeCents: 60_000 }]);
  expect(C.costeMedio(dos)).toEqual({ unidades: 50, costeCents: 60_150, medioCents: 1203 });
  expect(C.plusvalia(dos, {}, HOY)).toMatchObject({
    realizadaCents: 200_000 - 100_200 - 60_150,
    latenteCents: null,
  });
});

test.each([
  ['only the snapshot tells of it', { unidades: 3 }, null, null],
  [
    'more was sold than the purchases noted',
    { lotes: [op(1)], ventas: [op(5, null, importe(600))] },
    null,
    null,
  ],
  ['all is noted', { lotes: [op(10)], ventas: [op(5, null, importe(600))] }, 200, 100],
])('gain: %s', (_, mas, latenteCents, realizadaCents) => {
  const suya = pos({ cents: centimos(700), visto: HOY, ...mas });
  expect(C.gananciaConocida(suya, {}, HOY)).toEqual({ latenteCents, realizadaCents });
});

test.each([
  ['tails of the sums vanish', { lotes: [op(0.1), op(0.2)], ventas: [op(0.3)] }, 0, 0],
  ['only the broker knows', { unidades: 9 }, 9, 9],
  ['the broker gives the value', { lotes: [op(1)], unidades: 10 }, 1, 10],
  [
    'what was bought and sold since its day moves its figure',
    {
      lotes: [op(10, '2026-01-05'), op(5, '2026-02-05')],
      ventas: [op(2, '2026-02-06')],
      unidades: 10,
      visto: '2026-01-31',
    },
    13,
    13,
  ],
])('units: %s', (_, mas, deOperaciones, vivas) => {
  expect([C.unidadesDe(pos(mas)), C.unidadesVivas(pos(mas))]).toEqual([deOperaciones, vivas]);
});

test.each([
  ['a split', [1], 10, {}, 9, 10],
  ['a reverse split', [10], 1, {}, -9, 0.1],
  ['three for two', [10], 15, {}, 5, 1.5],
  ['a missing purchase', [10], 12, {}, 2, null],
  ['after sales', [10, 5], 20, { ventas: [op(5)] }, 10, 2],
  ['a small difference', [12.5], 12.502, {}, 0.002, null],
])('units that do not match: %s', (_, compradas, unidades, mas, dif, split) => {
  const suya = pos({ lotes: compradas.map(n => op(n)), unidades, ...mas });
  expect(C.descuadres([suya])).toMatchObject([{ id: 'p', nombre: 'Acciones', dif, split }]);
});

test('no mismatch for tails, closed positions, later purchases, or without operations or a broker figure', () => {
  const bien = [
    { lotes: [op(12.5)], unidades: 12.500001 },
    { lotes: [op(1)], unidades: 10, cerrada: HOY },
    { lotes: [op(10, '2026-01-05'), op(5, '2026-02-05')], unidades: 10, visto: '2026-01-31' },
    { lotes: [op(1)] },
    { unidades: 10 },
  ];
  expect(C.descuadres(bien.map(pos))).toEqual([]);
});

test.each([
  [50_000, 5050, 10],
  [50_000, 4800, undefined],
  [250, 100, 2.5],
  [150, 100, undefined],
])('bought at %d and quoted at %d, a split of %s is suspected', (precioCents, hoy, factor) => {
  const suya = pos({ clase: 'rv', simbolo: 'X', lotes: [op(1, '2024-03-10', { precioCents })] });
  expect(C.descuadreSinFoto(suya, cotiza(hoy))?.factor).toBe(factor);
  const enDolares = { ...cotiza(hoy * 1.25, { moneda: 'USD' }), ...dolar };
  expect(C.descuadreSinFoto(suya, enDolares)?.factor).toBe(factor);
});

test('a split changes what came before it, and undone it gives the same prices back', () => {
  const antes = pos({
    lotes: [op(1, '2024-01-10', { precioCents: 250 }), op(3, '2024-06-01')],
    ventas: [],
    unidades: 4,
    visto: '2024-06-02',
  });
  const partida = C.apuntarSocietaria(antes, { iso: '2024-06-01', factor: 4 })!;
  expect(partida).toMatchObject({
    unidades: 4,
    tocoUnidades: false,
    lotes: [{ unidades: 4, precioCents: 62.5 }, { unidades: 3 }],
  });
  const vuelta = C.deshacerSocietaria({ ...antes, ...partida }, { iso: '2024-06-01', factor: 4 });
  expect(vuelta?.lotes).toEqual(antes.lotes);
});

test.each([
  ['older than the split goes along', [1], 1, '2024-05-31', 10, true],
  ['that gave the split away stays', [1], 10, '2024-05-31', 10, false],
  ['of its day already counts it', [1], 1, '2024-06-01', 1, false],
])('a broker figure %s', (_, compradas, unidades, visto, quedan, tocoUnidades) => {
  const suya = pos({ lotes: compradas.map(n => op(n, '2024-01-10')), unidades, visto });
  expect(C.apuntarSocietaria(suya, { iso: '2024-06-01', factor: 10 })).toMatchObject({
    unidades: quedan,
    tocoUnidades,
  });
});

const enDolares = cotiza(15_000, { moneda: 'USD' });
test.each([
  ['a quote in another currency', { unidades: 2 }, { ...enDolares, ...dolar }, 24_000, true, 'cotizacion'],
  [
    'without its rate the value given by hand',
    { unidades: 2, cents: centimos(23_600) },
    enDolares,
    23_600,
    false,
    'mano',
  ],
  ['or nothing', { unidades: 2 }, enDolares, null, true, 'cotizacion'],
  [
    'pence are not pounds',
    { unidades: 100, divisa: 'GBP' },
    cotiza(25_000, { moneda: 'GBp' }),
    25_000,
    true,
    'cotizacion',
  ],
  ['an old quote', { unidades: 1 }, cotiza(100, { cuando: '2026-02-26' }), 100, false, 'cotizacion'],
  ['sold out', { lotes: [op(2)], ventas: [op(2)], cents: centimos(500) }, cotiza(100), 0, true, 'nada'],
  ['sold, and bought before anything was noted', { ventas: [op(2)] }, {}, 0, true, 'nada'],
  ['by hand, long ago', { simbolo: null, cents: centimos(500), visto: '2025-12-01' }, {}, 500, false, 'mano'],
  [
    'by hand, of the units of its day',
    {
      simbolo: null,
      cents: centimos(1000),
      visto: '2025-12-01',
      lotes: [op(10, '2025-06-01'), op(8, '2026-02-01')],
    },
    ...([{}, 1800, false, 'mano'] as const),
  ],
])('value: %s', (_, mas, cotizaciones, cents, fresco, de) => {
  expect(C.valorDe(pos({ simbolo: 'X', ...mas }), cotizaciones, HOY)).toMatchObject({ cents, fresco, de });
});

test.each([
  ['is that of earlier ones', true, 520_000, 520_000, 560_000],
  ['is that of these', false, 500_000, 20_000, 540_000],
])('a value noted before any purchase %s', (_, aparte, valor, coste, despues) => {
  const compra = (iso: string, unidades: number) => op(unidades, iso, { precioCents: 10_000 });
  const fondo = pos({ cents: centimos(500_000), visto: '2026-01-05' });
  const una = { ...fondo, ...C.conCompra(fondo, compra('2026-02-05', 2), { aparte }) };
  expect(C.plusvalia(una, {}, HOY)).toMatchObject({ valorCents: valor, costeCents: coste });
  const otra = { ...una, ...C.conCompra(una, compra('2026-03-01', 4)) };
  expect(C.valorDe(otra, {}, HOY).cents).toBe(despues);
});

test('the whole is in euros, and what has no value is named and left out', () => {
  const clases = [{ id: 'rv', nombre: 'Renta variable', icono: 'subir', riesgo: 3 }];
  const suyas = [
    pos({ id: 'a', clase: 'rv', divisa: 'USD', cents: centimos(100_000) }),
    pos({ id: 'b', clase: 'efectivo', cents: centimos(20_000) }),
    pos({ id: 'c', nombre: 'Piso' }),
    pos({ id: 'd', cents: centimos(9), cerrada: HOY }),
  ];
  const todo = C.reparto(suyas, dolar, clases, HOY);
  expect(todo).toMatchObject({
    total: 100_000,
    completo: false,
    sinValor: [{ id: 'c', nombre: 'Piso' }],
    concentracion: 80,
    clases: [
      { id: 'rv', nombre: 'Renta variable', cents: 80_000, parte: 80 },
      { id: 'efectivo', nombre: 'efectivo', cents: 20_000 },
    ],
  });
});

test.each([
  [{ rv: 60, rf: 40 }, 50_000, { rf: 50_000, rv: 0 }],
  [{ rv: 60, rf: 40 }, 0, { rf: 0, rv: 0 }],
  [{ rv: 0 }, 100, undefined],
])('the next contribution goes where it is missing: %j, %d', (objetivo, aporte, comprar) => {
  const hay = { total: centimos(1_000_000), clases: [] as C.Trozo[] };
  hay.clases = [
    { id: 'rv', nombre: '', cents: centimos(700_000), n: 1, parte: 70 },
    { id: 'rf', nombre: '', cents: centimos(300_000), n: 1, parte: 30 },
  ];
  const plan = C.desvioObjetivo(hay, objetivo, aporte);
  expect(plan && Object.fromEntries(plan.filas.map(f => [f.id, f.comprar]))).toEqual(comprar ?? null);
});

test('scaled down, the figures still add up to the contribution', () => {
  const plan = C.desvioObjetivo({ total: centimos(0), clases: [] }, { a: 33, b: 33, c: 33 }, 2);
  expect(plan?.filas.map(f => f.comprar)).toEqual([0, 1, 1]);
});

const flujo = (iso: string, cents: number) => ({ iso, cents });
test.each([
  ['a year at ten per cent', [flujo('2025-03-02', -100_000)], 110_000, 10],
  ['nothing left', [flujo('2025-03-02', -100_000)], 0, null],
  ['beyond the bracket', [flujo('2026-03-01', -1)], 1_000_000, null],
  ['no final value', [flujo('2025-03-02', -100_000)], null, null],
])('money-weighted return: %s', (_, flujos, final, esperado) =>
  expect(C.tir(flujos, final, HOY)).toBe(esperado),
);

test.each([
  ['a contribution on the last day stays out', 400, 1.05, 'fin', 5, 4.6],
  ['on the first day it is part of the base', 400, 1.05, 'inicio', -30, -27.8],
  ['under a year nothing is annualised', 200, 1.1, 'fin', 10, null],
])('time-weighted return: %s', (_, dias, sube, cuando, total, anual) => {
  const [inicio, fin] = ['2025-01-01', new Date(Date.UTC(2025, 0, 1 + dias)).toISOString().slice(0, 10)];
  const fotos = [flujo(inicio, 100_000), flujo(fin, 100_000 * sube)];
  expect(C.twr(fotos, [flujo(cuando === 'fin' ? fin : inicio, 50_000)])).toEqual({ total, anual, dias });
});

test('a share noted late, or bought on the day of a snapshot, is no gain', () => {
  const fondo = pos({ id: 'fondo', lotes: [op(1, '2024-01-01', importe(100_000))] });
  const tarde = pos({ id: 'tarde', lotes: [op(1, '2020-01-01', importe(50_000))] });
  const nueva = pos({ id: 'nueva', lotes: [op(1, '2026-01-31', importe(50_000))] });
  const sinDia = pos({ id: 'sinDia', lotes: [op(9, null), op(1, '2026-01-31')] });
  const foto = (iso: string, posiciones: Record<string, number>) => ({
    iso,
    total: centimos(0),
    invertido: centimos(1),
    posiciones: posiciones as Record<string, Centimos>,
  });
  const fotos = [
    foto('2026-01-31', { fondo: 100_000, nueva: 0 }),
    foto('2026-02-28', { fondo: 100_000, nueva: 50_000, tarde: 150_000, sinDia: 1000 }),
  ];
  expect(C.twrCartera(fotos, [fondo, tarde, nueva, sinDia], {})?.total).toBe(0);
});

test.each([
  ['sells nine tenths of it', 90, 0],
  ['sells all of it', 100, 0],
  ['moves half to another fund', 50, 50],
])('ten per cent is ten per cent, also where one %s before the month is over', (_, vendidas, otras) => {
  const foto = (iso: string, p: number, q: number) => ({
    iso,
    total: centimos(p + q),
    invertido: centimos(p + q),
    posiciones: { p: centimos(p), ...(q > 0 && { q: centimos(q) }) },
  });
  const ventas = [op(vendidas, '2026-02-15', importe(vendidas * 1100))];
  const fondos = [pos({ lotes: [op(100, '2024-01-01')], ventas })];
  if (otras) fondos.push(pos({ id: 'q', lotes: [op(otras, '2026-02-15', importe(otras * 1100))] }));
  const fotos = [foto('2026-01-31', 100_000, 0), foto('2026-02-28', 110_000 - vendidas * 1100, otras * 1100)];
  expect(C.twrCartera(fotos, fondos, {})?.total).toBe(10);
});

test('a bond noted without its redemption is no loss, and units that do not match count nowhere', () => {
  const bono = pos({
    cerrada: HOY,
    lotes: [op(1000)],
    rentas: [{ iso: HOY, cents: centimos(30), clase: 'cupon' }],
  });
  expect(C.cerradasConSalida([bono, { ...bono, ventas: [op(1000)] }])).toHaveLength(1);
  const rara = pos({ lotes: [op(10)], unidades: 16, cents: centimos(1600) });
  expect(C.loInvertido([rara], {}, HOY)).toMatchObject({
    valor: 0,
    descuadradas: 1,
    latente: null,
    parte: null,
  });
});

const serie = (precios: readonly number[]) =>
  precios.map((cents, i) => flujo(`2026-01-${String(i + 1).padStart(2, '0')}`, cents));
test('risk of a price series', () => {
  expect(C.maximaCaida(serie([100, 120, 90, 130, 80]))).toEqual({
    parte: -38.5,
    desde: '2026-01-04',
    hasta: '2026-01-05',
  });
  expect(C.maximaCaida(serie([1, 2, 3]))).toBeNull();
  const vaiven = serie(Array.from({ length: 30 }, (_, i) => 100 + (i % 2)));
  expect([C.volatilidad(vaiven.slice(1)), C.volatilidad(vaiven)]).toEqual([null, 16.1]);
});

test('income against what is held cost', () => {
  const suya = pos({
    lotes: [op(1, '2020-01-01', importe(100_000))],
    rentas: [
      { iso: '2026-01-01', cents: centimos(3000), clase: 'dividendo' },
      { iso: '2024-01-01', cents: centimos(7000), clase: 'dividendo' },
    ],
  });
  expect(C.rentasDe(suya, HOY)).toMatchObject({ sobreCoste: 10, anualSobreCoste: 3, ultimo: '2026-01-01' });
  expect(C.rentasDe({ ...suya, ventas: [op(1)] }, HOY)?.sobreCoste).toBeNull();
  expect(C.rentasTotales([pos()], HOY)).toBeNull();
});

test('values at the end of each month, at their price, or at cost', () => {
  const suya = pos({
    clase: 'rv',
    simbolo: 'X',
    lotes: [op(2, '2025-12-15', importe(1000))],
    ventas: [op(1, '2026-02-10')],
  });
  const cotizaciones = cotiza(900, { historico: [flujo('2026-01-28', 700)] });
  const deAntes = pos({ clase: 'mixto', lotes: [op(3), op(1, '2025-12-05')] });
  expect(C.valoresPorMes([deAntes], {}, ['2025-11', '2025-12']).porMes).toEqual({
    '2025-11': { mixto: 300 },
    '2025-12': { mixto: 400 },
  });
  expect(
    C.valoresPorMes([suya], cotizaciones, ['2025-11', '2025-12', '2026-01', '2026-03'], {
      hoyMes: '2026-03',
    }),
  ).toEqual({
    porMes: { '2025-11': {}, '2025-12': { rv: 1000 }, '2026-01': { rv: 1400 }, '2026-03': { rv: 900 } },
    clases: ['rv'],
    conPrecio: { '2025-11': true, '2025-12': false, '2026-01': true, '2026-03': true },
  });
});

test('what is invested a month counts both ends', () => {
  const suya = pos({ lotes: [op(1, '2025-11-30', importe(30_000)), op(1, null, importe(9))] });
  expect(C.aportacionMediaMensual([suya], '2026-01-01')).toMatchObject({
    cents: 10_000,
    meses: 3,
    compras: 1,
  });
});

test.each([
  ['a euro position quoted in dollars', { simbolo: 'X' }, 'USD', ['EURUSD=X']],
  ['pence are pounds', { simbolo: 'X', divisa: 'USD' }, 'GBp', ['EURGBP=X', 'EURUSD=X']],
  ['by hand, in another currency', { divisa: 'usd' }, null, ['EURUSD=X']],
  ['euros, however written', { simbolo: 'X', divisa: 'Euros' }, 'EUR', []],
  ['dollars by their name', { divisa: 'dólares' }, null, ['EURUSD=X']],
])('exchange pairs: %s', (_, mas, moneda, pares) =>
  expect(C.divisasQueFaltan([pos(mas)], cotiza(1, { moneda }))).toEqual(pares),
);

test('the age of the prices is that of the oldest; a quote with its history alone has none', () => {
  const [x, y, z] = ['X', 'Y', 'Z'].map(simbolo => pos({ simbolo }));
  const cotizaciones = {
    X: { cents: 1, cuando: '2026-02-27T17:00' },
    Y: { cents: 1, cuando: '2026-03-01' },
    Z: { cents: null, historico: [flujo('2025-01-01', 1)] },
  };
  expect(C.frescura([x!, y!, z!, z!], cotizaciones, HOY)).toEqual({
    simbolos: ['X', 'Y', 'Z'],
    faltan: ['Z', 'Z'],
    ultima: '2026-02-27',
    dias: 3,
  });
  expect(C.valorDe({ ...z!, lotes: [op(1)] }, cotizaciones, HOY).cents).toBeNull();
});

test('a price stays as it came, but a share may cost less than a cent', () => {
  const guardado = (valor: number) => C.leerCotizacion({ cents: 109, valor }, HOY)?.cents;
  expect([1.09, 1.0449, 0.00000345].map(guardado)).toEqual([109, 104.49, 0.000345]);
  const X = C.leerCotizacion({ cents: 0, valor: 0.0025, moneda: 'EUR' }, HOY)!;
  expect(C.valorDe(pos({ simbolo: 'X', unidades: 100_000 }), { X }, HOY).cents).toBe(25_000);
});

test.each([null, 'caro', {}, { cents: '110' }, { cents: Number.NaN }, { cents: -1 }])(
  '%j is no quote',
  valor => expect(C.leerCotizacion(valor, HOY)).toBeNull(),
);
