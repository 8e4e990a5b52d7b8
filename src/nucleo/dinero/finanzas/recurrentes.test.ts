import { expect, test } from 'vitest';
import { sumaDias } from '../../fechas';
import { sumaMeses } from '../../meses';
import { centimos, type Nomina } from '../../tipos/dinero';
import {
  caeEnMes,
  conLosQueSeCuenta,
  costeFijoMensual,
  estadoNomina,
  estadosNomina,
  otrosCobros,
  periodoDe,
  previsionMes,
  type Recurrente,
  type Ritmo,
  recurrentes,
  rentaDisponible,
  rentaHabitual,
  subidasDe,
  tocaCobrar,
} from '../finanzas';
import { CATS, mv } from './muestras';

/** One charge each `cada` days. */
const cargos = (concepto: string, importes: number[], cada = 30, desde = '2025-01-05') =>
  importes.map((cents, i) => mv(sumaDias(desde, i * cada), -cents, concepto));

test('a charge whose price moved stays, with its new price, and shows as a rise', () => {
  const movs = cargos('NETFLIX', [1299, 1299, 1299, 1599, 1599, 1599]);
  const lista = recurrentes(movs, '2025-06-10');
  expect(lista).toMatchObject([{ huella: 'netflix', cents: 1599, veces: 6, periodo: 'mes', vigente: true }]);
  expect(subidasDe(lista, movs)).toMatchObject([
    { antes: 1299, ahora: 1599, dif: 300, parte: 23, alAnio: 3600 },
  ]);
  const delSuper = lista.map(r => ({ ...r, sub: 'super' }));
  expect(subidasDe(delSuper, movs)).toEqual([]);
});

test('the fees of two flats rise together, and the dearer one is no rise of the other', () => {
  const cuotas = (...porMes: number[]) => [
    ...cargos('COMUNIDAD DE VECINOS', porMes),
    ...cargos(
      'COMUNIDAD DE VECINOS',
      porMes.map(c => c + 600),
    ),
  ];
  const subidas = (movs: ReturnType<typeof cargos>) => subidasDe(recurrentes(movs, '2025-06-10'), movs);
  expect(subidas(cuotas(5500, 5500, 5500, 5500, 5500, 5500))).toEqual([]);
  expect(subidas(cuotas(5500, 5500, 5500, 6500, 6500, 6500))).toMatchObject([{ antes: 11600, ahora: 13600 }]);
});

test.each([
  ['a yearly pair', cargos('SEGURO COCHE', [40000, 42000], 365), 42000],
  ['two months only', cargos('NETFLIX', [1299, 1299]), undefined],
  ['groceries of any amount', cargos('LIDL', [800, 9000, 2100, 6000, 900, 4000]), undefined],
  ['cash taken out', cargos('REINTEGRO CAJERO 4512', Array(12).fill(12000), 7), undefined],
  ['no fingerprint', cargos('99', [1000, 1000, 1000]), undefined],
  [
    'groceries whose last amounts agree',
    cargos('LIDL', [800, 9000, 2100, 6000, 5000, 5000, 5000], 17),
    undefined,
  ],
  ['a weekly class', cargos('PISCINA', Array(12).fill(1200), 7), 1200],
  ['the fees of two flats', [5500, 6000].flatMap(c => cargos('COMUNIDAD DE VECINOS', [c, c, c])), 11500],
  [
    'one that was charged twice once',
    [...cargos('GIMNASIO', [3000, 3000, 3000]), ...cargos('GIMNASIO', [3000])],
    3000,
  ],
  [
    'one beside which something else was bought there now and then',
    [...cargos('PRIME VIDEO', Array(7).fill(499)), ...cargos('PRIME VIDEO', [2000, 2000, 2000], 60)],
    499,
  ],
  [
    'two lines of one company, each on its own day',
    [
      ...cargos('DIGI MOBIL', Array(5).fill(1000)),
      ...cargos('DIGI MOBIL', Array(5).fill(1500), 30, '2025-01-20'),
    ],
    2500,
  ],
  ['a shop of every other week', cargos('PISCINA', Array(12).fill(1200), 14), undefined],
  [
    'a rent of the last working day',
    ['2025-01-31', '2025-02-28', '2025-04-01', '2025-04-30', '2025-05-30'].map(dia =>
      mv(dia, -80000, 'ALQUILER'),
    ),
    80000,
  ],
])('recurring or not: %s', (_, movs, cents) => {
  expect(recurrentes(movs, '2026-01-10')[0]?.cents).toBe(cents);
});

test.each([
  [30, 45],
  [61, 75],
  [91, 110],
  [365, 400],
])('charged every %d days, alive for %d', (cada, vivo) => {
  const movs = cargos('IBERDROLA', [5000, 5000, 5000], cada);
  const ultimo = movs.at(-1)!.fecha;
  const vigente = (dias: number) => recurrentes(movs, sumaDias(ultimo, dias))[0]!.vigente;
  expect([vigente(vivo), vigente(vivo + 1)]).toEqual([true, false]);
});

test('periods are read from the gap between distinct days', () => {
  expect(periodoDe(['2025-01-01', '2025-02-01', '2025-02-01'])).toBe('mes');
  expect(periodoDe(['2025-01-01', '2025-02-06'])).toBeNull();
  expect(periodoDe(['2025-01-01'])).toBeNull();
});

test.each([
  [7, 52],
  [30, 12],
  [91, 4],
])('the rise of a charge every %d days is paid %d times a year', (cada, veces) => {
  const movs = cargos('IBERDROLA', [1000, 1000, 1000, 1100, 1100, 1100], cada);
  const lista = recurrentes(movs, movs.at(-1)!.fecha, { minMeses: 2 });
  expect(subidasDe(lista, movs)).toMatchObject([{ dif: 100, parte: 10, alAnio: 100 * veces }]);
  expect(subidasDe(lista, movs.slice(1))).toEqual([]);
});

const fijo = (cents: number, periodo: Ritmo | null, mas: Partial<Recurrente> = {}): Recurrente => ({
  huella: 'alquiler',
  cents: centimos(cents),
  veces: 5,
  meses: 5,
  ultimo: '2025-01-05',
  signo: '-',
  periodo,
  vigente: true,
  ...mas,
});

test('a quarterly charge falls due every third month after the last', () => {
  const meses = ['2024-10', '2025-01', '2025-02', '2025-04', '2026-01'];
  expect(meses.map(m => caeEnMes(fijo(1, 'trimestre'), m))).toEqual([false, false, false, true, true]);
  expect(meses.map(m => caeEnMes(fijo(1, 'bimestre'), m))).toEqual([false, false, false, false, true]);
});

test('a mortgage and another loan of one bank are both expected, each with its instalment', () => {
  const cuotas = [62000, 15000]
    .flatMap(cents => cargos('CUOTA PRESTAMO', [cents, cents, cents]))
    .map(m => ({ ...m, sub: 'prestamos' }));
  expect(recurrentes(cuotas, '2025-03-20').map(r => r.cents)).toEqual([62000, 15000]);
});

test('an insurance paid twice a year is expected after six months, and costs a sixth of it each month', () => {
  const seguro = recurrentes(cargos('SEGURO COCHE', [30000, 30000, 30000], 182), '2026-02-03');
  expect(['2026-02', '2026-07'].map(mes => caeEnMes(seguro[0]!, mes))).toEqual([false, true]);
  expect(costeFijoMensual(seguro)).toBe(5000);
});

test('fixed costs by month count only what is alive', () => {
  expect(costeFijoMensual([fijo(999, 'semana')])).toBe(4329);
  expect(costeFijoMensual([fijo(60000, 'anio'), fijo(5, null), fijo(99, 'mes', { vigente: false })])).toBe(
    5005,
  );
});

const sueldos = ['2024-10', '2024-11', '2024-12'].map(m =>
  mv(`${m}-28`, 200000, 'EMPRESA', { sub: 'nomina' }),
);

test('before the salary arrives, the month counts on the usual income', () => {
  const gasto = mv('2025-01-02', -5000, 'LIDL', { sub: 'super' });
  const prevision = (movs: typeof sueldos, hoy = '2025-01-03') =>
    previsionMes([...sueldos, gasto, ...movs], [fijo(80000, 'mes')], '2025-01', hoy, CATS);
  expect(prevision([])).toMatchObject({
    quedan: 28,
    porVenir: 80000,
    proyectado: 85000,
    ingresos: 200000,
    ingresoEstimado: true,
    disponible: 115000,
    alDia: 4107,
  });
  expect(prevision([mv('2025-01-02', 119999, 'X')])!.ingresoEstimado).toBe(true);
  expect(prevision([mv('2025-01-02', 120000, 'X')])).toMatchObject({
    ingresos: 120000,
    ingresoEstimado: false,
  });
  // Extra pays that come first make nobody poorer.
  const conExtra = [...sueldos, gasto, mv('2025-01-02', 180000, 'PAGA EXTRA')];
  const porCobrar = centimos(200000);
  expect(previsionMes(conExtra, [], '2025-01', '2025-01-03', CATS, { porCobrar })).toMatchObject({
    cobrado: 180000,
    ingresos: 380000,
    ingresoEstimado: false,
  });
  expect(prevision([mv('2025-01-02', -80000, 'ALQUILER')])!.pendientes).toEqual([]);
  expect(prevision([], '2025-02-03')).toMatchObject({ dia: 31, quedan: 0, disponible: null, alDia: null });
  expect(previsionMes(sueldos, [], '2025-01', '2025-01-03', CATS)).toBeNull();
  // By itself it knows of nothing but the mean, and of spending.
  const movs = [mv('2024-09-28', 600000, 'X'), mv('2025-01-02', -10000, 'FONDO', { sub: 'aportacion' })];
  expect(prevision(movs)).toMatchObject({ ingresos: 300000, disponible: 215000 });
});

test.each<[string, number[], string, number | null]>([
  ['what most months bring, not a mean that a sale has raised', [1500, 1500, 1500, 10500], '05-02', 150000],
  [
    'what it does by now, when it was more',
    [1700, 1700, 1700, 1700, 1700, 1100, 1100, 1100],
    '09-02',
    110000,
  ],
  ['no more than last month, where it hardly changed before', [2800, 2800, 2800, 2000], '05-02', 200000],
  ['nothing, once a whole month brought none', [1500, 1500, 1500, 0], '05-02', null],
  ['as ever, while the bank may still tell of that month', [1500, 1500, 1500, 0], '04-20', 150000],
  ['as ever, where only the spending is known since', [1500, 1500, 1500, 0, 0], '03-20', 150000],
])('a month is counted on to bring %s', (_, ingresos, visto, cents) => {
  const movs = ingresos.map((euros, i) => mv(`2025-0${i + 1}-10`, euros * 100 || -5000, 'X'));
  const ultimo = mv(`2025-${visto}`, -1000, 'LIDL', { origen: 'extracto' });
  const hoy = `2025-0${ingresos.length + 1}-03`;
  expect(rentaHabitual([...movs, ultimo], hoy, CATS)).toBe(cents);
});

test('the income level leaves this month out and needs three', () => {
  const movs = [1000, 2000, 3000].map((e, i) => mv(`2025-0${i + 1}-28`, e * 100, 'X'));
  const hoy = mv('2025-04-02', 30000, 'X');
  expect(rentaDisponible([...movs, hoy], '2025-04-03', CATS)).toEqual({
    mediaMes: 200000,
    mediana: 200000,
    mesesConDatos: 3,
    estable: false,
    minimo: 100000,
    maximo: 300000,
  });
  expect(rentaDisponible([...movs.slice(1), hoy], '2025-04-03', CATS)).toBeNull();
});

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
  expect(estadoNomina(conExtra, '2025-06-25')).toMatchObject({ ultima: '2025-05-28', confianza: 'media' });
  expect(estadoNomina(conExtra, '2025-07-02')!.retrasada).toBe(true);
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
