// What a month should bring, and whether the bank has told of it to its end.

import { sumaDias } from '../../fechas';
import { type Lista, porClave, presentes } from '../../listas';
import { diasDelMes, mesDeISO, mesMenos } from '../../meses';
import type { Documento, Esperado, Movimiento } from '../../tipos/dinero';
import { haySueldo } from '../finanzas/ingresos';
import { aliasDeCuentas, cuentasPlanas, idDeCuenta, loDiceElBanco, ultimoDelBanco } from '../finanzas/origen';
import type { ContextoCierre } from './tipos';

/** The documents that a month should bring, from the accounts known or seen on movements. */
export function esperadosDe(
  {
    cuentasEsperadas,
    documentos,
    movimientos,
    posiciones,
    misCuentas,
  }: Pick<ContextoCierre, 'cuentasEsperadas' | 'documentos' | 'movimientos' | 'posiciones' | 'misCuentas'>,
  mes?: string,
): Esperado[] {
  const propias = presentes(cuentasEsperadas);
  if (propias.length) return propias;
  const movs = presentes(movimientos);
  const alias = aliasDeCuentas(misCuentas);
  // An account that nothing moves in has no statement to bring.
  const porCuenta = porClave(
    movs.filter(m => m.cuenta),
    m => idDeCuenta(m.cuenta, alias),
  );
  // Nor one before it was opened, or long after it fell silent.
  const desde = mes ? mesMenos(mes, 3) : '';
  const seMueve = (suyos: readonly Movimiento[]): boolean =>
    !mes || (suyos.some(m => mesDeISO(m.fecha) <= mes) && suyos.some(m => mesDeISO(m.fecha) >= desde));
  const conMovimientos = new Set([...porCuenta].flatMap(([id, suyos]) => (seMueve(suyos) ? [id] : [])));
  const nombres = new Map<string, string>();
  for (const { id, nombre } of cuentasPlanas(misCuentas))
    if (id && conMovimientos.has(id)) nombres.set(id, nombre || id);
  for (const { cuenta } of movs) {
    if (cuenta && conMovimientos.has(idDeCuenta(cuenta, alias)) && !nombres.has(idDeCuenta(cuenta, alias)))
      nombres.set(cuenta, cuenta);
  }
  const lista = [...nombres].map(([cuenta, nombre]): Esperado => ({ tipo: 'extracto', cuenta, nombre }));
  if (!lista.length && movs.some(m => !m.provisional)) lista.push({ tipo: 'extracto', cuenta: '' });
  const nominas = presentes(documentos).filter(d => d.tipo === 'nomina');
  if (haySueldo(movs, nominas, mes)) lista.push({ tipo: 'nomina', cuenta: '' });
  if (presentes(posiciones).some(p => !p.cerrada)) lista.push({ tipo: 'foto', cuenta: '' });
  return lista;
}

/** Days at the end of a month on which nothing may have moved. */
const COLA = 3;
/**
 * Whether the bank has told of a month to its end: by a movement of its last days or later, or by a statement that was
 * brought once it was over. Where the bank tells nothing, nothing more is to come.
 */
export function llegaAlFinal(
  mes: string,
  movimientos: Lista<Movimiento>,
  documentos: Lista<Documento>,
): boolean {
  const ultimo = `${mes}-${diasDelMes(mes)}`;
  return (
    ultimoDelBanco(movimientos) > sumaDias(ultimo, -COLA) ||
    presentes(documentos).some(
      d => d.tipo === 'extracto' && (d.mes ?? '') >= mes && (d.cuando ?? '').slice(0, 10) > ultimo,
    ) ||
    !presentes(movimientos).some(m => mesDeISO(m.fecha) === mes && loDiceElBanco(m))
  );
}
