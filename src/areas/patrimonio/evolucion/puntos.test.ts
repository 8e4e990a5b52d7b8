import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import datos from '../../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { centimos, type Movimiento, type Posicion } from '../../../nucleo/tipos/dinero';
import { losPuntos } from './puntos';

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-20T10:00:00Z') });
  ponerS(S_VACIO());
  Object.assign(D, { categorias_gasto: datos });
});
afterEach(() => {
  vi.useRealTimers();
});

const mv = (fecha: string, euros: number, sub: string): Movimiento => ({
  id: fecha + sub,
  fecha,
  sub,
  cents: centimos(euros * 100),
  concepto: sub,
});
const dinero = (id: string, euros: number): Posicion => ({
  id,
  nombre: id,
  clase: 'efectivo',
  cents: centimos(euros * 100),
});

test.each([
  ['is still there where that account is noted', [dinero('corriente', 4000), dinero('ahorro', 6000)], 9000],
  ['has left where only the other one is', [dinero('corriente', 10_000)], 9300],
])('before the first snapshot, what went to the savings %s', (_, posiciones, euros) => {
  S.fin.posiciones = posiciones;
  S.fin.movimientos = ['2026-02', '2026-03'].flatMap(mes => [
    mv(`${mes}-01`, 1000, 'nomina'),
    mv(`${mes}-05`, -300, 'ahorro-cta'),
  ]);
  expect(losPuntos().map(({ total }) => total)).toEqual([euros * 100, 1_000_000]);
});

test.each([
  ['a fund bought that month', ['2026-02-10', '2026-03-10'], { rv: 100_000, pensiones: 500_000 }],
  ['the plan, where the fund was bought long ago', ['2020-02-10'], { rv: 200_000, pensiones: 400_000 }],
])('what was set aside to invest went to %s', (_, compras, clases) => {
  const lotes = compras.map(iso => ({ iso, unidades: 10, precioCents: 10_000 }));
  S.fin.posiciones = [
    dinero('corriente', 4000),
    { ...dinero('fondo', 2000), clase: 'rv', lotes },
    { ...dinero('plan', 5000), clase: 'pensiones' },
  ];
  S.fin.movimientos = ['2026-02', '2026-03'].flatMap(mes => [
    mv(`${mes}-01`, 1500, 'nomina'),
    mv(`${mes}-10`, -1000, 'aportacion'),
  ]);
  expect(losPuntos()[0]?.clases).toEqual({ efectivo: 350_000, ...clases });
});
