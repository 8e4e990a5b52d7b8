import { expect, it, vi } from 'vitest';
import datos from '../../../public/data/categorias_gasto.json';
import { D, ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { centimos } from '../../nucleo/tipos/dinero';
import { cierreDe } from './cierre';

it('a balance noted on the 1st, after the rent, is held against the month once the bank has told of the rent', () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T10:00:00Z') });
  Object.assign(D, { categorias_gasto: datos });
  ponerS(S_VACIO());
  const delBanco = (fecha: string, cents: number) =>
    mv(fecha, cents, 'X', { cuenta: 'a', origen: 'extracto' });
  S.fin.cuentas = [{ id: 'a' }];
  S.fin.saldos = {
    a: [
      { iso: '2026-01-31', cents: centimos(100_000) },
      { iso: '2026-03-01', cents: centimos(20_000) },
    ],
  };
  const noCuadra = () => cierreDe('2026-02').noCuadra.filter(({ tipo }) => tipo === 'saldo').length;
  // The bank tells nothing of it.
  expect(noCuadra()).toBe(0);
  S.fin.movimientos = [delBanco('2026-02-20', -10_000)];
  expect(noCuadra()).toBe(0);
  S.fin.movimientos.push(delBanco('2026-03-01', -70_000));
  expect(noCuadra()).toBe(0);
  S.fin.movimientos.pop();
  S.fin.movimientos.push(delBanco('2026-03-01', -50_000));
  expect(noCuadra()).toBe(1);
  // What an older statement called by its digits is the same account.
  S.fin.cuentas = [{ id: 'a', iban: '1234' }];
  S.fin.movimientos.push({ ...delBanco('2026-01-10', -100), cuenta: '···1234' });
  expect(noCuadra()).toBe(1);
  vi.useRealTimers();
});
