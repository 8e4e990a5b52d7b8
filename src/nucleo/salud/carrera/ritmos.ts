// One number for how fit one is to run, and the pace that it gives for each kind of effort.

import { compara } from '../../orden';
import { redondeoA } from '../../redondeo';
import type { Salida, ZonaRitmo } from './tipos';

export interface Rango {
  /** Seconds a km; the slow end. */
  de: number;
  a: number;
}
interface Zona {
  /** Shares of the VDOT. */
  de: number;
  a: number;
  nombre: string;
}
export const ZONAS: Readonly<Record<ZonaRitmo, Zona>> = {
  suave: { de: 0.62, a: 0.72, nombre: 'suave' },
  maraton: { de: 0.79, a: 0.83, nombre: 'de maratón' },
  tempo: { de: 0.85, a: 0.89, nombre: 'tempo' },
  fuerte: { de: 0.96, a: 1, nombre: 'fuerte' },
  cuesta: { de: 0.96, a: 1, nombre: 'de cuesta' },
  trote: { de: 0.58, a: 0.65, nombre: 'al trote' },
};
export type Ritmos = Readonly<Record<ZonaRitmo, Rango & { nombre: string }>>;

/** Paces are known strictly between these. */
export const [VDOT_MIN, VDOT_MAX] = [20, 90];

const [A, B, C] = [0.000104, 0.182258, 4.6];
/** Oxygen cost of running at `v` metres a minute. */
export const vo2De = (v: number): number => -C + B * v + A * v * v;
export const velocidadDe = (vo2: number): number => (-B + Math.sqrt(B * B + 4 * A * (C + vo2))) / (2 * A);
/** Share of the most that can be held for so many minutes. */
export const fraccionSostenible = (min: number): number =>
  0.8 + 0.1894393 * Math.exp(-0.012778 * min) + 0.2989558 * Math.exp(-0.193261 * min);

/** Under a kilometre or three minutes a result says nothing of endurance. */
export function vdotDe(metros: number, segundos: number): number | null {
  if (!(metros >= 1000) || !(segundos >= 180)) return null;
  const min = segundos / 60;
  return redondeoA(vo2De(metros / min) / fraccionSostenible(min), 1);
}

export const ritmoA = (vdot: number, fraccion: number): number =>
  Math.round((1000 / velocidadDe(vdot * fraccion)) * 60);

export function ritmosDe(vdot: number | null | undefined): Ritmos | null {
  if (!vdot || vdot <= VDOT_MIN || vdot >= VDOT_MAX) return null;
  return Object.fromEntries(
    Object.entries(ZONAS).map(([zona, { de, a, nombre }]) => [
      zona,
      { de: ritmoA(vdot, de), a: ritmoA(vdot, a), nombre },
    ]),
  ) as unknown as Ritmos;
}

/** A pace as "5:40"; empty for none. */
export function ritmoTexto(segKm: number | null | undefined): string {
  const seg = Math.round(segKm ?? 0);
  return seg > 0 ? `${Math.floor(seg / 60)}:${String(seg % 60).padStart(2, '0')}` : '';
}
export const rangoTexto = (r: Rango | null | undefined): string =>
  r ? `${ritmoTexto(r.de)}-${ritmoTexto(r.a)}` : '';

export const esSalida = ({ tipo }: Salida): boolean => tipo === 'correr';
export const kmDe = ({ km }: Salida): number => Number(km) || 0;
export const minDe = ({ min }: Salida): number => Number(min) || 0;

const SALIDAS_QUE_DICEN = 3;

/** Two runs are two days, not a level. */
export function estimarVdot(sesiones: readonly Salida[]): { vdot: number; de: 'sesiones'; n: number } | null {
  const ultimas = sesiones
    .filter(s => esSalida(s) && kmDe(s) >= 3 && minDe(s) >= 15)
    .sort((a, b) => compara(b.iso, a.iso))
    .slice(0, SALIDAS_QUE_DICEN);
  if (ultimas.length < SALIDAS_QUE_DICEN) return null;
  // Taken as the fast end of an easy run, the cautious reading.
  const valores = ultimas.map(s => vo2De((kmDe(s) * 1000) / minDe(s)) / ZONAS.suave.a).sort((a, b) => a - b);
  return { vdot: redondeoA(valores[1]!, 1), de: 'sesiones', n: SALIDAS_QUE_DICEN };
}
