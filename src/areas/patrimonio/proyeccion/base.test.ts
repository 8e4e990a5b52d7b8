import { beforeEach, expect, it } from 'vitest';
import datos from '../../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { mv } from '../../../nucleo/dinero/finanzas/muestras';
import { mesMenos } from '../../../nucleo/meses';
import { centimos, type Deuda } from '../../../nucleo/tipos/dinero';
import { baseDeHoy } from './base';

const HOY = '2026-12-10';
const COCHE: Deuda = { id: 'd', principalCents: centimos(1_440_000), meses: 60, pagadas: 59 };

beforeEach(() => {
  Object.assign(D, { categorias_gasto: datos });
  ponerS(S_VACIO());
});

it.each<[string, Partial<Deuda>]>([
  ['has an instalment to go', {}],
  ['was closed today', { cerrada: HOY }],
  ['has no instalment to go', { pagadas: 60 }],
])('the instalments of a loan that %s are no spending of the years to come', (_, mas) => {
  S.fin.deudas = [{ ...COCHE, ...mas }];
  S.fin.movimientos = ['08', '09', '10', '11'].flatMap(mes => [
    mv(`2026-${mes}-01`, 170_000, 'NOMINA', { sub: 'nomina' }),
    mv(`2026-${mes}-05`, -24_000, 'PRESTAMO COCHE', { sub: 'prestamos' }),
    mv(`2026-${mes}-06`, -100_000, 'ALQUILER', { sub: 'hipoteca' }),
  ]);
  expect(baseDeHoy(HOY)?.gasto).toBe(100_000);
});

it('a year of payslips with three months of the bank is projected from those three', () => {
  const meses = Array.from({ length: 10 }, (_, i) => mesMenos('2026-11', i));
  S.fin.movimientos = [
    ...meses.map(mes => mv(`${mes}-28`, 185_000, 'Nómina', { sub: 'nomina' })),
    ...meses.slice(0, 3).map(mes => mv(`${mes}-05`, -130_000)),
  ];
  expect(baseDeHoy(HOY)).toMatchObject({ ingreso: 185_000, gasto: 130_000, mesesConDatos: 3 });
});
