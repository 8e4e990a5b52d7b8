import { expect, it } from 'vitest';
import { crearXlsx } from '../../nucleo/ficheros/xlsx';
import { leerUnFichero } from './fichero';

it.each([
  ['a card, by its purchases', 'DEVOLUCION ZARA', -1, true],
  ['a card without signs that a transfer paid', 'TRANSFERENCIA RECIBIDA', 1, true],
  ['an account, by its salary', 'NOMINA ACME', -1, false],
])('a workbook without balances is of %s', async (_, entra, signo, deTarjeta) => {
  const filas = [
    ['Fecha operación', 'Concepto', 'Importe'],
    ['02/01/2026', 'LIDL', 8 * signo],
    ['03/01/2026', 'ZARA', 30 * signo],
    ['04/01/2026', entra, -30 * signo],
  ];
  const { tj } = await leerUnFichero(new File([crearXlsx([{ filas }])! as BlobPart], 'x.xlsx'));
  expect(!!tj).toBe(deTarjeta);
});
