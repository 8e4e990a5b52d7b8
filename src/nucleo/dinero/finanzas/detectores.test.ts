import { expect, test } from 'vitest';
import { centimos } from '../../tipos/dinero';
import { anulaciones, categoriza, parejasBizum, parejasInternas, traspasosPropios } from '../finanzas';
import { CATS, mv } from './muestras';

const cuenta = (id: string) => ({ cuenta: id });

test.each([
  ['a Friday and the next Tuesday', mv('2026-01-06', 50000, 'DE OTRA', cuenta('b')), true],
  ['one known account', mv('2026-01-06', 50000, 'DE OTRA', cuenta('a')), false],
  ['an account unknown', mv('2026-01-06', 50000, 'DE OTRA'), true],
  ['six days', mv('2026-01-08', 50000, 'DE OTRA', cuenta('b')), false],
  ['a Bizum', mv('2026-01-06', 50000, 'Bizum de Ana', cuenta('b')), false],
  ['already internal', mv('2026-01-06', 50000, 'X', { sub: 'entre-cuentas' }), false],
])('transfer between own accounts: %s', (_, entra, hay) => {
  const sale = mv('2026-01-02', -50000, 'A LA OTRA', cuenta('a'));
  expect(parejasInternas([entra, sale], CATS)).toEqual(hay ? [{ sale, entra }] : []);
});

test.each([
  ['COMPRA TARJ 5402 ZARA', 'TRANSFERENCIA DE MAMA', false],
  ['COMPRA TARJ 5402 REVOLUT', 'Top-Up by *5402', true],
  ['COMPRA TARJ 5402 PAYPAL', 'Depósito con tarjeta', true],
  ['REINTEGRO CAJERO TARJETA 5402', 'INGRESO EN EFECTIVO', true],
  ['RECIBO ENDESA', 'TRANSFERENCIA DE MAMA', false],
  ['ADEUDO INDEXA', 'TRANSFERENCIA DE MARTA', true],
  ['Pago en CASA PACO', 'TRANSFERENCIA DE MAMA', false],
  ['IKEA SEVILLA', 'TRANSFERENCIA DE MAMA', false],
  ['Luis Alquiler', 'TRANSFERENCIA DE EVA', true],
  ['TRANSF. TALLER', 'TRANSFERENCIA DE MARTA', true],
  ['Luis y Rosa Flores', 'TRANSFERENCIA DE ROSA FLORES', true],
  ['Transferencia a Luis, concepto: compra supermercado', 'TRANSFERENCIA DE EVA', true],
  ['RECIBO ADESLAS', 'TRANSFERENCIA DE ADESLAS', false],
  ['COMPRA TARJ 5402 MUEBLES SUR', 'DEPOSITO EN EFECTIVO', false],
  ['Traspaso emitido Cuenta NARANJA', 'Traspaso recibido Cuenta Nómina', true],
  ['Traspaso emitido Cuenta NARANJA', 'Nómina de ACME', false],
])('%s and %s are a transfer: %s', (concepto, entra, hay) => {
  const { sub } = categoriza({ concepto, cents: centimos(-5000) }, {}, CATS);
  const sale = mv('2026-01-02', -5000, concepto, { ...cuenta('a'), sub });
  const suya = categoriza({ concepto: entra, cents: centimos(5000) }, {}, CATS).sub;
  const par = [sale, mv('2026-01-02', 5000, entra, { ...cuenta('b'), sub: suya })];
  expect(parejasInternas(par, CATS)).toHaveLength(hay ? 1 : 0);
});

test('the earliest income within reach is paired, not the nearest', () => {
  const [pronto, cerca] = [mv('2026-01-03', 100, 'X'), mv('2026-01-07', 100, 'X')];
  expect(parejasInternas([cerca, pronto, mv('2026-01-07', -100, 'Y')], CATS)[0]!.entra).toBe(pronto);
});

test('a credit cancels the nearest charge of the shop, or of another when its concept says so', () => {
  const [dia1, dia8] = [mv('2026-01-01', -6000, 'TIENDA'), mv('2026-01-08', -6000, 'TIENDA')];
  const abono = mv('2026-01-09', 6000, 'TIENDA');
  expect(anulaciones([dia1, dia8, abono], CATS)).toEqual([{ cargo: dia8, abono, porque: 'mismo comercio' }]);

  const dicho = mv('2026-01-09', 6000, 'DEVOLUCION');
  expect(anulaciones([dia1, dicho], CATS)[0]!.porque).toBe('lo dice el concepto');
  expect(anulaciones([dia1, mv('2026-01-09', 6000, 'NOMINA')], CATS)).toEqual([]);
  expect(anulaciones([dia1, mv('2026-01-17', 6000, 'TIENDA')], CATS)).toEqual([]);
});

test('an account is recognised by its digits before its name, and never by a generic word', () => {
  const cuentas = [
    { id: 'n', nombre: 'Cuenta nomina' },
    { id: 'b', nombre: 'Broker Norte', iban: 'ES00 4821' },
    { id: 'c', nombre: 'Sur', iban: 'ES00 7777' },
  ];
  const porNombre = mv('2026-01-01', -100, 'A BROKER, NOMINA');
  const porDigitos = mv('2026-01-01', -100, 'BROKER 7777');
  const suya = mv('2026-01-01', -100, 'CUENTA 4821', cuenta('b'));
  const propios = traspasosPropios(
    [porNombre, porDigitos, suya, mv('2026-01-01', -1, 'NOMINA 14821')],
    cuentas,
    CATS,
  );
  expect(propios.map(p => [p.mov, p.cuenta.id, p.fuerte])).toEqual([
    [porDigitos, 'c', true],
    [porNombre, 'b', false],
  ]);
});

test.each([
  [2000, true],
  [1900, false],
])('3000 received and %d sent by Bizum is even: %s', (enviado, cuadrado) => {
  const [ana] = parejasBizum([
    mv('2026-01-05', 3000, 'BIZUM DE ANABEL'),
    mv('2026-01-02', -enviado, 'Bizum a Anabel'),
  ]);
  expect(ana).toEqual({
    persona: 'anabel',
    recibido: 3000,
    enviado,
    casos: 2,
    ultimo: '2026-01-05',
    neto: 3000 - enviado,
    cuadrado,
  });
});
