// What to remind of once a month is over.

import { type Lista, presentes, propio } from '../../listas';
import { mesDeISO, mesMenos } from '../../meses';
import type { Cuenta, Documento, Movimiento, Nomina, Saldos } from '../../tipos/dinero';
import { llegaAlFinal } from './esperados';
import type { Cierre } from './tipos';

export const mesAnterior = (mes: string): string => mesMenos(mes, 1);

/** What one noted to have on that day speaks for its own month, and until day 10 for the one before. */
export function fotoATiempo(mes: string, dia: string): boolean {
  const mesDeLaFoto = mesDeISO(dia);
  return mes === mesDeLaFoto || (mes === mesAnterior(mesDeLaFoto) && Number(dia.slice(8, 10)) <= 10);
}

/** The month whose close is due for a reminder, or null. */
export function tocaRecordar(
  hoy: string | null | undefined,
  {
    vistoCierre = '',
    dia = 3,
    cierre,
  }: { vistoCierre?: string; dia?: number; cierre?: Pick<Cierre, 'listo' | 'cerrado'> | null } = {},
): string | null {
  if (!hoy || Number(hoy.slice(8, 10)) < dia || cierre?.listo || cierre?.cerrado) return null;
  const mes = mesAnterior(mesDeISO(hoy));
  return mes === vistoCierre ? null : mes;
}

export interface Falta {
  que: 'nomina' | 'movimientos' | 'saldos';
  detalle: string;
  cuentas?: string[];
}

/** What to bring in for a month. An account whose balance was never noted is never asked for. */
export function faltaDelMes(
  mes: string | null | undefined,
  {
    nominas,
    movimientos,
    documentos,
    saldos,
    cuentas,
  }: {
    nominas?: Lista<Nomina>;
    movimientos?: Lista<Movimiento>;
    documentos?: Lista<Documento>;
    saldos?: Saldos | null;
    cuentas?: Lista<Cuenta>;
  },
): Falta[] {
  if (!mes) return [];
  const faltan: Falta[] = [];
  if (!presentes(nominas).some(n => n.mes === mes)) faltan.push({ que: 'nomina', detalle: 'la nómina' });
  const hayDelMes = presentes(movimientos).some(m => mesDeISO(m.fecha) === mes);
  if (!hayDelMes || !llegaAlFinal(mes, movimientos, documentos))
    faltan.push({ que: 'movimientos', detalle: 'los movimientos del mes' });
  const sinFoto = presentes(cuentas).filter(c => {
    const fotos = presentes(propio(saldos, c.id));
    return fotos.length > 0 && !fotos.some(f => mesDeISO(f.iso) === mes);
  });
  if (sinFoto.length) {
    const [primera] = sinFoto;
    const detalle =
      sinFoto.length === 1
        ? `el saldo de ${primera!.nombre || primera!.id}`
        : `el saldo de ${sinFoto.length} cuentas`;
    faltan.push({ que: 'saldos', detalle, cuentas: sinFoto.map(c => c.id) });
  }
  return faltan;
}
