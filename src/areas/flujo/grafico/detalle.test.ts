import { expect, it, vi } from 'vitest';
import datos from '../../../../public/data/categorias_gasto.json';
import { D, ponerS, S, V } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import { mv } from '../../../nucleo/dinero/finanzas/muestras';
import { bloqueSuperGrafico } from './tarjeta';

it('a month that spent more than the one before is told as a worse one', () => {
  vi.useFakeTimers({ now: new Date('2026-06-20T10:00:00Z') });
  ponerS(S_VACIO());
  Object.assign(D, { categorias_gasto: datos });
  Object.assign(V, { finSuperMes: '2026-06' });
  S.fin.movimientos = [mv('2026-05-10', -10_000), mv('2026-06-10', -30_000)];
  expect(bloqueSuperGrafico().replace(/\s+/g, ' ')).toContain('Baja 200 € respecto a may.');
  vi.useRealTimers();
});
