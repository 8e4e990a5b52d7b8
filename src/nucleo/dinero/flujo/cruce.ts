// The salary that reached the bank against the net of the payslips, month by month.

import { type Lista, porClave, presentes } from '../../listas';
import { mesDeISO, mesesHasta } from '../../meses';
import type { Categoria, Centimos, Movimiento, Nomina } from '../../tipos/dinero';
import { ladoDe, mapaSubs } from '../finanzas/catalogo';
import { suma } from '../finanzas/importes';
import { deSueldo } from './vistas';

/** What the payslips themselves round away in a month. */
const REDONDEO = 100;

export interface FilaCruce {
  mes: string;
  banco: Centimos | null;
  recibo: Centimos | null;
  dif: number;
  nIngresos: number;
  nRecibos: number;
  /** What is missing; `importe`: nothing, but the amounts differ. */
  falta: 'recibo' | 'ingreso' | 'importe';
}

export interface CruceSueldo {
  filas: FilaCruce[];
  sinRecibo: string[];
  sinIngreso: string[];
  distintos: FilaCruce[];
  banco: Centimos;
  recibo: Centimos;
  dif: number;
}

export function cruceSueldo(
  movs: Lista<Movimiento>,
  nominas: Lista<Nomina>,
  hasta: string,
  meses: number,
  cats: Lista<Categoria>,
): CruceSueldo {
  const subs = mapaSubs(cats);
  const esSueldo = deSueldo(nominas);
  const ingresos = porClave(
    presentes(movs).filter(m => ladoDe(m, subs) === 'entra' && esSueldo(m)),
    m => mesDeISO(m.fecha),
  );
  const recibos = porClave(presentes(nominas), n => n.mes);

  const filas = mesesHasta(hasta, meses).flatMap((mes): FilaCruce[] => {
    const [llegaron = [], dicen = []] = [ingresos.get(mes), recibos.get(mes)];
    const [nIngresos, nRecibos] = [llegaron.length, dicen.length];
    if (!nIngresos && !nRecibos) return [];
    const banco = nIngresos ? suma(llegaron, m => m.cents) : null;
    const recibo = nRecibos ? suma(dicen, n => n.netoCents) : null;
    const falta = nIngresos > nRecibos ? 'recibo' : nIngresos < nRecibos ? 'ingreso' : 'importe';
    return [{ mes, banco, recibo, dif: (banco ?? 0) - (recibo ?? 0), nIngresos, nRecibos, falta }];
  });
  return {
    filas,
    sinRecibo: filas.filter(f => f.recibo === null).map(f => f.mes),
    sinIngreso: filas.filter(f => f.banco === null).map(f => f.mes),
    distintos: filas.filter(f => f.banco !== null && f.recibo !== null && Math.abs(f.dif) > REDONDEO),
    banco: suma(filas, f => f.banco),
    recibo: suma(filas, f => f.recibo),
    dif: suma(filas, f => f.dif),
  };
}
