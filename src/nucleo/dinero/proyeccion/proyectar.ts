// The projection itself: month by month, in one fixed order.

import { mesesEntre, mesMenos } from '../../meses';
import { type Centimos, centimos } from '../../tipos/dinero';
import { cuotaDe } from '../deuda';
import { suma } from '../finanzas/importes';
import type { EscenarioResuelto, GastoGrande } from './escenario';
import type { Partida } from './partida';

export const HITOS_ANIOS = [1, 5, 10] as const;

export interface PuntoProyectado {
  k: number;
  mes: string;
  efectivo: Centimos;
  invertido: Centimos;
  inmueble: Centimos;
  otro: Centimos;
  deuda: Centimos;
  bruto: Centimos;
  neto: Centimos;
  avisos: string[];
}
export interface Proyeccion {
  serie: PuntoProyectado[];
  hitos: { k: number; mes: string; etiqueta: string; neto: Centimos }[];
  deudas: { id: string; nombre: string; acaba: string | null }[];
  seAcaba: string | null;
  descubierto: string | null;
  /** Big expenses outside the projected months. */
  ignorados: GastoGrande[];
  final: Pick<PuntoProyectado, 'mes' | 'neto' | 'bruto' | 'deuda' | 'invertido' | 'efectivo'>;
}

const subida = (pct: number, k: number): number => (1 + pct / 100) ** Math.floor((k - 1) / 12);

export function proyectar(partida: Partida, esc: EscenarioResuelto, meses: number): Proyeccion {
  const n = Math.max(1, Math.round(meses));
  const [primero, ultimo] = [partida.mes, mesMenos(partida.mes, -n)];
  const interes = (1 + esc.rentPct / 100) ** (1 / 12) - 1;
  const { inmueble, otro } = partida;
  let { efectivo, invertido }: { efectivo: number; invertido: number } = partida;
  const deudas = partida.deudas.map(una => ({
    ...una,
    saldo: una.saldo as number,
    cuota: una.cuota as number,
    quedan: Math.max(1, Math.round(una.quedan)),
    acaba: null as string | null,
  }));
  const dentro = ({ mes }: GastoGrande) => mes > primero && mes <= ultimo;
  const eventos = esc.eventos.filter(dentro);

  const serie: PuntoProyectado[] = [];
  let seAcaba: string | null = null;
  let descubierto: string | null = null;

  const cierra = (k: number, mes: string, avisos: string[]) => {
    const deuda = suma(deudas, una => una.saldo);
    const bruto = centimos(efectivo + invertido + inmueble + otro);
    serie.push({
      k,
      mes,
      efectivo: centimos(efectivo),
      invertido: centimos(invertido),
      inmueble,
      otro,
      deuda,
      bruto,
      neto: centimos(bruto - deuda),
      avisos,
    });
  };
  cierra(0, primero, []);

  for (let k = 1; k <= n; k++) {
    const mes = mesMenos(primero, -k);
    const avisos: string[] = [];
    const salda = (una: (typeof deudas)[number]) => {
      if (una.saldo > 0) return;
      una.saldo = 0;
      una.acaba = mes;
      avisos.push(`deuda-acaba:${una.id}`);
    };

    invertido = Math.round(invertido * (1 + interes));
    efectivo += Math.round((esc.ingresoMes ?? 0) * subida(esc.sueldoPct, k));
    efectivo -= Math.round((esc.gastoMes ?? 0) * subida(esc.inflPct, k));

    for (const una of deudas) {
      if (una.saldo <= 0) continue;
      const intereses = Math.round((una.saldo * una.tasaAnual) / 1200);
      // The last instalment settles what the rounding left.
      const capital = una.quedan <= 1 ? una.saldo : Math.min(una.saldo, Math.max(0, una.cuota - intereses));
      efectivo -= capital + intereses;
      una.saldo -= capital;
      una.quedan--;
      salda(una);
    }

    for (const evento of eventos) {
      if (evento.mes !== mes) continue;
      efectivo -= evento.cents;
      avisos.push(`evento:${evento.id}`);
    }

    const plan = esc.amortiza;
    const plazo = plan?.desde ? mesesEntre(plan.desde, mes) : -1;
    const suya = plan && deudas.find(({ id }) => id === plan.deudaId);
    if (suya && suya.saldo > 0 && (plan.cada === 'una' ? plazo === 0 : plazo >= 0 && plazo % 12 === 0)) {
      const extra = Math.min(plan.cents, suya.saldo);
      efectivo -= extra;
      suya.saldo -= extra;
      avisos.push('amortiza');
      salda(suya);
      if (suya.saldo > 0 && plan.modo === 'cuota')
        suya.cuota = cuotaDe(suya.saldo, suya.tasaAnual, suya.quedan) ?? suya.cuota;
    }

    const aporte = Math.max(0, Math.min(esc.aporteMes, efectivo));
    if (aporte < esc.aporteMes) avisos.push('aporte-recortado');
    efectivo -= aporte;
    invertido += aporte;

    if (efectivo < 0) {
      const rescate = Math.min(-efectivo, invertido);
      if (rescate > 0) {
        invertido -= rescate;
        efectivo += rescate;
        avisos.push('rescate');
      }
      if (efectivo < 0) {
        avisos.push('descubierto');
        descubierto ??= mes;
      }
    }
    if (efectivo <= 0 && avisos.some(uno => ['rescate', 'descubierto', 'aporte-recortado'].includes(uno)))
      seAcaba ??= mes;
    cierra(k, mes, avisos);
  }

  const final = serie[n]!;
  const hitos = [...HITOS_ANIOS.map(anios => anios * 12).filter(k => k < n), n].map(k => ({
    k,
    mes: serie[k]!.mes,
    neto: serie[k]!.neto,
    etiqueta: k === n ? 'Al final' : `En ${k / 12} ${k === 12 ? 'año' : 'años'}`,
  }));
  return {
    serie,
    hitos,
    seAcaba,
    descubierto,
    final,
    deudas: deudas.map(({ id, nombre, acaba }) => ({ id, nombre, acaba })),
    ignorados: esc.eventos.filter(evento => !dentro(evento)),
  };
}
