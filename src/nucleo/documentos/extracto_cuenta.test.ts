import { expect, test } from 'vitest';
import { CABECERA_CUENTA, FILAS_CUENTA } from './extracto/muestras';
import { fechaTR, leerCuenta } from './extracto_cuenta';

test('the sign comes from the balance, which also checks the amount', () => {
  const leido = leerCuenta(CABECERA_CUENTA + FILAS_CUENTA)!;
  expect(leido.movimientos).toEqual([
    { fecha: '2026-08-01', concepto: 'Transferencia · De Luis Mar', cents: 50000, balance: 150000 },
    { fecha: '2026-08-15', concepto: 'Comercio con tarjeta', cents: -20002, balance: 130000 },
    { fecha: '2026-08-16', concepto: 'Interés', cents: -500, balance: 130000 },
    { fecha: '2026-08-20', concepto: 'Movimiento', cents: -501, balance: 129500 },
  ]);
  expect(leido.dudas).toEqual([
    '«Comercio con tarjeta»: el saldo salta -200.00 € y el importe dice -200.02 €.',
    'No sé si «Interés» entró o salió: el saldo no cambia.',
  ]);
  expect(leido).toMatchObject({
    desde: '2026-08-01',
    hasta: '2026-08-31',
    mes: '2026-08',
    cuenta: '5678',
    iban: '5678',
    saldoInicial: 100000,
    saldoFinal: 129500,
    fechaSaldo: '2026-08-31',
  });
});

test('in a narrow column the year stands below its day', () => {
  const leido = leerCuenta(CABECERA_CUENTA + FILAS_CUENTA.replace(/ (2026)$/gm, '\n$1'));
  expect(leido).toEqual(leerCuenta(CABECERA_CUENTA + FILAS_CUENTA));
});

test('a shop in capitals is no heading, and a last row lost to one does not go unsaid', () => {
  const { movimientos, dudas } = leerCuenta(`${CABECERA_CUENTA}02 ago 2026
SUPERMERCADO SOL
VALENCIA CENTRO
5,00 €
995,00 €
03 ago 2026
RESUMEN DEL BALANCE
Cuentas
300,00 €
1.295,00 €`)!;
  expect(movimientos.map(m => m.concepto)).toEqual(['SUPERMERCADO SOL · VALENCIA CENTRO']);
  expect(dudas).toEqual([
    'El último saldo que leo es 995.00 € y el extracto dice 1295.00 €: puede faltar algún movimiento.',
  ]);
});

test('what the document does not say stays empty', () => {
  const { movimientos, dudas, ...resto } = leerCuenta(`Transacciones de cuenta\n${FILAS_CUENTA}`)!;
  expect(movimientos[0]?.cents).toBe(-50000);
  expect(dudas[0]).toBe('No sé si «Transferencia · De Luis Mar» entró o salió: falta el saldo anterior.');
  expect(resto).toEqual({
    desde: '',
    hasta: '',
    mes: '',
    cuenta: '',
    iban: '',
    saldoInicial: null,
    saldoFinal: null,
    fechaSaldo: '2026-08-20',
  });
  expect(leerCuenta('Transacciones de cuenta')?.dudas).toEqual([
    'No he encontrado ningún movimiento en este extracto.',
  ]);
  expect(leerCuenta('Otra cosa')).toBeNull();
});

test('short dates', () => {
  expect(['1 Sept. 2026', '01 ago 2026 x', '01 xyz 2026'].map(fechaTR)).toEqual(['2026-09-01', '', '']);
});
