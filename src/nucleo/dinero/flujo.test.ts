import { describe, expect, it, test } from 'vitest';
import { centimos, type Nomina } from '../tipos/dinero';
import { CATS, mv } from './finanzas/muestras';
import {
  agregados,
  cruceSueldo,
  type EstadoFlujo,
  mesesHasta,
  migasDe,
  normalizaEstado,
  operacionesDe,
  panelMes,
  pesoDe,
  serieFlujo,
  serieGastos,
  serieIngresos,
  superSerie,
} from './flujo';

const en = (fecha: string, euros: number, sub: string, mas = {}) =>
  mv(fecha, euros * 100, sub, { sub, ...mas });
const valores = (puntos: readonly (readonly [string, number | null])[] | undefined) =>
  puntos?.map(([, v]) => v && v / 100);
const nomina = (mes: string, euros: number, movId?: string): Nomina => ({
  mes,
  netoCents: centimos(euros * 100),
  movId,
});
const estado = (mas: Partial<EstadoFlujo> = {}) => normalizaEstado(mas, { cats: CATS });

describe('all of it', () => {
  const movs = [
    en('2026-01-28', 2000, 'nomina'),
    en('2026-01-10', -1000, 'super'),
    en('2026-03-28', 2000, 'nomina'),
    en('2026-03-10', -1900, 'super'),
    en('2026-03-11', -300, 'aportacion'),
    en('2026-04-01', -50, 'super'),
  ];
  const vista = serieFlujo(movs, '2026-04', 4, CATS);

  it('draws a month without data as a gap, and money set aside to invest as saved', () => {
    expect(valores(vista.linea?.puntos)).toEqual([1000, null, 100, -50]);
    expect(panelMes(vista, '2026-02')).toMatchObject({ total: null, dif: null, antes: { mes: '2026-01' } });
  });

  it('compares a month with the nearest one before it that has data', () =>
    expect(panelMes(vista, '2026-03')).toMatchObject({
      dif: 90000,
      antes: { mes: '2026-01' },
      tasa: 5,
      invertido: 30000,
    }));

  it('has no rate without an income', () => expect(panelMes(vista, '2026-04')?.tasa).toBeNull());
});

it('a rolling year stands only where its twelve months do; means come from the single months', () => {
  const movs = mesesHasta('2026-06', 14).map(mes => en(`${mes}-28`, 2000, 'nomina'));
  const ctx = { movimientos: movs, nominas: [], cats: CATS, hasta: '2026-06-28', meses: 12 };
  const { linea, porMeses } = superSerie(ctx, estado({ vista: 'ingresos', modo: 'suma12' }));
  expect(valores(linea?.puntos)).toEqual([...Array(9).fill(null), 24000, 24000, 24000]);
  expect(agregados(porMeses.linea!.puntos)).toMatchObject({ media: 200000, suma: 2400000, n: 12 });
});

describe('what goes out', () => {
  const gastos = ['super', 'luz', 'publico', 'ropa', 'farmacia', 'cultura', 'comisiones', 'otros'];
  const movs = [
    ...gastos.map((sub, i) => en('2026-05-03', -100 * (10 - i), sub)),
    en('2026-05-20', 20, 'super'),
    en('2026-05-21', -60, 'restaurante'),
  ];
  const raiz = serieGastos(movs, '2026-05', 2, CATS);

  it('folds the smallest categories into one band, and its line runs below zero', () => {
    const grandes = raiz.series.map(s => s.clave);
    expect(raiz.series).toHaveLength(7);
    expect(grandes.at(-1)).toBe('__resto');
    expect(raiz.extras.dejadas).toBeGreaterThan(0);
    expect(valores(raiz.linea?.puntos)).toEqual([null, -(100 * (10 + 9 + 8 + 7 + 6 + 5 + 4 + 3) - 20 + 60)]);
  });

  it('a parent opened adds up to its band, and so do the movements behind every band', () => {
    const { padre } = { padre: raiz.series[0]!.clave };
    const dentro = serieGastos(movs, '2026-05', 2, CATS, { padre });
    expect(dentro.linea!.puntos[1]![1]).toBe(-raiz.series[0]!.puntos[1]![1]!);
    for (const vista of [raiz, dentro]) {
      const dibujadas = vista.series.map(s => s.clave);
      for (const { clave, puntos } of vista.series) {
        const { suma } = operacionesDe(movs, CATS, {
          vista: 'gastos',
          claves: [clave],
          mes: '2026-05',
          padre: vista.nivel,
          dibujadas,
        });
        expect([clave, suma]).toEqual([clave, puntos[1]![1]]);
      }
    }
  });
});

it('salary is what a payslip is linked to, in bands, cross and movements alike', () => {
  const aMano = en('2026-05-28', 1500, 'otros-ing');
  const movs = [aMano, en('2026-05-02', 300, 'otros-ing'), en('2026-06-28', 1500, 'nomina')];
  const nominas = [nomina('2026-05', 1500, aMano.id)];
  const raiz = serieIngresos(movs, nominas, '2026-06', 2, CATS);
  expect(raiz.series.map(s => valores(s.puntos))).toEqual([
    [1500, 1500],
    [300, 0],
  ]);
  const { movs: suyos } = operacionesDe(movs, CATS, {
    vista: 'ingresos',
    clave: 'sueldo',
    mes: '2026-05',
    nominas,
  });
  expect(suyos).toEqual([aMano]);
  expect(cruceSueldo(movs, nominas, '2026-06', 2, CATS)).toMatchObject({
    sinRecibo: ['2026-06'],
    distintos: [],
  });
});

it.each([
  ['a missing payslip', [1500, 1500], [1500], 'recibo', 1],
  ['a payslip without income', [1500], [1500, 900], 'ingreso', 1],
  ['a euro of rounding', [1501], [1500], 'importe', 0],
  ['more than that', [1501.01], [1500], 'importe', 1],
])('the bank against the payslips: %s', (_, banco, recibos, falta, distintos) => {
  const cruce = cruceSueldo(
    banco.map(euros => en('2026-05-28', euros, 'nomina')),
    recibos.map(euros => nomina('2026-05', euros)),
    '2026-06',
    3,
    CATS,
  );
  expect(cruce.filas).toMatchObject([{ mes: '2026-05', falta }]);
  expect(cruce.distintos).toHaveLength(distintos);
});

test.each([
  [{ vista: 'gastos', nivel: 'sueldo' }, { nivel: null }],
  [{ vista: 'gastos', nivel: 'otros' }, { nivel: 'otros' }],
  [
    { ventana: 18, modo: 'x' },
    { ventana: 24, modo: 'mes' },
  ],
  [{ tramo: [3, 2] }, { tramo: null }],
  [{ tramo: [0, 5] }, { tramo: null }],
  [
    { tramo: [1, 4], ventana: 0 },
    { tramo: [1, 4], ventana: 0 },
  ],
  [
    { mes: '2025-7', apagadas: ['a', 3, 'a'] },
    { mes: '', apagadas: ['a'] },
  ],
])('%j becomes %j', (antes, despues) =>
  expect(normalizaEstado(antes, { cats: CATS, nEtiquetas: 5 })).toMatchObject(despues),
);

test('the crumb of a spending category is not that of an income', () => {
  const ultima = (vista: 'gastos' | 'ingresos') => migasDe({ vista, nivel: 'otros' }, CATS).at(-1)?.nombre;
  expect([ultima('gastos'), ultima('ingresos')]).toEqual(['Sin clasificar', 'Otros ingresos']);
});

test('a share of nothing is none', () =>
  expect([pesoDe(-2000, 8000), pesoDe(5, 0), pesoDe(null, 5)]).toEqual([25, null, null]));
