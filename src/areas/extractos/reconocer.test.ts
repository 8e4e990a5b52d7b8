import { expect, it } from 'vitest';
import { reconocer } from './reconocer';

const PAGOS = `ES21 1465 0100 9120 1234 5678
05/01/2026\nLIDL\n-8,00 €\n05/01/2026\nBAR\n-2,00 €\n06/01/2026\nBAR\n-3,00 €`;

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
  [
    "a broker's certificate adds up too",
    '02 feb 2026\nBuy trade XS1234567890 Acme Corp, quantity: 10\n52,00 €\n48,00 €\n03 feb 2026\nYour interest payment\n1,00 €\n49,00 €\n04 feb 2026\nBuy trade XS1234567890 Acme Corp, quantity: 2\n9,00 €\n40,00 €',
    'nada',
  ],
  [
    'a list under the number of a card is of that card',
    'Tarjeta 4548 71** **** 9012\nFecha;Concepto;Importe\n05/01/2026;LIDL;-8,00',
    'tarjeta',
  ],
  [
    'the end of the number of an account is no card',
    'Movimientos con tarjeta. Cuenta ···· 9012\nFecha;Concepto;Importe\n05/01/2026;LIDL;-8,00',
    'extracto',
  ],
  [
    'but an account tells of a salary',
    'Tarjeta 4548 71** **** 9012\nFecha;Concepto;Importe\n05/01/2026;LIDL;-8,00\n06/01/2026;NOMINA ACME;900,00',
    'extracto',
  ],
  [
    'an account tells which card paid, where one did',
    'Fecha;Tarjeta;Concepto;Importe\n05/01/2026;****9012;LIDL;-8,00\n06/01/2026;;RECIBO LUZ;-9,00',
    'extracto',
  ],
  [
    'a bill that does not add up is of its card, and not of the account that pays it',
    `Tarjeta 4548 71** **** 9012\n${PAGOS}`,
    'tarjeta',
  ],
  ['the account of a card tells its balance', `Tarjeta 4548 71** **** 9012\nSaldo\n${PAGOS}`, 'extracto'],
  [
    'the bill of a card whose purchases cannot be read is no account',
    'Extracto de movimientos\nPeriodo de liquidación\nImporte a pagar\n05/01/2026\nLIDL\n8,00 €\n05/01/2026\nBAR\n2,00 €\n05/01/2026\nBAR\n2,00 €',
    'nada',
  ],
])('%s', (_, texto, tipo) => {
  expect(reconocer(texto).tipo).toBe(tipo);
});
