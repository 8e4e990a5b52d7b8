import { expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { centimos } from '../../nucleo/tipos/dinero';
import { registrarCuenta } from '../finanzas/servicios';
import { deSaldo, traerSaldo } from './cuenta';

it('a balance goes to the account that has taken over its digits since it was read', () => {
  ponerS(S_VACIO());
  S.fin.cuentas = [{ id: 'c', nombre: 'Corriente' }];
  S.fin.movimientos = [mv('2026-06-03', -5000, 'LIDL', { cuenta: '···1234' })];
  const leido = deSaldo({ tipo: 'saldo', iban: '1234', fecha: '2026-06-30', cents: centimos(90_000) }, null);
  registrarCuenta('c', { iban: '1234' });
  expect(traerSaldo(leido).id).toBe('c');
  expect(S.fin.posiciones).toMatchObject([{ cuenta: 'c', cents: 90_000 }]);
});
