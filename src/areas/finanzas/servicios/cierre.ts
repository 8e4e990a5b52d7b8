// What a month still lacks to be closed.

import { type Falta, faltaDelMes, fotoATiempo } from '../../../nucleo/dinero/cierre';
import { propio } from '../../../nucleo/listas';
import { fin, movimientos } from './libro';

/** What there is to bring in for a month, until somebody has seen it. */
export function faltaPorVer(mes: string): Falta[] {
  if (fin().vistoFalta === mes) return [];
  const { nominas, documentos, saldos, cuentas = [] } = fin();
  // The balance that is noted when the app asks for it, on the 1st, is the one that it asked for.
  const sinSaldo = cuentas.filter(({ id }) => !propio(saldos, id)?.some(({ iso }) => fotoATiempo(mes, iso)));
  return faltaDelMes(mes, { nominas, movimientos: movimientos(), documentos, saldos, cuentas: sinSaldo });
}
