import { expect, test } from 'vitest';
import { centimos, type Documento, type Instantanea, type Posicion } from '../tipos/dinero';
import { caducar, cierreDeMes, cuadreDeSaldos, esperadosDe, faltaDelMes, tocaRecordar } from './cierre';
import { aliasDeCuentas } from './finanzas';
import { mv } from './finanzas/muestras';

const COMUN = { id: 'a', nombre: 'Común', iban: 'ES00 3456' };
const doc = (tipo: string, mas: Partial<Documento> = {}): Documento => ({
  id: tipo,
  tipo,
  mes: '2026-02',
  ...mas,
});
const saldo = (iso: string, cents: number) => ({ iso, cents: centimos(cents) });

test('documents add no account: a file name is not a bank', () => {
  const movimientos = [
    mv('2026-01-01', -1, 'X', { cuenta: '···3456' }),
    mv('2026-01-01', -1, 'X', { cuenta: 'otra' }),
  ];
  const documentos = [doc('extracto', { cuenta: 'movimientos_febrero' }), doc('nomina')];
  expect(esperadosDe({ movimientos, documentos, misCuentas: [COMUN] })).toEqual([
    { tipo: 'extracto', cuenta: 'a', nombre: 'Común' },
    { tipo: 'extracto', cuenta: 'otra', nombre: 'otra' },
    { tipo: 'nomina', cuenta: '' },
  ]);
  expect(esperadosDe({ movimientos: [mv('2026-01-01', -1)] })).toEqual([{ tipo: 'extracto', cuenta: '' }]);
});

test.each([
  ['exactly', 0, []],
  ['within the margin', 100, []],
  ['with something missing', 101, [{ cuenta: 'a', movido: -3000, diferencia: 101 }]],
])('balances noted outside the month add up %s', (_, sobra, esperado) => {
  const movimientos = [
    mv('2026-01-25', -900, 'X', { cuenta: 'a' }),
    mv('2026-01-30', -1000, 'X', { cuenta: '···3456' }),
    mv('2026-02-10', -500, 'X', { cuenta: 'Común' }),
    mv('2026-02-11', -77, 'X', { cuenta: 'a', provisional: true }),
    mv('2026-03-04', -1500, 'X', { cuenta: 'a' }),
    mv('2026-03-05', -800, 'LATER THAN THE READING', { cuenta: 'a' }),
  ];
  const saldos = { a: [saldo('2026-01-25', 10000), saldo('2026-03-05', 7000 + sobra)] };
  const alias = aliasDeCuentas([COMUN]);
  expect(cuadreDeSaldos('2026-02', { movimientos, saldos, alias })).toMatchObject(esperado);
  const deEseDia = { a: [saldos.a[0]!, saldo('2026-03-05', 6200)] };
  expect(cuadreDeSaldos('2026-02', { movimientos, saldos: deEseDia, alias })).toEqual([]);
});

test.each([
  ['2026-01-22', '2026-02-28', 1],
  ['2026-01-21', '2026-02-28', 0],
  ['2026-01-31', '2026-03-10', 1],
  ['2026-01-31', '2026-03-11', 0],
])('balances of %s and %s speak for February: %d', (antes, despues, n) => {
  const saldos = { a: [saldo(antes, 0), saldo(despues, 5000)] };
  expect(cuadreDeSaldos('2026-02', { saldos })).toHaveLength(n);
});

const MES = {
  hoy: '2026-03-09',
  misCuentas: [COMUN],
  movimientos: [
    mv('2026-02-01', -100, 'X', { provisional: true, sinCat: true }),
    mv('2026-02-02', -100, 'X', { provisional: true, caducada: true, sinCat: true }),
    mv('2026-02-03', -100, 'RECIBO TARJETA', { cuenta: 'otra' }),
    mv('2026-01-28', 150000, 'EMPRESA', { sub: 'nomina' }),
    mv('2026-01-05', -100, 'X', { cuenta: 'a' }),
  ],
  documentos: [doc('nomina', { importeCents: centimos(123456), fecha: '2026-02-28' })],
  posiciones: [
    { id: 'p', nombre: 'P', unidades: 10, lotes: [{ iso: null, unidades: 1, precioCents: 1 }] },
  ] as Posicion[],
  saldos: { a: [saldo('2026-01-31', 0), saldo('2026-02-28', -250)] },
  euros: (c: number) => `${c / 100} €`,
};

test('the close says what is missing and what does not add up', () => {
  const cierre = cierreDeMes('2026-02', MES);
  expect(cierre.falta.map(p => [p.texto, p.k])).toEqual([
    ['El extracto de Común', 'falta-extracto:2026-02:a'],
    ['La foto del patrimonio', 'foto:2026-02'],
  ]);
  expect(cierre.noCuadra.map(p => p.texto)).toEqual([
    '1 pago cazado al vuelo sin confirmar con el banco',
    '1 captura que nunca bajó del banco: ya no suman',
    '2 pagos sin categoría',
    'La nómina de 1234.56 € no aparece como ingreso en el extracto',
    '1 cargo de tarjeta sin repartir en categorías',
    'El saldo de Común no cuadra con sus movimientos: sobran 2.5 €',
    '1 posición no cuadra con el bróker',
  ]);
  expect(cierre).toMatchObject({ callados: 0, listo: false, cerrado: null, vacio: false });
});

test('silencing clears what can be silenced; only fixing clears the rest', () => {
  const { falta, noCuadra } = cierreDeMes('2026-02', MES);
  const ignorados = Object.fromEntries(
    [...falta, ...noCuadra].flatMap(p => (p.k ? [[p.k, '2026-03-01']] : [])),
  );
  const callado = cierreDeMes('2026-02', { ...MES, ignorados });
  expect(callado.noCuadra.map(p => p.tipo)).toEqual(['nomina', 'liquidacion', 'saldo']);
  expect(callado).toMatchObject({ falta: [], callados: 6, listo: false });

  const movimientos = [mv('2026-02-03', -100, 'X', { cuenta: '···3456' })];
  expect(cierreDeMes('2026-02', { movimientos, misCuentas: [COMUN] })).toMatchObject({ listo: true });
  expect(cierreDeMes('2026-04', { ...MES, cuentasEsperadas: [] })).toMatchObject({
    vacio: true,
    listo: false,
  });
});

test('an account where nothing moves has no statement to bring', () => {
  const movimientos = [mv('2026-02-01', -100)];
  expect(cierreDeMes('2026-02', { movimientos, misCuentas: [COMUN] }).falta).toEqual([]);
});

test('the record of a statement whose movements are gone does not make a month', () => {
  const documentos = [doc('extracto', { n: 40 })];
  expect(cierreDeMes('2026-02', { documentos })).toMatchObject({ vacio: true, listo: false });
  expect(cierreDeMes('2026-02', { documentos: [doc('extracto')] })).toMatchObject({ vacio: false });
});

test.each([
  ['2026-02', '2026-03-10', true],
  ['2026-02', '2026-03-11', false],
  ['2026-03', '2026-03-11', true],
  ['2026-01', '2026-03-01', false],
])('the snapshot of %s is asked for on %s: %s', (mes, hoy, si) => {
  const pide = (instantaneas: Instantanea[] = []) =>
    cierreDeMes(mes, { ...MES, hoy, instantaneas }).falta.some(p => p.tipo === 'foto');
  expect(pide()).toBe(si);
  // The one that is taken when asked.
  expect(pide([{ iso: hoy, total: centimos(1) }])).toBe(false);
});

test('the close is recalled from day 3, once, and not when it is done', () => {
  expect(['2026-01-02', '2026-01-03'].map(hoy => tocaRecordar(hoy))).toEqual([null, '2025-12']);
  expect(tocaRecordar('2026-01-03', { vistoCierre: '2025-12' })).toBeNull();
  expect(tocaRecordar('2026-01-03', { cierre: { listo: true, cerrado: null } })).toBeNull();
});

test('what to bring in names one account, or counts several', () => {
  const cuentas = [COMUN, { id: 'b' }, { id: 'nunca' }];
  const saldos = { a: [saldo('2026-01-31', 0)], b: [saldo('2026-02-28', 0)] };
  const detalles = (s: typeof saldos) =>
    faltaDelMes('2026-02', { nominas: [{ mes: '2026-02' }], saldos: s, cuentas }).map(f => f.detalle);
  expect(detalles(saldos)).toEqual(['los movimientos del mes', 'el saldo de Común']);
  expect(detalles({ ...saldos, b: saldos.a })[1]).toBe('el saldo de 2 cuentas');
  expect(faltaDelMes('2026-02', {}).map(f => f.detalle)).toEqual(['la nómina', 'los movimientos del mes']);
});

test.each([
  ['a movement of its last days', '2026-02-26', '2026-02-20', true],
  ['a statement brought once it was over', '2026-02-10', '2026-03-02', true],
  ['neither', '2026-02-25', '2026-02-27', false],
])('a month is whole with %s', (_, dia, traido, entero) => {
  const movimientos = [mv(dia, -100, 'X', { cuenta: 'a', origen: 'extracto' })];
  const documentos = [doc('extracto', { cuenta: 'a', cuando: `${traido}T09:00:00Z` })];
  const contexto = { movimientos, documentos, misCuentas: [COMUN], hoy: '2026-03-05' };
  expect(faltaDelMes('2026-02', { ...contexto, nominas: [{ mes: '2026-02' }] })).toHaveLength(entero ? 0 : 1);
  const deOtra = mv('2026-02-28', -100, 'Y', { cuenta: 'b', origen: 'extracto' });
  for (const movs of [movimientos, [...movimientos, deOtra]])
    expect(cierreDeMes('2026-02', { ...contexto, movimientos: movs }).listo).toBe(entero);
  expect(cierreDeMes('2026-02', { ...contexto, hoy: '2026-02-27' }).listo).toBe(true);
});

test('a card charge that a person marked as no expense is not to be split', () => {
  const cargo = mv('2026-02-03', -100, 'RECIBO TARJETA', { sub: 'liquidacion-tarjeta' });
  const noCuadra = (subManual: boolean) =>
    cierreDeMes('2026-02', { movimientos: [{ ...cargo, subManual }] }).noCuadra.length;
  expect([noCuadra(false), noCuadra(true)]).toEqual([1, 0]);
});

test('a capture expires after 45 days, a receipt never', () => {
  const captura = (fecha: string, mas = {}) => mv(fecha, -1, 'X', { provisional: true, ...mas });
  const movs = [
    captura('2026-01-01'),
    captura('2026-01-02'),
    captura('2025-01-01', { deTicket: true }),
    mv('2025-01-01', -1),
  ];
  const { movimientos, n } = caducar(movs, '2026-02-16');
  expect(n).toBe(1);
  expect(movimientos).toEqual([{ ...movs[0], caducada: true }, ...movs.slice(1)]);
  expect(movs[0]).not.toHaveProperty('caducada');
});
