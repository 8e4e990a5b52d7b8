import { expect, test } from 'vitest';
import { centimos } from '../../tipos/dinero';
import { previsionMes, rentaDisponible, rentaHabitual } from '../finanzas';
import { CATS, fijo, mv } from './muestras';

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
