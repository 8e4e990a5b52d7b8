import { beforeEach, expect, it } from 'vitest';
import { ponerS, S } from '../../cascara';
import { S_VACIO } from '../../estado';
import type { Leido } from '../../nucleo/documentos/extracto';
import { centimos } from '../../nucleo/tipos/dinero';
import { extractoDe, ponSuCuenta } from './deQuien';
import { apuntarExtracto } from './previa';
import type { Extracto } from './vista';

beforeEach(() => {
  ponerS(S_VACIO());
  S.fin.cuentas = ['corriente', 'ahorro'].map(id => ({ id, nombre: id }));
});

/** Rows such as "05 BAR", about to be brought into an account. */
function extracto(cuenta: string, ...filas: string[]): Extracto {
  const movimientos = filas.map(fila => ({
    fecha: `2026-03-${fila.slice(0, 2)}`,
    concepto: fila.slice(3),
    cents: centimos(-150),
  }));
  const leido = { movimientos, descartadas: [], cabecera: [], hasta: '2026-03-31' } as unknown as Leido;
  const abierto = extractoDe(leido, null, null);
  ponSuCuenta(abierto, cuenta);
  return abierto;
}
/** Brings them in, and says how many were new. */
const trae = (cuenta: string, ...filas: string[]): number => apuntarExtracto(extracto(cuenta, ...filas)).n;
const en = (cuenta: string) => S.fin.movimientos.filter(m => m.cuenta === cuenta).length;

it('a statement that was in the wrong account moves to the one that it is brought into again', () => {
  const marzo = ['05 BAR', '05 BAR', '09 LIDL', '20 CINE'];
  trae('ahorro', '01 COMISION', ...marzo);
  expect(trae('corriente', ...marzo, '30 METRO')).toBe(1);
  expect([en('corriente'), en('ahorro')]).toEqual([5, 1]);
});

it('what two accounts pay on the same days is paid twice', () => {
  const comisiones = ['01 COMISION', '11 COMISION', '21 COMISION'];
  trae('ahorro', ...comisiones);
  const corriente = [...comisiones, '02 BAR', '05 LIDL', '12 CINE', '15 METRO'];
  expect(trae('corriente', ...corriente)).toBe(corriente.length);
});

it('an account that went while its statement was looked at takes nothing in', () => {
  const abierto = extracto('ahorro', '05 BAR');
  S.fin.cuentas = [];
  apuntarExtracto(abierto);
  expect(S.fin.movimientos[0]).not.toHaveProperty('cuenta');
});
