// What is expected to come in and go out over the next weeks, by day. What cannot say when or how much is left out.

import { difDias, sumaDias } from '../fechas';
import { type Lista, porClave, presentes, propio } from '../listas';
import { sumaMeses } from '../meses';
import { compara } from '../orden';
import { type Centimos, centimos, type Deuda, type Movimiento, type Suscripcion } from '../tipos/dinero';
import {
  ENTRE_COBROS,
  type EstadoNomina,
  huellaDe,
  mesDeISO,
  type Recurrente,
  type Ritmo,
  ultimoDelBanco,
} from './finanzas';
import { suma } from './finanzas/importes';
import { casadas, huellaDeSuscripcion, MESES_DE } from './suscripciones';

export type TipoAgenda = 'recibo' | 'suscripcion' | 'deuda' | 'nomina';
export const ET_TIPO_AGENDA: Readonly<Record<TipoAgenda, string>> = {
  recibo: 'buzon',
  suscripcion: 'repetir',
  deuda: 'ahorro',
  nomina: 'trabajo',
};

export interface LineaAgenda {
  iso: string;
  que: string;
  /** Negative: a payment. */
  cents: Centimos;
  tipo: TipoAgenda;
  sub: string;
  /** Derived from what repeats, or noted by a person. */
  seguro: 'estimado' | 'apuntado';
  huella?: string;
  /** The day on which it should have come, when that is past. */
  tocaba?: string;
}

export interface DatosAgenda {
  recurrentes?: Lista<Recurrente>;
  suscripciones?: Lista<Suscripcion>;
  deudas?: Lista<Deuda>;
  nomina?: EstadoNomina | readonly EstadoNomina[] | null;
  /** They tell what is paid already. */
  movimientos?: Lista<Movimiento>;
  /** Fingerprints of what was given up. */
  bajas?: Lista<string>;
}

const PASOS = 400;

/** The next occurrence after `desde`; `ultimo` itself when it is still ahead. */
export function siguienteFecha(
  ultimo: string | null | undefined,
  periodo: Ritmo | null | undefined,
  desde: string,
): string | null {
  if (!ultimo || Number.isNaN(Date.parse(ultimo))) return null;
  const meses = propio(MESES_DE, periodo ?? '');
  for (let k = 0; k <= PASOS; k++) {
    const iso = meses ? sumaMeses(ultimo, k * meses) : sumaDias(ultimo, 7 * k);
    if (iso > desde) return iso;
  }
  return null;
}

/** Whether the movements show the charge of that day: one of its month, or of its week for a weekly one. */
type Pagada = (huella: string, iso: string, periodo?: Ritmo | null) => boolean;
function loPagado(movimientos: Lista<Movimiento>): Pagada {
  const dias = porClave(
    presentes(movimientos).filter(m => m.fecha && huellaDe(m.concepto)),
    m => huellaDe(m.concepto),
  );
  return (huella, iso, periodo) =>
    (dias.get(huella) ?? []).some(({ fecha }) =>
      periodo === 'semana' ? Math.abs(difDias(fecha, iso)) <= 3 : mesDeISO(fecha) === mesDeISO(iso),
    );
}

const enEsteMes = (dia: number, hoy: string): string =>
  sumaMeses(hoy, 0, Math.min(28, Math.max(1, Math.round(dia))));

/** That day of this month, or of the next one once it is past. */
function diaDePago(dia: number, hoy: string): string {
  const pago = enEsteMes(dia, hoy);
  return pago < hoy ? sumaMeses(pago, 1) : pago;
}

export function agendaFinanciera(
  datos: DatosAgenda,
  hoy: string | null | undefined,
  { dias = 45 }: { dias?: number } = {},
): LineaAgenda[] {
  if (!hoy) return [];
  const ayer = sumaDias(hoy, -1);
  const limite = sumaDias(hoy, dias);
  const pagada = loPagado(datos.movimientos);
  const visto = ultimoDelBanco(datos.movimientos);
  const fuera = new Set(presentes(datos.bajas));
  const recurrentes = presentes(datos.recurrentes).filter(r => r.vigente && !fuera.has(r.huella));
  const suscripciones = presentes(datos.suscripciones).filter(s => s.activa !== false && s.proxima);
  const deSuscripciones = casadas(suscripciones, recurrentes);

  const recibos = recurrentes
    .filter(r => !deSuscripciones.has(r.huella))
    .flatMap((r): LineaAgenda[] => {
      const { huella, sub = '', concepto, periodo } = r;
      const iso = siguienteFecha(r.ultimo, periodo ?? 'mes', hoy);
      if (!iso || pagada(huella, iso, periodo)) return [];
      const cents = centimos(-r.cents);
      return [{ iso, que: concepto || 'Recibo', cents, tipo: 'recibo', sub, seguro: 'estimado', huella }];
    });

  const renovaciones = suscripciones.flatMap((s): LineaAgenda[] => {
    const huella = huellaDeSuscripcion(s, recurrentes);
    const { periodo = 'mes', proxima, cat: sub = '' } = s;
    let iso = siguienteFecha(proxima, periodo, ayer);
    // Paid ahead of its day, the next one is the one to come.
    while (iso && iso <= limite && pagada(huella, iso, periodo)) iso = siguienteFecha(proxima, periodo, iso);
    if (!iso) return [];
    const que = s.nombre || 'Suscripción';
    return [{ iso, que, cents: centimos(-s.cents), tipo: 'suscripcion', sub, seguro: 'apuntado', huella }];
  });

  const cuotas = presentes(datos.deudas).flatMap(({ nombre, cuotaCents, diaPago, fin }): LineaAgenda[] => {
    if (!cuotaCents || !diaPago) return [];
    const iso = diaDePago(diaPago, hoy);
    if (fin && iso > fin) return [];
    const cents = centimos(-cuotaCents);
    return [{ iso, que: nombre || 'Cuota', cents, tipo: 'deuda', sub: 'deuda', seguro: 'apuntado' }];
  });

  return [
    ...recibos,
    ...renovaciones,
    ...cuotas,
    ...[datos.nomina ?? []].flat().flatMap(n => cobro({ visto, ...n }, hoy)),
  ]
    .filter(({ iso }) => iso >= hoy && iso <= limite)
    .sort((a, b) => compara(a.iso, b.iso) || Math.abs(b.cents) - Math.abs(a.cents));
}

function cobro(
  { dia, importe, ultima, concepto, confianza, visto = '' }: EstadoNomina,
  hoy: string,
): LineaAgenda[] {
  if (!dia || !importe) return [];
  const toca = enEsteMes(dia, hoy);
  const yaEsta = !!ultima && difDias(ultima, toca) < ENTRE_COBROS;
  // Once late, it is expected today until it comes or the month ends. Only later days of the bank tell that it is late.
  const tarda = !yaEsta && toca < hoy && toca < visto;
  const siguiente = yaEsta || toca < hoy ? sumaMeses(toca, 1) : toca;
  const iso = tarda ? hoy : siguiente;
  return [
    {
      iso,
      ...(tarda && { tocaba: toca }),
      que: concepto || 'Nómina',
      cents: importe,
      tipo: 'nomina',
      sub: 'nomina',
      seguro: confianza === 'alta' ? 'apuntado' : 'estimado',
    },
  ];
}

export interface SaldoPrevisto {
  sale: Centimos;
  entra: Centimos;
  neto: Centimos;
  n: number;
}
/** What the rest of the month is expected to bring; null when nothing is. */
export function saldoPrevisto(agenda: readonly LineaAgenda[], hoy: string): SaldoPrevisto | null {
  const deEsteMes = agenda.filter(({ iso }) => mesDeISO(iso) === mesDeISO(hoy));
  if (!deEsteMes.length) return null;
  const sale = suma(deEsteMes, ({ cents }) => Math.max(0, -cents));
  const entra = suma(deEsteMes, ({ cents }) => Math.max(0, cents));
  return { sale, entra, neto: centimos(entra - sale), n: deEsteMes.length };
}

export interface DiaAgenda {
  iso: string;
  /** Days from today. */
  dias: number;
  lineas: LineaAgenda[];
}
export const porDia = (agenda: readonly LineaAgenda[], hoy: string): DiaAgenda[] =>
  [...porClave(agenda, ({ iso }) => iso)]
    .map(([iso, lineas]) => ({ iso, dias: difDias(hoy, iso), lineas }))
    .sort((a, b) => compara(a.iso, b.iso));
