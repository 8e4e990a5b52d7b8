import { expect, test } from 'vitest';
import type { Posicion } from '../tipos/dinero';
import { CABECERA_CSV, OPERACIONES_BROKER } from './extracto/muestras';
import {
  aCents,
  aPosiciones,
  casarConFoto,
  claseDe,
  cuadrar,
  esCsvTradeRepublic,
  factorDeSplit,
  leerCartera,
  leerCsvTradeRepublic,
  leerOperaciones,
  type OperacionLeida,
  type PosicionFoto,
} from './extracto_cartera';

const UNO = 'XS1234567890';
const DOS = 'XS1234567891';
const TRES = 'XS1234567892';
const enLineas = (texto: string) => texto.split(' / ').join('\n');

test('a snapshot is read around its ISIN lines', () => {
  const foto = leerCartera(
    enLineas(
      `Extracto a 31.03.2026 / NÚMERO DE POSICIONES: 4 / 1.565,00 EUR / EFECTIVO EN CUENTA / 1.250,40 EUR
TOTAL de todo / TOTAL 2.815,40 EUR
12,5 unidades / Acme Corp / Acciones ordinarias / ISIN: ${UNO} / País de custodia: Alemania / 45,20 / 31.03.2026 / 565,00
28,723141 / unidades / Fondo Global / ISIN: ${DOS} / 10,00 / 30.03.2026
7,25 / unidades Letra / ISIN: ${TRES} / 99,00 / 717,75
ISIN: XS1234567893 / 5,00`,
    ),
  );
  expect(foto.posiciones).toEqual([
    {
      isin: UNO,
      nombre: 'Acme Corp',
      unidades: 12.5,
      precioCents: 4520,
      valorCents: 56500,
      fecha: '2026-03-31',
    },
    {
      isin: DOS,
      nombre: 'Fondo Global',
      unidades: 28.723141,
      precioCents: 1000,
      valorCents: null,
      fecha: '2026-03-30',
    },
    { isin: TRES, nombre: 'Letra', unidades: 7.25, precioCents: 9900, valorCents: 71775, fecha: null },
  ]);
  expect(foto).toMatchObject({
    descartadas: ['ISIN: XS1234567893'],
    fecha: '2026-03-31',
    declaradas: 4,
    totalDeclarado: 156500,
    efectivoCents: 125040,
    totalCents: 281540,
    cuadra: false,
  });
  expect(leerCartera('')).toMatchObject({
    efectivoCents: null,
    totalCents: null,
    declaradas: null,
    cuadra: null,
  });
});

test('the balance gives each operation its sign, and refuses what does not add up', () => {
  const leido = leerOperaciones(OPERACIONES_BROKER);
  expect(
    leido.operaciones.map(o => [o.fecha, o.nombre, o.venta, o.unidades, o.importeCents, o.raro]),
  ).toEqual([
    ['2026-02-02', 'Acme Corp', false, 10, 45200, false],
    ['2026-02-03', 'Acme Corp', true, 2, 9000, false],
    ['2026-02-13', 'Raro', false, 1, 400, true],
  ]);
  expect(leido.operaciones[0]).toMatchObject({ isin: UNO, precioCents: 4520, saldo: 54800 });
  expect(leido.descartadas).toEqual(['04 feb 2026 Algo 7,00 € 100,00 €']);
  expect(leido.vencidos).toEqual([TRES]);
  expect(leido.anulados.map(o => o.fecha)).toEqual(['2026-02-10']);
  expect(leido.rentas.get(UNO)?.reduce((total, r) => total + r.cents, 0)).toBe(300);
  expect(leido.rentas.get(DOS)).toEqual([{ iso: '2026-02-06', cents: 200, clase: 'cupon' }]);
  expect(leido.caja).toMatchObject({ intereses: 100, impuestos: 0, transferencias: 0 });
});

test('without a balance before it, a tax is a charge', () => {
  const { caja } = leerOperaciones(
    '01 ene 2026\nTax Optimisation of interest\n5,00 €\n95,00 €\n02 ene 2026\nImpuesto\n5,00 €\n100,00 €',
  );
  expect(caja.impuestos).toBe(0);
  expect(caja.lista.map(l => l.cents)).toEqual([-500, 500]);
});

test('amounts and classes', () => {
  expect(['1.234,56', '1234,56', '1.000', '−3,10', 'x'].map(aCents)).toEqual([
    123456,
    123456,
    100000,
    -310,
    null,
  ]);
  expect(['US Treasury 4%', 'Obligaciones', 'T 4 N/B'].map(claseDe)).toEqual(['rf', null, 'rf']);
});

const operacion = (fecha: string, unidades: number, mas: Partial<OperacionLeida> = {}) =>
  ({
    fecha,
    isin: UNO,
    venta: false,
    unidades,
    importeCents: 100,
    precioCents: 100,
    nombre: 'Acme',
    ...mas,
  }) as OperacionLeida;
const enFoto = (isin: string, unidades: number, valorCents: number | null = 900) =>
  ({
    isin,
    nombre: `N ${isin}`,
    unidades,
    valorCents,
    precioCents: 100,
    fecha: '2026-03-31',
  }) as PosicionFoto;

test('operations make positions, which the snapshot checks', () => {
  const posiciones = aPosiciones(
    [
      operacion('2026-02-02', 2),
      operacion('2026-01-01', 1),
      operacion('2026-03-01', 2, { venta: true }),
      operacion('2026-01-01', 5, { isin: DOS, nombre: 'Bund 2030' }),
    ],
    { vencidos: [DOS] },
  );
  expect(posiciones.map(p => [p.isin, p.clase, p.vencida, p.lotes.map(l => l.iso), p.ventas.length])).toEqual(
    [
      [UNO, 'rv', undefined, ['2026-01-01', '2026-02-02'], 1],
      [DOS, 'rf', true, ['2026-01-01'], 0],
    ],
  );
  const cuadre = cuadrar(posiciones, { posiciones: [enFoto(UNO, 10), enFoto(TRES, 1)] });
  expect(cuadre.filas).toMatchObject([
    { calculadas: 1, enFoto: 10, dif: -9, cuadra: false, split: 10 },
    { enFoto: null, cuadra: null, split: null, vencida: true },
  ]);
  expect(cuadre.sinOperaciones.map(p => p.isin)).toEqual([TRES]);
  expect(cuadrar(posiciones, { posiciones: [enFoto(UNO, 1.0000004)] }).todoCuadra).toBe(true);
});

test('a snapshot updates what is held, and never erases a price', () => {
  const guardadas = [
    { id: 'a', nombre: 'Acme', isin: UNO, cerrada: '2026-01-01' },
    { id: 'b', nombre: 'Dos', isin: DOS },
  ] as Posicion[];
  const foto = [enFoto(UNO, 9), enFoto(DOS, 1, null), enFoto(TRES, 3, null), { valorCents: null }];
  const { cambios, nuevas } = casarConFoto(guardadas, foto, { nuevoId: () => 'po1' });
  expect(cambios).toEqual([
    { id: 'a', cents: 900, visto: '2026-03-31', nombre: `N ${UNO}`, reabrir: true, unidades: 9 },
  ]);
  expect(nuevas).toMatchObject([{ id: 'po1', isin: TRES, clase: 'rv', lotes: [], unidades: 3, cents: null }]);
});

const csv = (...filas: string[]) =>
  leerCsvTradeRepublic([CABECERA_CSV, ...filas.map(fila => `1,2026-01-${fila}`)].join('\r\n'));

test('each row of the transactions file has its effect', () => {
  const leido = csv(
    `05,BUY,TRADING,${UNO},"Acme, Inc",125,-1491.88,-1.00,-2.98,BOND,`,
    `04,SELL,TRADING,${UNO},Acme,1,-5,,,STOCK,`,
    `06,SPLIT,CORPORATE_ACTION,${UNO},Acme,9,x,,,,`,
    `06,MIGRATION,TRADING,${UNO},Acme,9,x,,,,`,
    `07,FINAL_MATURITY,CORPORATE_ACTION,${DOS},Bono,-1,x,,,,`,
    `07,FINAL_MATURITY,CASH,${DOS},Bono,,100,,,,`,
    `08,FINAL_MATURITY,CASH,${DOS},Bono,,-100,,,,`,
    `09,FINAL_MATURITY,CASH,${DOS},Bono,,100,,,,`,
    `10,INTEREST_PAYMENT,CASH,${DOS},Bono,,"12,5",,-2.5,,`,
    '10,INTEREST_PAYMENT,CASH,,,,3,,,,',
    '11,TAX_OPTIMIZATION,CASH,,,,0,,,,',
    '11,BONUS,CASH,,,,0,,,,',
    '12,TRANSFER_OUTBOUND,CASH,,,,−20,,,,',
    '12,CUSTOMER_INBOUND,CASH,,,,20,,,,Luis',
    '12,CARD_TRANSACTION,CASH,,,,-23.45,,,,MERCADONA',
  );
  expect(leido.operaciones).toMatchObject([
    { fecha: '2026-01-04', raro: true, clase: null },
    { fecha: '2026-01-05', importeCents: 149586, precioCents: 1197, raro: false, clase: 'rf', saldo: null },
  ]);
  expect(leido.movimientos.map(m => [m.cents, m.concepto])).toEqual([
    [-500, `Venta 1 Acme (${UNO})`],
    [-149586, `Compra 125 Acme, Inc (${UNO})`],
    [10000, `Vencimiento Bono (${DOS})`],
    [-10000, `Vencimiento Bono (${DOS})`],
    [10000, `Vencimiento Bono (${DOS})`],
    [1000, `Cupón Bono (${DOS})`],
    [300, 'Intereses de la cuenta Trade Republic'],
    [-2000, 'Transferencia enviada a otra cuenta'],
    [2000, 'Transferencia recibida de Luis'],
    [-2345, 'MERCADONA'],
  ]);
  expect(leido.splits).toEqual([{ fecha: '2026-01-06', isin: UNO, nombre: 'Acme', unidadesExtra: 9 }]);
  expect(leido).toMatchObject({ vencidos: [DOS], ignoradas: 2, descartadas: [], hasta: '2026-01-12' });
});

test('a row whose money cannot be read is not stored at its fee', () => {
  const filas = [
    `05,BUY,TRADING,${UNO},Acme,1,"1.234,56",-1,,,`,
    `05,BUY,TRADING,${UNO},Acme,1,n/a,-1,,,`,
    '05,DIVIDEND,CASH,,,,?,-1,,,',
    `05,BUY,TRADING,,Acme,1,-5,,,,`,
    '05,RARA,CASH,,,,5,,,,',
  ];
  expect(csv(...filas)).toMatchObject({ operaciones: [], otros: [], movimientos: [], ignoradas: 0 });
  expect(csv(...filas).descartadas).toHaveLength(5);
});

test('the file is known by its header', () => {
  expect([CABECERA_CSV, CABECERA_CSV.toUpperCase(), ''].map(esCsvTradeRepublic)).toEqual([
    true,
    false,
    false,
  ]);
  expect(leerCsvTradeRepublic('Date;Type;Amount;Category\n2026-01-01;BONUS;5;CASH').movimientos).toHaveLength(
    1,
  );
  expect(leerCsvTradeRepublic('datetime;type;amount\n2026-01-01;BONUS;5')).toMatchObject({
    otros: [],
    desde: null,
  });
});

test.each([
  [1, '2026-01-01', 9, 10],
  [3, '2026-01-01', 1, 1.3333],
  [10, '2026-01-01', -9, 0.1],
  [1, '2026-02-01', 9, null],
  [5, '2026-01-01', -5, null],
  [5, '2026-01-01', -6, null],
])('%d units bought on %s and %d more make a factor of %j', (unidades, iso, unidadesExtra, factor) => {
  const lotes = [{ iso, unidades, precioCents: 1 }];
  expect(factorDeSplit({ lotes }, { fecha: '2026-02-01', unidadesExtra })).toBe(factor);
});
