import { expect, it } from 'vitest';
import { crearXlsx } from '../../nucleo/ficheros/xlsx';
import { leerUnFichero } from './fichero';

it.each([
  ['a card, by its purchases', 'DEVOLUCION ZARA', true],
  ['an account, by its salary', 'NOMINA ACME', false],
])('a workbook without balances is of %s', async (_, entra, deTarjeta) => {
  const filas = [
    ['Fecha operación', 'Concepto', 'Importe'],
    ['02/01/2026', 'LIDL', -8],
    ['03/01/2026', 'ZARA', -30],
    ['04/01/2026', entra, 30],
  ];
  const { tj } = await leerUnFichero(new File([crearXlsx([{ filas }])! as BlobPart], 'x.xlsx'));
  expect(!!tj).toBe(deTarjeta);
});
