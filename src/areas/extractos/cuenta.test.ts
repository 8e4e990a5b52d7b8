import { expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { NADA } from '../../nucleo/html';
import { centimos } from '../../nucleo/tipos/dinero';
import { registrarCuenta } from '../finanzas/servicios';
import { deSaldo, elegirCuentaDelSaldo, traerSaldo } from './cuenta';

it('a balance goes to the account that has taken over its digits since it was read', () => {
  ponerS(S_VACIO());
  S.fin.cuentas = [{ id: 'c', nombre: 'Corriente' }];
  S.fin.movimientos = [mv('2026-06-03', -5000, 'LIDL', { cuenta: '···1234' })];
  const leido = deSaldo({ tipo: 'saldo', iban: '1234', fecha: '2026-06-30', cents: centimos(90_000) }, null);
  registrarCuenta('c', { iban: '1234' });
  expect(traerSaldo(leido).id).toBe('c');
  expect(S.fin.posiciones).toMatchObject([{ cuenta: 'c', cents: 90_000 }]);
});

it('a balance under digits that nobody has noted may be that of an account without any', () => {
  ponerS(S_VACIO());
  S.fin.cuentas = [
    { id: 'a', nombre: 'Ahorro', iban: '1234' },
    { id: 'c', nombre: 'Corriente' },
  ];
  const pregunta = (iban: string) =>
    elegirCuentaDelSaldo(
      NADA,
      deSaldo({ tipo: 'saldo', iban, fecha: '2026-06-30', cents: centimos(1) }, null),
    );
  expect(pregunta('1234')).toBe(false);
  expect(pregunta('5678')).toContain('Corriente');
  expect(pregunta('5678')).not.toContain('Ahorro');
});
