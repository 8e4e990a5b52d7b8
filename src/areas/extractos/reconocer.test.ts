import { expect, it } from 'vitest';
import { reconocer } from './reconocer';

it.each([
  [
    'what was ordered from a broker is no income',
    'Fecha;ISIN;Importe\n05/01/2026;IE00B0000001;500,00',
    'nada',
  ],
  [
    'its account tells a balance',
    'Fecha;ISIN;Concepto;Importe;Saldo\n05/01/2026;IE00B0000001;COMPRA;-500,00;20,00',
    'extracto',
  ],
])('%s', (_, texto, tipo) => {
  expect(reconocer(texto).tipo).toBe(tipo);
});
