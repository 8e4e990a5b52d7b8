// The projection itself: month by month, in one fixed order.

import { mesesEntre, mesMenos } from '../../meses';
import { type Centimos, centimos } from '../../tipos/dinero';
import { cuotaDe } from '../deuda';
import { suma } from '../finanzas/importes';
import type { EscenarioResuelto, GastoGrande, PlanAmortizar } from './escenario';
import type { DeudaViva, Partida } from './partida';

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

/** A debt on its way, with the month in which it is paid off. */
type EnMarcha = Omit<DeudaViva, 'saldo' | 'cuota'> & { saldo: number; cuota: number; acaba: string | null };

/** By how much what grows `pct` a year has grown: once a year, not every month. */
const subida = (pct: number, k: number): number => (1 + pct / 100) ** Math.floor((k - 1) / 12);

/** Pays one instalment, and says how much it took. */
function pagaCuota(deuda: EnMarcha): number {
  const intereses = Math.round((deuda.saldo * deuda.tasaAnual) / 1200);
  // The last instalment settles what the rounding left.
  const capital =
    deuda.quedan <= 1 ? deuda.saldo : Math.min(deuda.saldo, Math.max(0, deuda.cuota - intereses));
  deuda.saldo -= capital;
  deuda.quedan--;
  return capital + intereses;
}

function tocaAmortizar({ desde, cada }: PlanAmortizar, mes: string): boolean {
  const plazo = desde ? mesesEntre(desde, mes) : -1;
  return cada === 'una' ? plazo === 0 : plazo >= 0 && plazo % 12 === 0;
}

/** Pays off that much ahead of time, and says how much it took. */
function amortiza(deuda: EnMarcha, { cents, modo }: PlanAmortizar): number {
  const extra = Math.min(cents, deuda.saldo);
  deuda.saldo -= extra;
  if (deuda.saldo > 0 && modo === 'cuota')
    deuda.cuota = cuotaDe(deuda.saldo, deuda.tasaAnual, deuda.quedan) ?? deuda.cuota;
  return extra;
}

/** What says that the cash was not enough. */
const FALTO_EFECTIVO = ['rescate', 'descubierto', 'aporte-recortado'];

export function proyectar(partida: Partida, esc: EscenarioResuelto, meses: number): Proyeccion {
  const n = Math.max(1, Math.round(meses));
  const [primero, ultimo] = [partida.mes, mesMenos(partida.mes, -n)];
  const interes = (1 + esc.rentPct / 100) ** (1 / 12) - 1;
  const { inmueble, otro } = partida;
  let { efectivo, invertido }: { efectivo: number; invertido: number } = partida;
  const deudas = partida.deudas.map(
    (deuda): EnMarcha => ({ ...deuda, quedan: Math.max(1, Math.round(deuda.quedan)), acaba: null }),
  );
  const dentro = ({ mes }: GastoGrande) => mes > primero && mes <= ultimo;

  const serie: PuntoProyectado[] = [];
  let seAcaba: string | null = null;
  let descubierto: string | null = null;

  const cierra = (k: number, mes: string, avisos: string[]) => {
    const debe = suma(deudas, deuda => deuda.saldo);
    const bruto = centimos(efectivo + invertido + inmueble + otro);
    serie.push({
      k,
      mes,
      efectivo: centimos(efectivo),
      invertido: centimos(invertido),
      inmueble,
      otro,
      deuda: debe,
      bruto,
      neto: centimos(bruto - debe),
      avisos,
    });
  };
  cierra(0, primero, []);

  for (let k = 1; k <= n; k++) {
    const mes = mesMenos(primero, -k);
    const avisos: string[] = [];
    const mira = (deuda: EnMarcha) => {
      if (deuda.saldo > 0) return;
      deuda.acaba = mes;
      avisos.push(`deuda-acaba:${deuda.id}`);
    };

    invertido = Math.round(invertido * (1 + interes));
    efectivo += Math.round((esc.ingresoMes ?? 0) * subida(esc.sueldoPct, k));
    efectivo -= Math.round((esc.gastoMes ?? 0) * subida(esc.inflPct, k));

    for (const deuda of deudas) {
      if (deuda.saldo <= 0) continue;
      efectivo -= pagaCuota(deuda);
      mira(deuda);
    }

    for (const evento of esc.eventos) {
      if (evento.mes !== mes) continue;
      efectivo -= evento.cents;
      avisos.push(`evento:${evento.id}`);
    }

    const plan = esc.amortiza;
    const elegida = plan && deudas.find(({ id }) => id === plan.deudaId);
    if (elegida && elegida.saldo > 0 && tocaAmortizar(plan, mes)) {
      efectivo -= amortiza(elegida, plan);
      avisos.push('amortiza');
      mira(elegida);
    }

    const aporte = Math.max(0, Math.min(esc.aporteMes, efectivo));
    if (aporte < esc.aporteMes) avisos.push('aporte-recortado');
    efectivo -= aporte;
    invertido += aporte;

    const rescate = Math.min(Math.max(0, -efectivo), invertido);
    if (rescate > 0) {
      invertido -= rescate;
      efectivo += rescate;
      avisos.push('rescate');
    }
    if (efectivo < 0) {
      avisos.push('descubierto');
      descubierto ??= mes;
    }
    if (efectivo <= 0 && avisos.some(aviso => FALTO_EFECTIVO.includes(aviso))) seAcaba ??= mes;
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
