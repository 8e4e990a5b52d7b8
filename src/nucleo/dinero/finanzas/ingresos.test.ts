import { expect, test } from 'vitest';
import { sumaMeses } from '../../meses';
import { centimos, type Nomina } from '../../tipos/dinero';
import { conLosQueSeCuenta, estadoNomina, estadosNomina, otrosCobros, tocaCobrar } from '../finanzas';
import { mv } from './muestras';

test('an extra pay that came with the last payment is not expected again', () => {
  const pagos = [110000, 110000, 110000, 220000].map((cents, i) =>
    mv(`2025-0${i + 3}-25`, cents, 'PENSION', { sub: 'nomina' }),
  );
  expect(estadoNomina(pagos, '2025-07-01')).toMatchObject({ importe: 220000, normal: 110000 });
  const subida = [160000, 160000, 160000, 190000].map((cents, i) =>
    mv(`2025-0${i + 3}-25`, cents, 'EMPRESA', { sub: 'nomina' }),
  );
  expect(estadoNomina(subida, '2025-07-01')?.normal).toBe(190000);
});

test.each([
  ['the bank has told of the days since', '2025-08-05', '2025-08-10', []],
  ['the bank has not told of them', '2025-07-20', '2025-08-10', [110000]],
  ['nobody has told of anything for months', '2025-06-25', '2025-09-25', []],
])('of a payment that has not come, the next is counted on: %s', (_, visto, hoy, cuentan) => {
  const pagos = [110000, 110000, 110000, 220000].map((cents, i) =>
    mv(`2025-0${i + 3}-25`, cents, 'PENSION', { sub: 'nomina' }),
  );
  const cobro = { ...estadoNomina(pagos, hoy)!, visto };
  expect(conLosQueSeCuenta([cobro], hoy).map(({ importe }) => importe)).toEqual(cuentan);
});

test('salary: late after 33 days, never when the days are irregular', () => {
  const pagos = (...dias: string[]) => dias.map(d => mv(d, 200000, 'EMPRESA', { sub: 'nomina' }));
  const regular = pagos('2025-01-28', '2025-02-27', '2025-03-28');
  expect(estadoNomina(regular, '2025-04-30')).toMatchObject({
    dia: 28,
    confianza: 'media',
    retrasada: false,
  });
  expect(estadoNomina(regular, '2025-05-01')!.retrasada).toBe(true);
  const conExtra = [...regular, ...pagos('2025-04-28', '2025-05-28', '2025-06-20')];
  expect(estadoNomina(conExtra, '2025-07-02')).toMatchObject({ veces: 6, confianza: 'irregular' });
  const delBanco = [...conExtra, mv('2025-07-01', -100, 'X', { origen: 'extracto' })];
  expect(estadosNomina(delBanco, '2025-07-02')).toMatchObject([
    { ultima: '2025-05-28', confianza: 'media', retrasada: true },
  ]);
  const suelta = pagos('2025-01-01', '2025-02-10', '2025-03-20');
  expect(estadoNomina(suelta, '2025-09-01')).toMatchObject({ confianza: 'irregular', retrasada: false });
  expect(estadoNomina(regular.slice(1), '2025-05-01')).toBeNull();
});

test('two salaries are two, and one is late only once the bank has told of later days', () => {
  const paga = (concepto: string, cents: number, dia: number) =>
    ['07', '08', '09'].map(mes =>
      mv(`2026-${mes}-${dia}`, cents, concepto, { sub: 'nomina', origen: 'extracto' }),
    );
  const movs = [...paga('TRANSF NOMINA ALBA', 147933, 28), ...paga('NOMINA HOSPITAL', 186020, 30)];
  const tardan = (hasta: string) =>
    estadosNomina([...movs, mv(hasta, -100, 'X', { origen: 'extracto' })], '2026-11-04').map(e => [
      e.importe,
      e.variacion,
      e.retrasada,
    ]);
  expect(tardan('2026-10-29')).toEqual([
    [147933, 0, true],
    [186020, 0, false],
  ]);
  expect(tardan('2026-09-30').some(([, , tarda]) => tarda)).toBe(false);
  const enOtra = mv('2026-10-31', -100, 'X', { origen: 'extracto', cuenta: 'visa' });
  const suyos = movs.map(m => ({ ...m, cuenta: 'comun' }));
  expect(estadosNomina([...suyos, enOtra], '2026-11-04').some(e => e.retrasada)).toBe(false);
  expect([
    tocaCobrar({ dia: 30, ultima: '2027-01-29' }),
    tocaCobrar({ dia: 1, ultima: '2026-09-30' }),
  ]).toEqual(['2027-02-28', '2026-11-01']);
});

test.each([
  ['before Christmas', 'NOMINA ALBA', 1, '2025-12-19', '2026-01-08', 30],
  ['by a new employer', 'NOMINA HOSPITAL', 1, '2025-12-10', '2026-01-08', 30],
  ['by that one for months', 'NOMINA HOSPITAL', 3, '2026-02-10', '2026-03-09', 10],
])('the salary is not late for whoever is paid %s', (_, quien, veces, ultimo, hoy, dia) => {
  const cobra = (concepto: string, hasta: string, veces: number) =>
    Array.from({ length: veces }, (_, i) =>
      mv(sumaMeses(hasta, -i), 150000, concepto, { sub: 'nomina', origen: 'extracto' }),
    );
  const movs = [...cobra('NOMINA ALBA', '2025-11-30', 14), ...cobra(quien, ultimo, veces)];
  const estados = estadosNomina([...movs, mv(hoy, -100, 'X', { origen: 'extracto' })], hoy);
  expect(estados).toMatchObject([{ ultima: ultimo, dia, retrasada: false }]);
});

test('two pensions are expected, each on its day; no extra pay, none that has ended, nor what friends give back', () => {
  const cobra = (concepto: string, cents: number, ...dias: string[]) =>
    dias.map(dia => mv(dia, cents, concepto, { sub: 'otros-ing' }));
  const movs = [
    ...cobra('ABONO PENSION INSS', 118460, '2025-07-25', '2025-08-25', '2025-09-25'),
    ...cobra('PENSION MUTUALIDAD', 30000, '2025-08-01', '2025-09-01', '2025-10-01'),
    ...cobra('PENSION ALIMENTOS', 20000, '2025-01-10', '2025-02-10', '2025-03-10'),
    ...cobra('BIZUM DE LUCIA', 1500, '2025-07-03', '2025-08-03', '2025-09-03'),
    ...cobra('EXTRAORDINARIA CLASES PASIVAS', 90000, '2024-09-20', '2025-03-20', '2025-09-20'),
  ];
  expect(otrosCobros(movs, '2025-10-20').map(({ dia, importe }) => [dia, importe])).toEqual([
    [25, 118460],
    [1, 30000],
  ]);
});

test.each([
  ['in one account', 'a', [200000]],
  ['in an account each', 'b', [120000, 80000]],
])('two pensions of one payer on one day are both expected, %s, without their extra pays', (_, otra, son) => {
  const dias = ['2025-04-25', '2025-05-25', '2025-06-25', '2025-06-25'];
  const movs = dias.flatMap(dia => [
    mv(dia, 120000, 'PENSION INSS', { sub: 'otros-ing', cuenta: 'a' }),
    mv(dia, 80000, 'PENSION INSS', { sub: 'otros-ing', cuenta: otra }),
  ]);
  expect(otrosCobros(movs, '2025-07-01').map(({ importe }) => importe)).toEqual(son);
});

test('payslips join the salary without counting it twice', () => {
  const banco = mv('2025-03-28', 200000, 'EMPRESA', { sub: 'nomina' });
  const nomina = (pago: string, mas: Nomina = {}): Nomina => ({ pago, netoCents: centimos(200000), ...mas });
  const nominas = [
    nomina('2025-03-27', { movId: banco.id }),
    nomina('2025-03-28'),
    nomina('2025-01-28'),
    nomina('2025-02-28'),
    nomina('2025-04-28', { netoCents: centimos(210000) }),
    { netoCents: centimos(5) },
  ];
  expect(estadoNomina([banco], '2025-04-30', { nominas })).toMatchObject({
    veces: 4,
    importe: 210000,
    concepto: 'Nómina',
    variacion: 5,
  });
});
