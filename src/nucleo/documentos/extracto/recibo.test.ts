import { expect, test } from 'vitest';
import { leerRecibo } from './recibo';

const leidos = (texto: string) => leerRecibo(texto)?.movimientos.map(m => [m.fecha, m.concepto, m.cents]);

const CON_COLUMNAS = `Extracto de tu tarjeta                     TOTAL A PAGAR
Cuenta asociada: ES65 1465 **** **** **** 0093          50,98 €
VISA 4548 71** **** 9012                   El 5 de enero de 2026 lo cargaremos

Fecha     Valor     Comercio      Imp. divisa    Cargos      Abonos
SALDO ANTERIOR                                    98,21
28 dic    30 dic    BAR SOL                       22,50
29 dic    30 dic    CAFE LUNA         27,41       23,48
30 dic    31 dic    RECIBO ANTERIOR                           98,21
30 dic    31 dic    BAR SOL                                    7,00
31 dic    31 dic    MODA MAR                      12,00
Lo que te queda
MUEBLES   14/07/2025                  599,00     305,85`;

const EN_CELDAS = `LIQUIDACIÓN DE TARJETA DE CRÉDITO
Periodo
26/12/2025 a 25/01/2026
Límite de crédito
3.000,00 EUR
27-12-2025
30-12-2025
BAR SOL
MADRID
9,82
02-01-2026
03-01-2026
CAFE LUNA
27,41 USD
23,48
04-01-2026
05-01-2026
BAR SOL
MADRID
9,82-
SUMA Y SIGUE
23,48
08-01-2026
09-01-2026
MODA MAR
20,00
TOTAL LIQUIDACIÓN
43,48 EUR`;

test('a bill has the purchases that add up to what it charges, by their columns', () => {
  expect(leerRecibo(CON_COLUMNAS)).toMatchObject({
    importeCents: -5098,
    suma: -5098,
    fechaCargo: '2026-01-05',
    contrato: '9012',
    cuentaCargo: '0093',
    dudas: [],
  });
  expect(leidos(CON_COLUMNAS)).toEqual([
    ['2025-12-28', 'BAR SOL', -2250],
    ['2025-12-29', 'CAFE LUNA', -2348],
    ['2025-12-30', 'RECIBO ANTERIOR', 9821],
    ['2025-12-30', 'BAR SOL', 700],
    ['2025-12-31', 'MODA MAR', -1200],
  ]);
  for (const texto of [EN_CELDAS, EN_CELDAS.replace('9,82-', '9,82 H')])
    expect(leidos(texto)).toEqual([
      ['2025-12-27', 'BAR SOL MADRID', -982],
      ['2026-01-02', 'CAFE LUNA 27,41 USD', -2348],
      ['2026-01-04', 'BAR SOL MADRID', 982],
      ['2026-01-08', 'MODA MAR', -2000],
    ]);
});

test('the total may stand right above the purchases, beside a day', () => {
  const filas = [
    '05/02/2026  Total  3,50',
    '02/01/2026  CAFE  1,50',
    '02/01/2026  BAR  1,20',
    '08/01/2026  PAN  0,80',
  ];
  expect(leidos(['Tarjeta', ...filas].join('\n'))?.map(([, concepto]) => concepto)).toEqual([
    'CAFE',
    'BAR',
    'PAN',
  ]);
});

test('a bill paid by instalments leads from what was owed to what is', () => {
  const aPlazos = CON_COLUMNAS.replace('50,98', '30,00').concat('\nSALDO ACTUAL   50,98');
  expect(leerRecibo(aPlazos)).toMatchObject({ importeCents: -3000, suma: -5098, dif: 2098 });
});

test('a bill that does not add up is not read, nor one of no card', () => {
  expect(leidos(CON_COLUMNAS.replace('50,98', '50,99'))).toBeUndefined();
  expect(leidos(EN_CELDAS.replace('TARJETA', 'TELÉFONO'))).toBeUndefined();
  expect(leidos(`Cuenta ES00 1111 2222 3333 4444 5678\n${EN_CELDAS}`)).toBeUndefined();
});

test('a long text of strange lines is told from a bill at once', { timeout: 20_000 }, () => {
  for (const trozo of [
    ' ',
    '.',
    '1',
    'a 1,0',
    'a  ',
    '01/02',
    '1\n',
    'Bar\n',
    '01/02/2026\n',
    'x',
    '01/02/2026  ',
    '1,00  ',
    '1/2/26\nBar\n1,07\n',
  ])
    expect(leerRecibo(`tarjeta\n01/02/2026${trozo.repeat(10_000)}1,00`)).toBeNull();
});
