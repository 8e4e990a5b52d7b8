import { expect, it } from 'vitest';
import { leer } from '../../nucleo/documentos/extracto';
import { EscritorPdf } from '../../nucleo/ficheros/pdf';
import { flujo, objeto, pdf } from '../../nucleo/ficheros/pdf/muestras';
import { crearXlsx } from '../../nucleo/ficheros/xlsx';
import { leerUnFichero } from './fichero';
import { reconocer } from './reconocer';

it('a payslip whose figures are drawn before all their names is read as it is seen', async () => {
  const filas = [
    ['Salario base', '1.000,00'],
    ['Contingencias comunes', '47,00'],
    ['IRPF', '100,00'],
    ['Total devengado', '1.000,00'],
    ['Total a deducir', '147,00'],
    ['Neto', '853,00'],
  ];
  const columna = (j: 0 | 1) =>
    filas.map((fila, i) => `BT /F1 9 Tf 1 0 0 1 ${j ? 300 : 50} ${700 - 12 * i} Tm (${fila[j]}) Tj ET`);
  const bytes = pdf(
    objeto(2, '<</Type /Page /Contents 3 0 R>>'),
    flujo(3, '', [...columna(1), ...columna(0)].join('\n')),
  );
  const { texto } = await leerUnFichero(new File([bytes as BlobPart], 'nomina.pdf'));
  expect(reconocer(texto)).toMatchObject({
    tipo: 'nomina',
    nom: { netoCents: 85300, brutoCents: 100000, irpfCents: 10000, ssCents: 4700 },
  });
});

it.each([
  ['a card, by its purchases', 'DEVOLUCION ZARA', -1, true],
  ['a card without signs that a transfer paid', 'TRANSFERENCIA RECIBIDA', 1, true],
  ['an account, by its salary', 'NOMINA ACME', -1, false],
  ['an account, by its number', 'DEVOLUCION ZARA', -1, false, 'ES21 1465 0100 9120 1234 5678'],
])('a workbook without balances is of %s', async (_, entra, signo, deTarjeta, encima = '') => {
  const filas = [
    [encima],
    ['Fecha operación', 'Concepto', 'Importe'],
    ['02/01/2026', 'COMPRA TARJETA *1234 LIDL', 8 * signo],
    ['03/01/2026', 'ZARA', 30 * signo],
    ['04/01/2026', entra, -30 * signo],
  ];
  const { tj } = await leerUnFichero(new File([crearXlsx([{ filas }])! as BlobPart], 'x.xlsx'));
  expect(!!tj).toBe(deTarjeta);
});

it('a PDF that draws one column after the other is read row by row', async () => {
  const pdf = new EscritorPdf(210, 297);
  pdf.nuevaPagina();
  const columnas = [
    ['02/01/2026', '03/01/2026', '04/01/2026'],
    ['LIDL', 'ACME', 'BAR'],
    ['-8,00 €', '30,00 €', '-2,00 €'],
    ['92,00 €', '122,00 €', '120,00 €'],
  ];
  for (const [i, celdas] of columnas.entries())
    for (const [j, celda] of celdas.entries()) pdf.texto(14 + 45 * i, 40 + 8 * j, celda);
  const { texto } = await leerUnFichero(new File([(await pdf.bytes('x')) as BlobPart], 'x.pdf'));
  const doc = reconocer(texto);
  expect(doc.tipo === 'extracto' && doc.leido.movimientos.map(m => `${m.concepto} ${m.cents}`)).toEqual([
    'LIDL -800',
    'ACME 3000',
    'BAR -200',
  ]);
});

it('a PDF whose days stand between the lines of their concepts loses none of them', async () => {
  const pdf = new EscritorPdf(210, 297);
  pdf.nuevaPagina();
  const filas = [
    ['02/01/2026', 'LIDL', 'SEVILLA', '-8,00 €', '92,00 €'],
    ['03/01/2026', 'ACME', 'SL', '30,00 €', '122,00 €'],
    ['04/01/2026', 'BAR', 'LUNA', '-2,00 €', '120,00 €'],
  ] as const;
  for (const [i, [dia, quien, donde, importe, saldo]] of filas.entries()) {
    const y = 40 + 12 * i;
    pdf.texto(14, y, dia);
    pdf.texto(59, y - 2.5, quien);
    pdf.texto(59, y + 2.5, donde);
    pdf.texto(104, y, importe);
    pdf.texto(149, y, saldo);
  }
  const { texto } = await leerUnFichero(new File([(await pdf.bytes('x')) as BlobPart], 'x.pdf'));
  expect(leer(texto).movimientos.map(m => `${m.concepto} ${m.cents}`)).toEqual([
    'LIDL SEVILLA -800',
    'ACME SL 3000',
    'BAR LUNA -200',
  ]);
});

it('nor does a row of two lines beside others of one take the day of the row before', async () => {
  const pdf = new EscritorPdf(210, 297);
  pdf.nuevaPagina();
  const filas = [
    ['02/01/2026', ['LIDL'], '-8,00 €', '92,00 €'],
    ['04/01/2026', ['RETIRADA EL 03/01/2026', 'CAJERO SOL'], '-20,00 €', '72,00 €'],
    ['05/01/2026', ['ACME'], '30,00 €', '102,00 €'],
  ] as const;
  for (const [i, [dia, concepto, importe, saldo]] of filas.entries()) {
    const y = 40 + 12 * i;
    pdf.texto(14, y, dia);
    pdf.texto(35, y, dia);
    for (const [j, linea] of concepto.entries())
      pdf.texto(59, y + 5 * j - 2.5 * (concepto.length - 1), linea);
    pdf.texto(120, y, importe);
    pdf.texto(160, y, saldo);
  }
  const { texto } = await leerUnFichero(new File([(await pdf.bytes('x')) as BlobPart], 'x.pdf'));
  expect(leer(texto).movimientos[1]).toMatchObject({
    fecha: '2026-01-04',
    concepto: 'RETIRADA EL 03/01/2026 CAJERO SOL',
  });
});
