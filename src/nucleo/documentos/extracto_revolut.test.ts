import { expect, test } from 'vitest';
import { extractoRevolut, FILAS_REVOLUT } from './extracto/muestras';
import { fechaRevolut, leerRevolut } from './extracto_revolut';

test('the account section is read, with its references and its balances', () => {
  const leido = leerRevolut(extractoRevolut('1 de enero de 2024 al\n31 de enero de 2024', FILAS_REVOLUT));
  expect(leido).toEqual({
    desde: '2024-01-01',
    hasta: '2024-01-31',
    mes: '2024-01',
    cuenta: '5678',
    iban: '5678',
    banco: 'Revolut',
    saldoInicial: 10000,
    saldoFinal: 325500,
    fechaSaldo: '2024-01-31',
    movimientos: [
      { fecha: '2024-01-30', concepto: 'Luis Mar Alquiler · enero', cents: 320000, balance: 330000 },
      { fecha: '2024-01-31', concepto: 'Hotel', cents: -4500, balance: 325500 },
    ],
    dudas: [],
  });
});

test('a row that was not read breaks the chain of balances', () => {
  const larga = FILAS_REVOLUT.replace('Alquiler', 'a\nb\nc\nd');
  const { movimientos, dudas, mes } = leerRevolut(
    extractoRevolut('1 de enero de 2022 al 31 de enero de 2024', larga),
  )!;
  expect(movimientos.map(m => m.concepto)).toEqual(['Hotel']);
  expect(dudas).toEqual(['«Hotel»: el saldo salta 3155.00 € y el importe dice 45.00 €.']);
  expect(mes).toBe('');
  const cortada = extractoRevolut(
    'siempre',
    FILAS_REVOLUT.replace('45,00€\n3.255,00€', '45,00 GBP'),
    '1,00€\nx',
  );
  expect(leerRevolut(cortada)).toMatchObject({
    saldoInicial: null,
    saldoFinal: null,
    fechaSaldo: '2024-01-30',
  });
  expect(leerRevolut('Revolut Bank')).toBeNull();
});

test('short dates', () => {
  expect(['27 sept 2026', '1 jun. 2025', '1 juni 2025 x'].map(fechaRevolut)).toEqual([
    '2026-09-27',
    '2025-06-01',
    '',
  ]);
});
