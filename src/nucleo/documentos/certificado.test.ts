import { expect, test } from 'vitest';
import {
  cuentaDelCertificado,
  esCertificadoMovimientos,
  fechaLarga,
  ibanCorto,
  leerCertificadoMovimientos,
  leerCertificadoSaldo,
} from './certificado';
import { CERTIFICADO_MOVIMIENTOS, certificadoSaldo } from './extracto/muestras';

test.each([
  ['IBAN ES12 3456 7890 1234 5678 9012', '9012'],
  ['ES12 345 6 78 90 1 234 5678 901 2', '9012'],
  ['ES12 3456 7890 1234 5678 9012\n5678', '9012'],
  ['ES12 3456 7890 1234 5678 9012 de Eva', '9012'],
  ['GB29 NWBK 6016 1331 9268 19', ''],
  ['IBANES12 3456 7890 1234 5678 9012', ''],
  ['Cuenta 3456 7890 12 3456789012', '9012'],
])('IBAN in %j', (texto, iban) => expect(ibanCorto(texto)).toBe(iban));

test.each([
  ['12 sept 2026', '2026-09-12'],
  ['3 marzo 2026', '2026-03-03'],
  ['1 ENE. 2026', '2026-01-01'],
  ['12 septiembre 2026', '2026-09-12'],
  ['12 xyz 2026', null],
  ['el 12 sept 2026', null],
])('long date %j', (linea, dia) => expect(fechaLarga(linea)).toBe(dia));

test.each([
  ['a fecha de 31-03-2026 es\nde: 12.345,67 EUR', { fecha: '2026-03-31', cents: 1234567 }],
  ['a fecha de 31-03-\n2026, saldo de 5,00 €', { fecha: '2026-03-31', cents: 500 }],
  ['a fecha de 2026-03-31, saldo de 0,00 €', { fecha: '2026-03-31', cents: 0 }],
  ['a fecha de 31-03-2026, saldo de −5,10 €', { fecha: '2026-03-31', cents: -510 }],
  ['a fecha de 31-03-2026, saldo de , €', null],
  ['saldo de 5,00 €', null],
  ['a fecha de 31-03-2026', null],
])('balance certificate %j', (texto, leido) => {
  const cert = leerCertificadoSaldo(certificadoSaldo(texto));
  expect(cert).toEqual(leido && { tipo: 'saldo', iban: '9012', ...leido });
});

test('a movements certificate prints one cell a line', () => {
  expect(esCertificadoMovimientos(CERTIFICADO_MOVIMIENTOS)).toBe(true);
  expect(leerCertificadoMovimientos(CERTIFICADO_MOVIMIENTOS).movimientos).toEqual([
    { fecha: '2026-09-12', concepto: 'Compra Bar, Sevilla 1.234,56', cents: -2740 },
    { fecha: '2026-09-13', concepto: 'Devolución', cents: 2740 },
  ]);
});

test('a certificate belongs to the one account it fits', () => {
  const cuentas = [{ nombre: 'Cuenta *9012' }, { nombre: 'Ahorro' }];
  expect(cuentaDelCertificado({ iban: '9012' }, cuentas)).toBe(cuentas[0]);
  expect(cuentaDelCertificado({ iban: '9012' }, [...cuentas, { iban: '1119012' }])).toBeNull();
  expect(cuentaDelCertificado({ iban: '' }, cuentas)).toBeNull();
});
