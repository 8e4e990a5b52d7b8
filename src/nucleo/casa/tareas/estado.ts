import type { Plazo } from '../../agenda/ausencias';
import { difDias, mesDe, sumaDias } from '../../fechas';
import { mesDeISO, mesMenos } from '../../meses';
import type { Pospuesta, Tarea } from '../../tipos/casa';

type Palabra = 'ok' | 'pronto' | 'pendiente' | 'urgente';

/** Waiting for the chore before it, or for its months: it is in no list. */
interface EstadoDormida {
  vence: null;
  dias: null;
  estado: 'dormida' | 'fuera-de-temporada';
  frec: number;
  ultima: string | null;
  dormida: true;
  temporada?: false;
  meses?: number[];
}

export interface EstadoViva {
  vence: string;
  /** Days left; negative once overdue. */
  dias: number;
  estado: Palabra;
  frec: number;
  ultima: string | null;
  /** Times put off. */
  pospuesta: number;
  porCadena: boolean;
  /** Put off until this day. */
  esperando?: string;
  nunca?: true;
  dormida?: undefined;
}

export type EstadoTarea = EstadoDormida | EstadoViva;

/** The first day of the run of months that holds the day; null outside them. */
export function inicioDeVentana(meses: readonly number[], dia: string): string | null {
  if (!meses.includes(mesDe(dia))) return null;
  let mes = mesDeISO(dia);
  for (let pasos = 0; pasos < 11 && meses.includes(mesDe(mesMenos(mes, 1))); pasos++) mes = mesMenos(mes, 1);
  return `${mes}-01`;
}

interface OpcionesEstado {
  ultima?: string | null;
  frec: number;
  hoy: string;
  /** The day left by the chore before it. */
  cadena?: string | null;
  pospuestaHasta?: string | null;
  pospuesta?: number;
  /** Skips the days away from home. */
  fuera?: Plazo | null;
}

/** Days left, or of delay: those away from home are none. */
function diasHasta(vence: string, hoy: string, fuera: Plazo | null): number {
  const dias = difDias(hoy, vence);
  const llega = dias < 0 && fuera ? fuera(vence, -dias)! : hoy;
  if (llega <= hoy) return dias;
  // All days away are taken off at once; those still to come are put back.
  let tarde = Math.max(0, -2 * dias - difDias(vence, llega));
  while (fuera!(vence, tarde + 1)! <= hoy) tarde++;
  return tarde && -tarde;
}

/** Late by more than half its cycle is urgent. */
function palabraDe(dias: number, frec: number): Palabra {
  if (dias > 2) return 'ok';
  if (dias >= 0) return 'pronto';
  return -dias > frec / 2 ? 'urgente' : 'pendiente';
}

export function estadoTarea(
  tarea: Pick<Tarea, 'encadenada' | 'meses'>,
  opciones: OpcionesEstado,
): EstadoTarea {
  const { ultima: sabida, frec, hoy, cadena, pospuestaHasta, pospuesta = 0, fuera = null } = opciones;
  const ultima = sabida || null;
  if (tarea.encadenada && !cadena)
    return { vence: null, dias: null, estado: 'dormida', frec, ultima, dormida: true };
  const meses = tarea.meses?.length ? tarea.meses : null;
  if (meses && !meses.includes(mesDe(hoy))) {
    const estado = 'fuera-de-temporada';
    return { vence: null, dias: null, estado, frec, ultima, dormida: true, temporada: false, meses };
  }

  // Asked for every task of every day of a month: plain assignments, no spreads.
  let vence = tarea.encadenada || !ultima ? null : vencePorFrecuencia(ultima, frec, hoy, meses, fuera);
  if (cadena && (!vence || cadena < vence)) vence = cadena;
  const dias = vence ? diasHasta(vence, hoy, fuera) : 0;
  const e: EstadoViva = {
    vence: vence ?? hoy,
    dias,
    estado: vence ? palabraDe(dias, frec) : 'pendiente',
    frec,
    ultima,
    pospuesta,
    porCadena: !!vence && vence === cadena,
  };
  if (!vence) e.nunca = true;
  if (pospuestaHasta && pospuestaHasta > hoy) e.esperando = pospuestaHasta;
  return e;
}

function vencePorFrecuencia(
  ultima: string,
  frec: number,
  hoy: string,
  meses: readonly number[] | null,
  fuera: Plazo | null,
): string {
  const justo = sumaDias(ultima, frec);
  const estirado = fuera?.(ultima, frec) ?? justo;
  if (!meses) return estirado;
  // Days away must not push a yearly chore out of its months.
  const vence = !meses.includes(mesDe(estirado)) && meses.includes(mesDe(justo)) ? justo : estirado;
  // The months outside the season are no delay.
  const inicio = inicioDeVentana(meses, hoy)!;
  return vence < inicio ? inicio : vence;
}

export const URGENCIA: Record<Palabra, number> = { ok: 0, pronto: 1, pendiente: 2, urgente: 3 };

/** 0 to 4: dodging a chore makes it rise. */
export const urgenciaDe = (e: EstadoTarea | null | undefined): number =>
  !e || e.dormida ? 0 : Math.min(4, URGENCIA[e.estado] + Math.min(2, Math.floor((e.pospuesta || 0) / 2)));

export const prioridad = (tarea: Pick<Tarea, 'importancia'>, e: EstadoTarea | null | undefined): number =>
  urgenciaDe(e) * 10 + (tarea.importancia ?? 2);

export function resistencia(tarea: Pick<Tarea, 'importancia'>, e: EstadoTarea): 'mucha' | 'algo' | 'poca' {
  const p = prioridad(tarea, e);
  return p >= 32 ? 'mucha' : p >= 21 ? 'algo' : 'poca';
}

export const posponer = (pospuesta: Pospuesta | null | undefined, dia: string): Pospuesta => ({
  hasta: sumaDias(dia, 1),
  veces: (pospuesta?.veces ?? 0) + 1,
});

/** Whether the chore counts as done on that day: the one answer to that question. */
export const hechaEl = (
  registro: { ultima?: string | null; movida?: boolean } | null | undefined,
  dia: string,
): boolean => registro?.ultima === dia && !registro.movida;
