// What a month still lacks to be closed.

import { type Falta, faltaDelMes, fotoATiempo } from '../../../nucleo/dinero/cierre';
import { haySueldo, mesDeISO } from '../../../nucleo/dinero/finanzas';
import { propio } from '../../../nucleo/listas';
import { fin, movimientos } from './libro';

/** What there is to bring in for a month, until somebody has seen it. */
export function faltaPorVer(mes: string): Falta[] {
  if (fin().vistoFalta === mes) return [];
  const { nominas, documentos, saldos, cuentas = [] } = fin();
  // The balance that is noted when the app asks for it, on the 1st, is the one that it asked for.
  const sinSaldo = cuentas.filter(({ id }) => !propio(saldos, id)?.some(({ iso }) => fotoATiempo(mes, iso)));
  const movs = movimientos();
  // Whoever lives on a pension or on invoices has no payslip to bring, which the first movements tell.
  const sinNomina = movs.some(m => mesDeISO(m.fecha) <= mes) && !haySueldo(movs, nominas, mes);
  return faltaDelMes(mes, { nominas, movimientos: movs, documentos, saldos, cuentas: sinSaldo }).filter(
    ({ que }) => que !== 'nomina' || !sinNomina,
  );
}
