import { expect, test } from 'vitest';
import { centimos } from '../tipos/dinero';
import type { ApunteBote } from '../tipos/hogar';
import * as B from './bote';

const HOY = '2026-03-02';
const CASA = ['C', 'A', 'B'];
const gasto = (quien: string, cents: number, entre: string[] = [], iso = HOY): ApunteBote =>
  B.apunteNuevo({ id: `${quien}${cents}`, iso, cents: centimos(cents), quien, entre })!;

test.each([
  [1000, 3, [334, 333, 333]],
  [-1000, 3, [-334, -333, -333]],
  [2, 3, [1, 1, 0]],
  [500, 0, [500]],
])('%i cents among %i', (cents, n, partes) => expect(B.repartirCents(cents, n)).toEqual(partes));

test.each<[string, ApunteBote[], string[], Record<string, number> | null, string[]]>([
  [
    'the cents left over fall on the first',
    [gasto('A', 1000)],
    CASA,
    { A: 666, B: -333, C: -333 },
    ['B→A 333', 'C→A 333'],
  ],
  [
    'whoever owes most pays whoever is owed most',
    [gasto('A', 90), gasto('B', 60)],
    CASA,
    { A: 40, B: 10, C: -50 },
    ['C→A 40', 'C→B 10'],
  ],
  [
    'a newcomer shares what was for the whole home, and nothing else',
    [gasto('A', 1000), gasto('B', 600, ['A', 'B'])],
    [...CASA, 'D'],
    { A: 450, B: 50, C: -250, D: -250 },
    ['C→A 250', 'D→A 200', 'D→B 50'],
  ],
  [
    'what those who left paid, or shared alone, is left out',
    [gasto('A', 300), gasto('Z', 900), gasto('A', 500, ['Z'])],
    CASA,
    { A: 200, B: -100, C: -100 },
    ['B→A 100', 'C→A 100'],
  ],
  ['one alone has no kitty', [gasto('A', 1000)], ['A', 'A', ''], null, []],
  ['without entries nobody is even', [{ ...gasto('A', 5), cents: centimos(0.4) }], CASA, null, []],
])('%s', (_, apuntes, uids, saldo, pagos) => {
  expect(B.saldos(apuntes, uids)).toEqual(saldo);
  expect((B.deudas(B.saldos(apuntes, uids)) ?? []).map(({ de, a, cents }) => `${de}→${a} ${cents}`)).toEqual(
    pagos,
  );
});

const enCasa = (casa: string[], ...apuntes: ApunteBote[]) => apuntes.map(apunte => ({ ...apunte, casa }));
const paga = (de: string, a: string, cents: number) => B.apunteLiquidacion(de, a, cents, HOY)!;
const DE_TRES = enCasa(['A', 'B', 'C'], gasto('A', 300));
const SALDADO = enCasa(['A', 'B', 'C'], gasto('A', 300), paga('B', 'A', 100), paga('C', 'A', 100));
test.each<[string, ApunteBote[], string[], Record<string, number> | null]>([
  ['who leaves takes no paid debt along', SALDADO, ['A', 'B'], { A: 0, B: 0 }],
  ['nor does who had paid', SALDADO, ['B', 'C'], { B: 0, C: 0 }],
  ['who comes owes nothing of what was settled', SALDADO, ['A', 'B', 'D'], { A: 0, B: 0, D: 0 }],
  ['who comes shares what was not', DE_TRES, ['A', 'B', 'C', 'D'], { A: 225, B: -75, C: -75, D: -75 }],
  ['who leaves still owes', DE_TRES, ['A', 'B'], { A: 200, B: -100, C: -100 }],
  ['and is owed', DE_TRES, ['B', 'C'], { A: 200, B: -100, C: -100 }],
  ['also by who is left alone', SALDADO.slice(0, 2), ['A'], { A: 100, C: -100 }],
  ['until they are even', SALDADO, ['A'], null],
  [
    'who moved in before a payment has shared what it settled',
    [...DE_TRES, ...enCasa(['A', 'B', 'C', 'D'], ...['B', 'C', 'D'].map(de => paga(de, 'A', 75)))],
    ['A', 'B', 'C'],
    { A: 0, B: 0, C: 0 },
  ],
])('%s', (_, apuntes, uids, saldo) => {
  expect(B.saldos(apuntes, uids)).toEqual(saldo);
  expect(Object.keys(B.resumen(apuntes, uids)?.puesto ?? {})).toEqual(Object.keys(saldo ?? {}));
});

test('the summary counts what there is, within its days', () => {
  const apuntes = [gasto('A', 1000), gasto('B', 200, ['C'], '2026-02-10'), gasto('Z', 40, [], '2026-01-01')];
  expect(B.resumen(apuntes, CASA, { desde: '2026-02-01', hasta: HOY })).toMatchObject({
    n: 2,
    total: 1200,
    desde: '2026-02-10',
    puesto: { A: 1000, B: 200, C: 0 },
    saldos: { A: 666, B: -133, C: -533 },
  });
});

test.each([{ cents: 0 }, { cents: -5 }, { cents: Number.NaN }, { quien: '' }, { iso: '' }])(
  'no entry comes of %o',
  campos => {
    const datos = { iso: HOY, cents: 100, quien: 'A', ...campos };
    expect(B.apunteNuevo({ ...datos, cents: centimos(datos.cents) })).toBeNull();
  },
);

test('a debt settled on two phones is settled once, and the next one again', () => {
  const apuntes = [gasto('A', 4000)];
  const salda = (hay: ApunteBote[], iso: string) => B.apunteLiquidacion('B', 'A', 2000, iso, hay)!;
  // One phone knows of something that has nothing to do with whoever pays.
  const enB = salda([...apuntes, gasto('A', 700, ['A', 'C'])], HOY);
  expect(enB.id).toBe(salda(apuntes, '2026-03-03').id);
  expect(B.saldos([...apuntes, enB], ['A', 'B'])).toEqual({ A: 0, B: 0 });
  // An older expense turns up: the same two owe the same again.
  expect(salda([...apuntes, enB, gasto('A', 4001, [], '2026-01-01')], HOY).id).not.toBe(enB.id);
});
