import { expect, test } from 'vitest';
import type { ApunteRamita } from '../tipos/hogar';
import * as R from './ramitas';

const HOY = '2026-03-10';
const AYER = '2026-03-09';
const tareas = [
  { id: 'mucho', minutos: 50 },
  { id: 'poco', minutos: 10 },
];
const canje = { id: 'peli', coste: 5 };

test.each([
  [{ mucho: 'A', poco: 'A' }, ['A', 'B'], { A: 3, B: 0 }],
  [{ mucho: 'A' }, ['A', 'B'], { A: 3, B: 0 }],
  [{ mucho: 'A', poco: 'B' }, ['A', 'B', 'C'], { A: 3, B: 0, C: 0 }],
  [{ mucho: 'se fue' }, ['A', 'B'], null],
  [{ mucho: 'A' }, ['A'], null],
])('done by %o in a home of %o', (quien, uids, ramitas) => {
  const hechasPor = Object.fromEntries(Object.entries(quien).map(([id, uid]) => [id, { [AYER]: uid }]));
  expect(R.ganadasDelDia(tareas, hechasPor, AYER, uids)).toEqual(ramitas);
});

const siete = Array.from({ length: 7 }, (_, i) => `t${i}`);
const liquida = (apuntes: readonly ApunteRamita[], mas: Partial<R.Liquidacion> = {}) =>
  R.liquidar(apuntes, {
    tareas: [{ id: 'maraton', minutos: 300 }],
    hechasPor: { maraton: { [AYER]: 'A', [HOY]: 'A' } },
    // Overdue since the 1st, as every day since would have told.
    estadosDe: () => siete.map(id => ({ id, estado: 'urgente', vence: '2026-03-01', hecha: id === 't0' })),
    asignaciones: Object.fromEntries(siete.map(id => [id, 'A'])),
    uids: ['A', 'B'],
    uid: 'A',
    hoy: HOY,
    dias: 1,
    ...mas,
  });
const total = (apuntes: readonly ApunteRamita[]) => R.saldos(apuntes, ['A', 'B']);

test('a day is settled once it is over, five up and five down at most, and each thing once', () => {
  const primera = liquida([]);
  expect(primera).toHaveLength(6);
  expect(total(primera)).toEqual({ A: 0, B: 0 });
  // The sixth task dropped follows; after that there is nothing new.
  const segunda = liquida(primera);
  expect(total(segunda)).toEqual({ A: -1, B: 0 });
  expect(liquida(segunda, { dias: 7 })).toBe(segunda);
});

test('nobody spends what they do not have', () => {
  const gana = (n: number): ApunteRamita[] => [{ id: 'x', iso: AYER, uid: 'A', n, por: 'exceso' }];
  const azar = () => 0.5;
  expect(R.canjear(gana(4), 'A', canje, HOY, azar)).toBeNull();
  expect(R.canjear(gana(9), 'B', canje, HOY, azar)).toBeNull();
  const suyo = R.canjear(gana(5), 'A', canje, HOY, azar)!;
  expect(suyo).toMatchObject({ n: -5, por: 'canje', que: 'peli' });
  expect(R.resumen([...gana(5), suyo], { n: 1 })).toEqual([suyo]);
});
