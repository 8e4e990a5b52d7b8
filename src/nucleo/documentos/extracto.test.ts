import { expect, test } from 'vitest';
import {
  aCentsTxt,
  aISOFecha,
  buscaCabecera,
  conceptoLimpio,
  leer,
  leerExtractoPdf,
  partirLinea,
  proponerColumnas,
  saldoFinal,
  separadorDe,
} from './extracto';
import { EXTRACTO_PDF } from './extracto/muestras';

test.each([
  ['1.234,56', 123456],
  ['1,234.56', 123456],
  ['1.234', 123400],
  ['1,5', 150],
  ['-12,5', -1250],
  ['12,00-', -1200],
  ['(3,10)', -310],
  ['+7', 700],
  ['1\u00a0234,5', 123450],
  ['12,00 €', 1200],
  ['−12,5', -1250],
  ['12,00–', -1200],
  ['-45.200000000000003', -4520],
  ['1.234.567', 123456700],
  [',', 0],
  ['-0,00', 0],
  ['12,00 EUR', null],
  ['abc', null],
  ['2026-01-06', null],
  ['06.01.2026', null],
  ['6.1.26', null],
  ['', null],
  ['-', null],
])('amount %j', (texto, cents) => expect(aCentsTxt(texto)).toBe(cents));

test.each([
  ['2026-1-5', '2026-01-05'],
  ['2026/01/05 10:00', '2026-01-05'],
  ['5/1/26', '2026-01-05'],
  ['20260105', '2026-01-05'],
  ['05.01.2026', '2026-01-05'],
  ['13/13/2025', null],
  ['0/1/2025', null],
  ['2026.01.05', null],
  ['2026-31-01', null],
  ['30/02/2026', null],
  ['29/02/2024', '2024-02-29'],
  ['5/1/202', null],
  ['Fecha', null],
])('date %j', (texto, dia) => expect(aISOFecha(texto)).toBe(dia));

test.each([
  ['a;b;c\n1;2,5;3\n4;5,5;6', ';'],
  ['a\tb\n1\t2', '\t'],
  ['a;b|c', ';'],
  ['una\ndos', ';'],
  ['"a;b",c\n"d;e",f', ','],
  ['1/2/26;BAR SOL, MALAGA, TARJETA 54, A;-3,50\n2/2/26;BAR LUNA, MALAGA, TARJETA 54, B;-4,50', ';'],
])('the separator of %j is %j', (texto, sep) => expect(separadorDe(texto)).toBe(sep));

test.each([
  ['data', '{"a":"b"} '],
  ['blanks', ' '],
  ['dots', '.'],
  // Trying each place of them would take minutes.
])('a file whose lines are endless %s is read at once, and is no table', { timeout: 20_000 }, (_, trozo) => {
  const larga = `a${trozo.repeat(500_000 / trozo.length)}b`;
  const texto = `fecha,concepto,${larga}\nayer,${larga},1\n02/01/2026${larga.slice(1)}`;
  expect(leer(texto).movimientos).toEqual([]);
});

test('quotes keep a separator inside its cell', () => {
  expect(partirLinea('1/2/26;"Bar; Luna";"el ""12""";-3,5;', ';')).toEqual([
    '1/2/26',
    'Bar; Luna',
    'el "12"',
    '-3,5',
    '',
  ]);
});

test.each([
  [['Fecha', 'Concepto', 'Importe', 'Saldo'], { fecha: 0, concepto: 1, importe: 2, saldo: 3 }],
  [['Fecha operación', 'Concepto', 'Cargo', 'Abono'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['Date', 'Description', 'Debits', 'Credits'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['Fecha', 'Concepto', 'Cargos (€)', 'Crédito'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['Fecha', 'Concepto', 'Gasto (-)', 'Ingreso (+)'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['Fecha', 'Concepto', 'Importe cargo', 'Importe abono'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['Fecha', 'Concepto', 'Importe cargado', 'Importe abonado'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['Data', 'Concepte', 'Import', 'Saldo'], { fecha: 0, concepto: 1, importe: 2, saldo: 3 }],
  [['Data', 'Concepte', 'Càrrec', 'Abonament'], { fecha: 0, concepto: 1, debe: 2, haber: 3 }],
  [['F. Valor', 'F. Ejecución', 'Importe', 'Concepto'], { fecha: 1, concepto: 3, importe: 2 }],
  [['Fecha de valor', 'Fecha contable', 'Concepto', 'Importe'], { fecha: 1, concepto: 2, importe: 3 }],
  [['Fecha valor', 'Concepto', 'Importe'], { fecha: 0, concepto: 1, importe: 2 }],
  [['Data valor', 'Data operació', 'Concepte', 'Import'], { fecha: 1, concepto: 2, importe: 3 }],
  [['Balio-data', 'Eragiketa-data', 'Mugimendua', 'Zenbatekoa'], { fecha: 1, concepto: 2, importe: 3 }],
  [['Fecha', 'Comercio', 'Importe divisa', 'Importe'], { fecha: 0, concepto: 1, importe: 3 }],
  [['Fecha movimiento', 'Concepto', 'Importe'], { fecha: 0, concepto: 1, importe: 2 }],
  [['Fecha', 'Operación', 'Referencia', 'Importe movimiento'], { fecha: 0, concepto: 1, importe: 3 }],
  [['Operación', 'Fecha valor', 'Movimiento', 'Importe'], { fecha: 1, concepto: 2, importe: 3 }],
  [['Date', 'Value Date', 'Type', 'Value'], { fecha: 0, concepto: 2, importe: 3 }],
  [['Fecha ctble', 'Fecha operación', 'Concepto', 'Importe'], { fecha: 1, concepto: 2, importe: 3 }],
  [['Eff. Date', 'Date', 'Item', 'Amount'], { fecha: 1, importe: 3 }],
  [['Fecha movimiento', 'Tipo de movimiento', 'Importe'], { fecha: 0, concepto: 1, importe: 2 }],
  [
    ['F. oper.', 'Concepto', 'Saldo ant.', 'Importe', 'Saldo'],
    { fecha: 0, concepto: 1, importe: 3, saldo: 4 },
  ],
  [['Cargo', 'x'], { fecha: 0, concepto: 1, importe: 2 }],
  [[], { fecha: 0, concepto: 1, importe: 2 }],
])('columns of %j', (cabecera, cols) => expect(proponerColumnas(cabecera)).toEqual(cols));

test('a table gives its movements and what could not be read', () => {
  const leido = leer(
    `Banco Sur\nTitular;Eva\n\nFecha;Concepto;Cargo;Abono\r
05/01/2026;Nómina;;1.200,00\r
03/01/2026;Bar Luna;12,00;0,00
04/01/2026;;−3,50;
04/01/2026;Nada;0,00;
04/01/2026;Vacío;;
fin;;;
fin de extracto;;;`,
  );
  expect(leido.movimientos).toEqual([
    { fecha: '2026-01-03', concepto: 'Bar Luna', cents: -1200 },
    { fecha: '2026-01-04', concepto: '(sin concepto)', cents: -350 },
    { fecha: '2026-01-05', concepto: 'Nómina', cents: 120000 },
  ]);
  expect(leido.descartadas).toEqual(['04/01/2026 Nada 0,00', '04/01/2026 Vacío', 'fin de extracto']);
  expect([leido.desde, leido.hasta, leido.sep]).toEqual(['2026-01-03', '2026-01-05', ';']);
  expect(
    buscaCabecera([
      ['Fecha', '', 'x'],
      ['Fecha', 'a', 'b'],
    ]),
  ).toBe(1);
});

test.each([
  [
    'what was sent back stays out, but not what the next statement may leave out',
    'Date,Description,Amount,State\n2026-01-02,Taxi,-8.00,COMPLETED\n2026-01-02,Hotel,-300.00,REVERTED\n2026-01-03,Fuel,-90.00,PENDING',
    ['Taxi -800', 'Fuel -9000'],
    undefined,
  ],
  [
    'in English, too, what went stands apart from what came',
    'Date,Details,Debit,Credit,Balance\n02/01/2026,Rent,512.00,,488.00\n03/01/2026,Wages,,900.00,1388.00',
    ['Rent -51200', 'Wages 90000'],
    undefined,
  ],
  [
    'a fee is paid too, and what is not in euros stays out',
    'Date,Description,Amount,Fee,Currency\n2026-01-02,Cash,-100.00,2.00,EUR\n2026-01-02,Pub,-8.00,0.00,GBP',
    ['Cash -10200'],
    undefined,
  ],
  [
    'a payment service tells what is left of each payment, and to whom it went or how it came',
    'Fecha,Nombre,Tipo,Divisa,Bruto,Tarifa,Neto\n02/01/2026,Eva,Pago,EUR,"25,00","-1,20","23,80"\n03/01/2026,,Depósito,EUR,"9,00",,"9,00"',
    ['Eva 2380', 'Depósito 900'],
    undefined,
  ],
  [
    'a sentence around each shop says nothing of it',
    'Date,Amount,Currency,Description\n02-01-2026,-8.00,EUR,Card transaction of 8.00 EUR issued by Lidl\n03-01-2026,9.00,EUR,Received money from Eva',
    ['Lidl -800', 'Eva 900'],
    undefined,
  ],
  [
    'a fee beside what is left of a payment is in it already',
    'Date,Name,Currency,Gross,Fee,Net\n2026-01-02,Eva,EUR,25.00,-1.20,23.80',
    ['Eva 2380'],
    undefined,
  ],
  [
    'a row may be nothing but a fee',
    'Date,Description,Amount,Fee\n2026-01-02,Plan,0.00,7.99\n2026-01-02,Nothing,0.00,0.00',
    ['Plan -799'],
    undefined,
  ],
  [
    'what stands above the headings names the account, what stands below does not',
    'Cuenta;ES00 1111 2222 3333 4444 5678\nFecha;Concepto;Importe\n02/01/2026;A ES12 3456 7890 1234 5678 9012;-9,00EUR',
    ['A ES12 3456 7890 1234 5678 9012 -900'],
    '···5678',
  ],
  [
    'its old number does too; the inches of a screen are text',
    '2100 1111 22 3333334444\nF. valor;Nº movimiento;Concepto;Importe\n02/01/2026;77;TV 50" LG;-9,00',
    ['TV 50" LG -900'],
    '···4444',
  ],
  [
    'who was paid may stand beside the kind of movement; a hidden number tells its end',
    'De la cuenta ES45 2100 **** **** **** 9876\nFecha;Movimiento;Más datos;Importe\n02/01/2026;RECIBO;ENDESA;-60,00\n02/01/2026;LIDL;COMPRA TARJ;-8,00',
    ['RECIBO ENDESA -6000', 'LIDL -800'],
    '···9876',
  ],
  [
    'amounts without a sign have it beside them',
    'Fecha;Concepto común;Concepto propio;Debe/Haber;Importe\n02/01/2026;COMPRAS;LIDL;D;8,00\n03/01/2026;ABONOS;ACME;H;9,00\n04/01/2026;COMPRAS;ZARA;D;-7,00',
    ['LIDL -800', 'ACME 900', 'ZARA -700'],
    undefined,
  ],
  [
    'or a word for it, under whatever heading',
    'Fecha;Comercio;Tipo;Importe\n02/01/2026;LIDL;Cargo;8,00\n03/01/2026;LIDL;Abono;9,00',
    ['LIDL -800', 'LIDL 900'],
    undefined,
  ],
  [
    'the balance that it begins and ends with did not come in; a day may have its hour',
    'Fecha;Concepto;Importe\n01/01/2026;SALDO ANTERIOR;900,00\n02/01/2026, 10:20;LIDL;-8,00\n03/01/2026;Saldo final del viaje;-50,00\n31/01/2026;Saldo final a 31 de enero;842,00',
    ['LIDL -800', 'Saldo final del viaje -5000'],
    undefined,
  ],
  [
    'what a card paid is printed plain, and what came back with a minus',
    'Fecha;Comercio;Importe\n02/01/2026;LIDL;8,00\n03/01/2026;ZARA;30,00\n04/01/2026;ZARA;-30,00',
    ['LIDL -800', 'ZARA -3000', 'ZARA 3000'],
    undefined,
  ],
  [
    'so too where it tells who holds the card',
    'Fecha,Descripción,Titular de la tarjeta,Importe\n02/01/2026,LIDL,EVA,"8,00"\n03/01/2026,ZARA,EVA,"30,00"\n04/01/2026,RECIBO DOMICILIADO. GRACIAS,EVA,"-90,00"',
    ['LIDL -800', 'ZARA -3000', 'RECIBO DOMICILIADO. GRACIAS 9000'],
    undefined,
  ],
  [
    'a concept under a heading that nobody knows is what differs from row to row',
    'Date,Kind,Item,Amount\n02/01/2026,Card,LIDL,-8.00\n03/01/2026,Card,ZARA,-9.00',
    ['LIDL -800', 'ZARA -900'],
    undefined,
  ],
  [
    'nor need its day be headed; it may be told in letters, or without its year',
    'Desde 01/12/2025 hasta 15/01/2026\n\nDía;Concepto;Importe\n15 ene. 2026;LIDL;-8,00\n28/12;ZARA;-9,00',
    ['ZARA -900', 'LIDL -800'],
    undefined,
  ],
  [
    'what a shop abroad charged stands beside it in its own money',
    'Fecha;Concepto;Importe origen;Moneda;Importe\n02/01/2026;PUB;-7,00;GBP;-8,00',
    ['PUB -800'],
    undefined,
  ],
  [
    'as many cells as headings may stand above them',
    'Movimientos de la cuenta;;Fecha exportación:;03/01/2026\nF. VALOR;DESCRIPCIÓN;IMAGEN;IMPORTE (€)\n02/01/2026;LIDL;No;-8,00',
    ['LIDL -800'],
    undefined,
  ],
  [
    'an account may tell where one paid too, in a month when more came in',
    'Fecha;Comercio;Importe;Saldo\n02/01/2026;LIDL;-8,00;92,00\n03/01/2026;ACME;30,00;122,00\n04/01/2026;EVA;5,00;127,00',
    ['LIDL -800', 'ACME 3000', 'EVA 500'],
    undefined,
  ],
  [
    'a refund of an expense keeps its own sign',
    'Fecha;Concepto;Tipo;Importe\n02/01/2026;LIDL;Gasto;-8,00\n03/01/2026;LIDL;Gasto;2,00',
    ['LIDL -800', 'LIDL 200'],
    undefined,
  ],
])('a table: %s', (_, texto, movimientos, cuenta) => {
  const leido = leer(texto);
  expect(leido.movimientos.map(m => `${m.concepto} ${m.cents}`)).toEqual(movimientos);
  expect(leido.cuenta).toBe(cuenta);
});

test.each([
  ['the heading', 'Fecha;Concepto;Importe (USD)\n02/01/2026;Bar;-8,00', undefined],
  ['the end of the heading', 'FECHA;CONCEPTO;IMPORTE USD\n02/01/2026;Bar;-8,00', undefined],
  ['each amount', 'Fecha;Concepto;Importe\n02/01/2026;Bar;-8,00 USD', undefined],
  [
    'a cell beside it',
    'Fecha;Concepto;Cambio;\n02/01/2026;Bar;USD;-8,00',
    { fecha: 0, concepto: 1, importe: 3 },
  ],
  ['such a cell without headings', '02/01/2026;BAR;-8,00;USD', undefined],
])('dollars are not taken for euros where %s says so', (_, texto, columnas) => {
  for (const [moneda, n] of [
    ['USD', 0],
    ['EUR', 1],
  ] as const)
    expect(leer(texto.replace('USD', moneda), { columnas }).movimientos).toHaveLength(n);
});

test.each([
  ['the newest first', ['03/01;ACME;30,00;122,00', '02/01;LIDL;-8,00;92,00'], 12_200],
  ['the newest last, within a day too', ['02/01;LIDL;-8,00;92,00', '02/01;ACME;30,00;122,00'], 12_200],
  ['what today has brought so far', ['05/01;BAR;-2,00;90,00', '02/01;LIDL;-8,00;92,00'], 9200],
  ['a row missing', ['04/01;EVA;5,00;127,00', '02/01;LIDL;-8,00;92,00'], undefined],
])('the closing balance of a table with %s', (_, filas, cents) => {
  const texto = ['Fecha;Concepto;Importe;Saldo', ...filas.map(fila => fila.replace(';', '/2026;'))].join(
    '\n',
  );
  expect(saldoFinal(texto, leer(texto), '2026-01-05')?.cents).toBe(cents);
  // The same rows in a PDF.
  const lineas = filas
    .join(';')
    .replaceAll(';', '\n')
    .replace(/(?<=\/01)$/gm, '/2026');
  expect(saldoFinal(lineas, leer(lineas), '2026-01-05')?.cents).toBe(cents);
});

test.each([
  [
    'a day that can only have its month first',
    ['3/2/2026', '3/14/2026', '03/05/2026'],
    ['03-02', '03-05', '03-14'],
  ],
  [
    'such a day among others that cannot',
    ['2/3/2026', '14/3/2026', '3/14/2026', '05/03/2026'],
    ['03-02', '03-05', '03-14'],
  ],
])('the days of a table with %s', (_, dias, leidos) => {
  const { movimientos } = leer(['Date,Payee,Amount', ...dias.map(dia => `${dia},Bar,-2.50`)].join('\n'));
  expect(movimientos.map(m => m.fecha)).toEqual(leidos.map(dia => `2026-${dia}`));
});

test('the user corrects the columns of a table without header', () => {
  const texto = '12,50;Bar;2026-01-03\n7;Pan;2026-01-02';
  const primero = leer(texto);
  expect(primero.cabecera).toEqual(['columna 1', 'columna 2', 'columna 3']);
  expect(primero.movimientos).toEqual([]);
  const { movimientos } = leer(texto, { columnas: { fecha: 2, concepto: 1, importe: 0 }, sep: primero.sep });
  expect(movimientos.map(m => [m.concepto, m.cents])).toEqual([
    ['Pan', 700],
    ['Bar', 1250],
  ]);
  expect(leer('')).toMatchObject({ movimientos: [], descartadas: [], cabecera: [], sep: ';', desde: null });
});

test('the text of a PDF statement is a list of days, concepts and amounts', () => {
  const leido = leer(EXTRACTO_PDF);
  expect(leido.movimientos.map(m => [m.fecha, m.concepto, m.cents])).toEqual([
    ['2026-02-03', 'Bar Luna', -1230],
    ['2026-02-04', 'RETIRADA DE EFECTIVO EL 04/02/2026', -5000],
    ['2026-02-07', 'ABONO', 700],
  ]);
  expect(leido.movimientos[0]).toMatchObject({ detalle: 'COMPRA EN Bar Luna, Sevilla', cuenta: '···5678' });
  expect(leido.descartadas).toEqual([
    '2026-02-05 Sin importe',
    '2026-02-06 Panadería',
    '2026-02-08 NADA 0,00',
    '2026-02-09 Cola',
  ]);
  expect(leido).toMatchObject({ pdf: true, banco: 'Santander', cuenta: '···5678', sep: null, cols: {} });
  expect(leer(EXTRACTO_PDF, { columnas: { fecha: 0 } }).pdf).toBeUndefined();
  expect(leer('03/02/2026\nx\n1,00 €\n03/02/2026\n1234,00 €\n03/02/2026\n2,00 €').pdf).toBeUndefined();
  expect(leerExtractoPdf('').movimientos).toEqual([]);
});

test('a single movement is a statement under the number of its account, with the balance after it', () => {
  const leidos = (texto: string) => leer(texto).movimientos.map(m => m.cents);
  const uno = '30/09/2026\nTRANSFERENCIA RECIBIDA\n300,00 EUR\n1.300,00 EUR';
  const saldo = '30/09/2026\nSALDO ANTERIOR\n1.000,00 EUR';
  expect(leidos(`ES00 1111 2222 3333 4444 5678\n${uno}`)).toEqual([30_000]);
  expect(leidos(`${saldo}\n${uno}\n${uno}`)).toEqual([30_000, 30_000]);
  expect(leidos(uno)).toEqual([]);
  const factura = '30/09/2026\nTotal\n37,36 €\n7,84 €\n45,20 €';
  expect(leidos(`ES00 1111 2222 3333 4444 5678\n${factura}`)).toEqual([]);
});

test.each([
  ['+7,00 €', 700],
  ['+ 7,00 €', 700],
  ['- 7,00 €', -700],
  ['7,00- €', -700],
  ['(7,00 €)', null],
  ['1234,50 €', null],
])('after %j the balance is not taken for the amount', (importe, cents) => {
  const { movimientos, descartadas } = leer(`03/02/2026\nBar\n${importe}\n2.470,15 €\n`.repeat(3));
  expect([...new Set(movimientos.map(m => m.cents))]).toEqual(cents === null ? [] : [cents]);
  expect(movimientos.length + descartadas.length).toBe(3);
});

test('an amount whose currency falls on the next line is not taken for the balance', () => {
  const dia = '03/02/2026\nBar\n-17,51\nEUR\n2.470,15 EUR\n';
  expect(leer(dia.repeat(3)).movimientos.map(m => m.cents)).toEqual([-1751, -1751, -1751]);
});

test('a row drawn as one line is read like its cells; without a currency nothing is made up', () => {
  const filas = (moneda: string) =>
    ['-45,20', '-60,00', '1.800,00']
      .map(importe => `28/01/2026  28/01/2026  BAR SOL, MALAGA  ${importe}${moneda}  1.189,36${moneda}`)
      .join('\n');
  expect(leer(filas(' EUR')).movimientos.map(m => m.cents)).toEqual([-4520, -6000, 180_000]);
  expect(leer(filas('')).movimientos).toEqual([]);
});

test.each([
  [
    'a minus before it',
    '02/01/2026|05/01/2026|LIDL|-8,00|92,00',
    '07/01/2026|07/01/2026|ACME|1.030,00|1.122,00',
  ],
  ['one behind it, the newest first', '07-01-26|ACME|1.030,00|1.122,00', '02-01-26|LIDL|8,00-|92,00|Hoja 1'],
  [
    'a letter',
    '2/01/2026|LIDL|05/01/2026|8,00 D|92,00 H',
    '07/01/2026|ACME|07/01/2026|1.030,00 H|1.122,00 H',
  ],
  ['its column only', 'SALDO INICIAL|100,00|02/01|LIDL|8,00|0,00|92,00', '07/01|ACME|0,00|1.030,00|1.122,00'],
  [
    'its column only, in one line',
    'SALDO ANTERIOR|100,00|02/01 LIDL  8,00  92,00',
    '07/01 ACME  1.030,00  1.122,00',
  ],
])('without a currency the balances tell what moved, its sign being %s', (_, ...filas) => {
  const texto = ['Cuenta 2100 1111 22 3333334444', 'A 31/01/2026', ...filas].join('|').replaceAll('|', '\n');
  const { movimientos, descartadas, cuenta } = leer(texto);
  expect(movimientos.map(m => [m.fecha, m.concepto, m.cents])).toEqual([
    ['2026-01-02', 'LIDL', -800],
    ['2026-01-07', 'ACME', 103_000],
  ]);
  expect([descartadas, cuenta]).toEqual([[], '···4444']);
  // Two accounts, or a row that is missing, and it is not read at all.
  expect(leer(texto.replace('1.122', '1.123')).movimientos).toEqual([]);
});

test.each([
  ['ACME SUR', 'ABONO DE NOMINA ACME SUR'],
  ['Página 1 de 2', 'ABONO DE NOMINA'],
  ['Saldo a su favor', 'ABONO DE NOMINA'],
  ['Suma y sigue 1.092,00', 'ABONO DE NOMINA'],
])('who pays a salary may stand below it; %j is no payer', (debajo, concepto) => {
  const filas = `02/01 LIDL -8,00 92,00\n30/01 ABONO DE NOMINA 1.000,00 1.092,00\n${debajo}`;
  expect(leer(`A 31/01/2026\n${filas}`).movimientos[1]?.concepto).toBe(concepto);
});

test('a day in the middle of a concept is neither that of its row nor its end; one below it is the value date', () => {
  const retirada = '06/02/2026\nRETIRADA EL\n04/02/2026\nEN CAJERO\n-50,00 EUR\n40,00 EUR';
  const { movimientos } = leer(`${retirada}\n07/02/2026\nPAGO A\n08/02/2026\n-40,00 EUR\n0,00 EUR`);
  expect(movimientos).toMatchObject([
    { fecha: '2026-02-06', concepto: 'RETIRADA EL 04/02/2026 EN CAJERO' },
    { fecha: '2026-02-07', concepto: 'PAGO A' },
  ]);
});

test('what the balances do not tell is told of', () => {
  const filas = '02/01/2026\nLIDL\n8,00\n92,00\n03/01/2026\nZARA\n92,00\n0,00\n04/01/2026\nBAR\n2,00';
  const { movimientos, descartadas } = leer(filas);
  expect(movimientos.map(m => m.cents)).toEqual([-9200]);
  expect(descartadas).toEqual(['2026-01-02 LIDL', '2026-01-04 BAR']);
  const conMoneda = `ES00 1111 2222 3333 4444 5678\n${filas.replace(/,00/g, ',00 €')}`;
  expect(leer(conMoneda).movimientos.map(m => m.cents)).toEqual([-9200]);
  expect(leer(filas.replace('BAR', 'BAR\n'.repeat(12))).descartadas).toHaveLength(2);
});

test.each([
  [
    'has the balance before under the day it was printed',
    'SALDO ANTERIOR|100,00 €',
    '02/01/2026|LIDL|-8,00 €|92,00 €',
  ],
  ['leaves out the year', '02/01|LIDL|-8,00 €|92,00 €'],
  ['has a column for what went', '02/01/2026|LIDL|8,00 €|0,00 €|92,00 €'],
  ['has it in one line', '02/01/2026  LIDL  8,00 €  0,00 €  92,00 €'],
  ['draws each word by itself', `02/01/2026|${'LIDL|'.repeat(12)}8,00|92,00`],
])('a statement that %s', (_, ...filas) => {
  const texto = ['ES00 1111 2222 3333 4444 5678|31/01/2026|EUR|SALDO ANTERIOR|100,00', ...filas];
  const otra = filas.at(-1)!.replace('02/', '03/').replace('92,00', '84,00');
  expect(
    leer([...texto, otra].join('|').replaceAll('|', '\n')).movimientos.map(m => [m.fecha, m.cents]),
  ).toEqual([
    ['2026-01-02', -800],
    ['2026-01-03', -800],
  ]);
});

test.each([
  [
    'the day below the concept, the newest first',
    'Concepto|Fecha|Importe|Saldo|ACME|SUR|07/01/2026|+30,00 €|120,00 €|BAR|02/01/2026|-2,00 €|90,00 €|LIDL|02/01/2026|-8,00 €|92,00 €',
  ],
  [
    'one day above several rows, on two pages that begin alike',
    'MiBanco|Miércoles, 7 de enero de 2026|ACME|SUR|+30,00 €|120,00 €|2 ENE 2026|BAR|-2,00 €|90,00 €|MiBanco|LIDL|-8,00 €|92,00 €',
  ],
  [
    'the balance at the end of each day',
    'Enero de 2026|Saldo anterior: 100,00|02/01|LIDL|03/01|8,00|02/01|BAR|02/01|2,00|90,00|07/01|ACME|SUR|07/01|30,00|120,00',
  ],
  [
    'the balance of the month alone',
    'LIDL|Fecha de valor 01.01.2026|02.01.2026|-8,00€|BAR|02.01.2026|-2,00€|ACME|SUR|07.01.2026|+30,00€|Saldo previo|+100,00€|Nuevo saldo|+120,00€',
  ],
  [
    'the value date beside the day',
    '02/01/2026|03/01/2026|LIDL|-8,00 €|92,00 €|02/01/2026|01/01/2026|BAR|-2,00 €|90,00 €|07/01/2026|07/01/2026|ACME|SUR|30,00 €|120,00 €',
  ],
])('what adds up is read in any order: %s', (_, texto) => {
  const { movimientos, descartadas } = leer(texto.replaceAll('|', '\n'));
  const leidos = movimientos.map(m => `${m.fecha} ${m.concepto} ${m.cents}`).sort();
  expect(leidos).toEqual(['2026-01-02 BAR -200', '2026-01-02 LIDL -800', '2026-01-07 ACME SUR 3000']);
  expect(descartadas).toEqual([]);
});

test('a page as it is seen says by its headings what each day and each figure is', () => {
  const texto = `Extracto de cuenta                  Divisa: EUR
F. valor      Fecha         Concepto      Divisa    Cargos    Abonos       Saldo
01/01/2026    02/01/2026    LIDL             EUR      8,00               1.092,00
              de la plaza
07/01/2026    07/01/2026    ACME             EUR                30,00    1.122,00

Página 1      IBAN ES00 1111 2222 3333 4444 5678
F. valor      Fecha         Concepto      Divisa    Cargos    Abonos       Saldo
08/01/2026    08/01/2026    BAR              EUR      2,00               1.120,00
Página 2      IBAN ES00 1111 2222 3333 4444 5678`;
  const ingles = texto
    .replace(/(\d),(\d\d)(?!\d)/g, '$1p$2')
    .replace(/\.(?=\d{3}p)/g, ',')
    .replaceAll('p', '.');
  for (const pagina of [texto, ingles]) {
    const { movimientos, cuenta } = leer(pagina);
    expect(movimientos.map(m => `${m.fecha} ${m.concepto} ${m.cents}`)).toEqual([
      '2026-01-02 LIDL -800',
      '2026-01-07 ACME 3000',
      '2026-01-08 BAR -200',
    ]);
    expect(cuenta).toBe('···5678');
  }
});

test.each([
  ['what a card has spent so far only grows', '02/01/2026|LIDL|8,00|92,00|03/01/2026|ZARA|92,00|184,00'],
  ['equal amounts of a day fit both ways', '02/01/2026|EVA|50,00|100,00|02/01/2026|ANA|50,00|150,00'],
  ['dollars', 'Divisa: USD|02/01/2026|LIDL|-8,00|92,00|03/01/2026|ACME|30,00|122,00'],
  ['what is left of a loan', '05/01/2026 350,00 50,00 300,00 900,00|05/02/2026 350,00 49,00 301,00 599,00'],
])('no money came or went: %s', (_, texto) => {
  expect(leer(texto.replaceAll('|', '\n')).movimientos).toEqual([]);
});

test.each([
  ['COMPRA EN Cafe Sol, Sevilla, TARJETA 1234XXXXXXXX5678 , COMISION 0,00', 'Cafe Sol'],
  ['ANUL COMPRA INTERNET EN Tienda Uno ES ABCD1234EFGH', 'Devolución Tienda Uno'],
  ['COMPRA BAR LA PARRILLADA', 'BAR LA PARRILLADA'],
  ['PAGO MOVIL EN Bar Luna, Calle Mayor 123', 'Bar Luna, Calle Mayor 123'],
  ['COMPRA Bar, TARJ. :*1234', 'Bar'],
  ['COMPRA TARJ. 5402XXXXXXXX1234 BAR SOL-MADRID', 'BAR SOL-MADRID'],
  ['RECIBO LUZ Nº RECIBO 0012 3456 ABC REF. MANDATO XY-123, DE EMPRESA SUR', 'RECIBO LUZ EMPRESA SUR'],
  ['  Transferencia   de Eva, ,', 'Transferencia de Eva'],
  [' , ', ','],
])('concept %j', (concepto, limpio) => expect(conceptoLimpio(concepto)).toBe(limpio));
