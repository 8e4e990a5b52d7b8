import { expect, test } from 'vitest';
import { liquidacion } from './extracto/muestras';
import { cabeceraListado, esSuLiquidacion, leerListadoTarjeta, leerTarjeta } from './extracto_tarjeta';

test('a settlement checks its purchases against the charge', () => {
  expect(leerTarjeta(liquidacion())).toEqual({
    desde: '2025-11-21',
    hasta: '2025-12-20',
    mes: '2025-12',
    fechaCargo: '2026-01-02',
    importeCents: -11000,
    cuentaCargo: '1234',
    contrato: '5678',
    movimientos: [
      { fecha: '2025-11-22', valor: '2025-11-24', concepto: 'Bar Luna 12', cents: -12000 },
      { fecha: '2025-11-23', valor: '2025-11-23', concepto: 'Devolución Sol', cents: 1000 },
    ],
    suma: -11000,
    dif: 0,
    dudas: [],
  });
  const conComision = leerTarjeta(liquidacion({ pagar: 'IMPORTE A PAGAR 110,01' }))!;
  expect(conComision.dif).toBe(-1);
  expect(conComision.dudas).toEqual([
    'Las compras suman 110.00 € y el extracto dice que te van a cargar 110.01 €. La diferencia suelen ser comisiones o intereses.',
  ]);
});

test('what a settlement does not say stays empty, with a doubt', () => {
  const leido = leerTarjeta(liquidacion({ pagar: 'IMPORTE A PAGAR\nLímite 3.000,00 €', periodo: 'x' }))!;
  expect(leido).toMatchObject({ importeCents: null, dif: null, hasta: '', fechaCargo: '' });
  expect(leido.dudas).toEqual([
    'No he encontrado el periodo que liquida este extracto.',
    'No he encontrado el importe que te van a cargar.',
  ]);
  expect(leerTarjeta('Extracto de movimientos')).toBeNull();
});

test('the charge of a settlement has its exact cents, some days around its date', () => {
  const tj = leerTarjeta(liquidacion())!;
  const cargo = (fecha: string, cents = -11000) => esSuLiquidacion(tj, { fecha, cents: cents as never });
  expect(['2026-01-07', '2025-12-28', '2026-01-08'].map(dia => cargo(dia))).toEqual([true, true, false]);
  expect(cargo('2026-01-02', -11001)).toBe(false);
  expect(esSuLiquidacion({ ...tj, fechaCargo: '' }, { fecha: '2025-12-25', cents: tj.suma })).toBe(true);
});

const CABECERA = ['', 'Fecha de operación', 'Concepto', 'Importe', 'Divisa'];

test('a listing is a table of signed euros', () => {
  const leido = leerListadoTarjeta([
    ['Tarjeta XXXX XXXX XXXX 5678'],
    [],
    CABECERA,
    ['', '20/01/2026 10:33', 'Bar  Luna', '-45.200000000000003', 'EUR'],
    ['', '2026-01-18', 'Devolución', '5,20€', ''],
    ['', '2026-01-19', 'Hotel', '-80', 'gbp'],
    ['', '2026-01-19', 'Taxi', '-8', 'GBP'],
    ['', '2026-01-19', 'Nada', '0', 'EUR'],
    ['', '2026-01-19', 'Resto', '-1.4210854715202004E-14', 'EUR'],
    ['', '', 'Total', '-40', ''],
  ]);
  expect(leido).toMatchObject({
    desde: '2026-01-18',
    hasta: '2026-01-20',
    mes: '2026-01',
    contrato: '5678',
    importeCents: null,
    dif: null,
    suma: -4000,
    listado: true,
    dudas: ['Hay movimientos en GBP que he dejado fuera: esto va en euros.'],
  });
  expect(leido?.movimientos).toEqual([
    { fecha: '2026-01-20', concepto: 'Bar Luna', cents: -4520 },
    { fecha: '2026-01-18', concepto: 'Devolución', cents: 520 },
  ]);
  const sinSigno = ['20', '8', '-20'].map(importe => ['', '2026-01-18', 'Zara', importe, '']);
  expect(leerListadoTarjeta([CABECERA, ...sinSigno])?.suma).toBe(-800);
  const soloPago = ['', '2026-02-05', 'Su pago. Gracias', '8', ''];
  expect(leerListadoTarjeta([CABECERA, soloPago])?.suma).toBe(800);
  for (const concepto of ['REINTEGRO CAJERO', 'Card payment Lidl', 'SU PAGO EN LIDL'])
    expect(leerListadoTarjeta([CABECERA, ['', '2026-02-05', concepto, '-8', '']])?.suma).toBe(-800);
  expect(leerListadoTarjeta([CABECERA])?.dudas).toEqual(['No he encontrado ninguna compra en este listado.']);
  expect(leerListadoTarjeta([['xx 12345'], CABECERA])?.contrato).toBe('');
  for (const titulo of ['Tarjeta', 'Medio de pago']) {
    const conNombre = [
      [titulo, 'Fecha operación', 'Concepto', 'Importe'],
      ['Visa Oro ****5678', '2026-02-05', 'Zara', '8'],
    ];
    expect(leerListadoTarjeta(conNombre)?.contrato).toBe('5678');
  }
  const conContrato = [['Tarjeta ****5678, contrato 0049 1234567'], CABECERA];
  expect(leerListadoTarjeta(conContrato)?.contrato).toBe('5678');
});

test('the shop of a listing is what differs from row to row', () => {
  const filas = ['LIDL', 'ZARA'].map(tienda => ['2026-01-18', '2026-01-20', 'COMPRA', tienda, '-8']);
  const cabecera = ['Fecha oper', 'Fecha valor', 'Concepto', 'Descripción', 'Importe'];
  expect(leerListadoTarjeta([cabecera, ...filas])?.movimientos).toEqual([
    { fecha: '2026-01-18', concepto: 'LIDL', cents: -800 },
    { fecha: '2026-01-18', concepto: 'ZARA', cents: -800 },
  ]);
});

test('the head of a listing is among the first 40 rows, and has no balance', () => {
  const tras = (n: number, cabecera = CABECERA) =>
    cabeceraListado([...Array<string[]>(n).fill([]), cabecera]);
  expect(tras(39)).toEqual({ fila: 39, fecha: 1, concepto: 2, importe: 3, divisa: 4 });
  expect(tras(40)).toBeNull();
  expect(tras(0, ['Fecha operación', 'Concepto', 'Importe', 'Saldo'])).toBeNull();
  expect(tras(0, ['Fecha', 'Concepto', 'Importe'])).toBeNull();
  for (const dia of ['Fecha', 'Fecha de operación'])
    expect(tras(0, ['Fecha valor', dia, 'Concepto', 'Importe'])?.fecha).toBe(1);
});
