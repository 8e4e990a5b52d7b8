import { expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import { mv } from '../../nucleo/dinero/finanzas/muestras';
import { leer } from '../../nucleo/documentos/extracto';
import { extractoRevolut, FILAS_REVOLUT } from '../../nucleo/documentos/extracto/muestras';
import { leerRevolut } from '../../nucleo/documentos/extracto_revolut';
import { NADA } from '../../nucleo/html';
import { centimos } from '../../nucleo/tipos/dinero';
import { ordenarTraspasos, ponerSaldo, registrarCuenta } from '../finanzas/servicios';
import { deSaldo, elegirCuentaDelSaldo, traerDeCuenta, traerSaldo } from './cuenta';
import { apuntarExtracto } from './previa';

it('a balance goes to the account that has taken over its digits since it was read', () => {
  ponerS(S_VACIO());
  S.fin.cuentas = [{ id: 'c', nombre: 'Corriente' }];
  S.fin.movimientos = [mv('2026-06-03', -5000, 'LIDL', { cuenta: '···1234' })];
  const leido = deSaldo({ tipo: 'saldo', iban: '1234', fecha: '2026-06-30', cents: centimos(90_000) }, null);
  registrarCuenta('c', { iban: '1234' });
  expect(traerSaldo(leido).id).toBe('c');
  expect(S.fin.posiciones).toMatchObject([{ cuenta: 'c', cents: 90_000 }]);
});

it('a balance goes where its sheet says, also when its digits fit two accounts', () => {
  ponerS(S_VACIO());
  const nombrada = { id: 'a', nombre: 'Cuenta *9012' };
  const dosConElla = [nombrada, { id: 'b', iban: '9012' }, { id: 'c', iban: '9012' }];
  const cert = { tipo: 'saldo', iban: '9012', fecha: '2026-06-30', cents: centimos(90_000) } as const;
  const lee = () => deSaldo(cert, null);
  S.fin.cuentas = dosConElla.slice(0, 2);
  expect([lee().cuenta, traerSaldo(lee()).id]).toEqual(['b', 'b']);
  // Nobody can tell which of these: a new one, and the same one the next time.
  S.fin.cuentas = dosConElla;
  expect(lee().cuenta).toBe('');
  const { id } = traerSaldo(lee());
  expect([lee().cuenta, traerSaldo(lee()).id]).toEqual([id, id]);
  expect(S.fin.cuentas).toHaveLength(4);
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

it('an account that is among what one has gets its balance from its statements; of others none is kept', () => {
  ponerS(S_VACIO());
  S.fin.cuentas = [{ id: 'seguida' }, { id: 'dejada' }, { id: 'otra' }];
  for (const cuenta of ['seguida', 'dejada']) ponerSaldo(cuenta, '2026-05-31', centimos(100_000));
  S.fin.posiciones![1]!.cerrada = '2026-06-01';
  const texto = 'Fecha;Concepto;Importe;Saldo\n02/06/2026;LIDL;-8,00;992,00\n03/06/2026;ZARA;-30,00;962,00';
  for (const { id: cuenta } of S.fin.cuentas)
    apuntarExtracto({ leido: leer(texto), cuenta, texto, fichero: null, supuesta: false });
  expect(S.fin.saldos.seguida?.at(-1)).toEqual({ iso: '2026-06-03', cents: 96_200 });
  expect(S.fin.posiciones).toMatchObject([{ cuenta: 'seguida', cents: 96_200 }, { cerrada: '2026-06-01' }]);
  expect(S.fin.saldos.otra).toBeUndefined();
});

it('what came from an account that nobody has named has only changed place', () => {
  ponerS(S_VACIO());
  const delBanco = { origen: 'extracto' } as const;
  S.fin.movimientos = [
    mv('2024-01-30', -320_000, 'TRANSFERENCIA A REVOLUT', delBanco),
    mv('2024-01-31', -3000, 'LIDL', delBanco),
  ];
  const c = leerRevolut(extractoRevolut('1 de enero de 2024 al 31 de enero de 2024', FILAS_REVOLUT))!;
  traerDeCuenta({ c, cuenta: '', fichero: null });
  ordenarTraspasos();
  expect(S.fin.movimientos.map(m => m.sub === 'entre-cuentas')).toEqual([true, false, true, false]);
});
