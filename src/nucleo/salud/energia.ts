// How much can be asked of the body today, from 0 to 100, and what that does to the house. It starts from last
// night's sleep; every other sign adds or takes away, measured against the user's own recent values.

import { redondeoA } from '../redondeo';
import type { DatosSalud, Noche, PorDia } from '../tipos/cuidados';
import { desviacion, media } from './series';
import { horaDormirDe, horasTexto } from './sueno';

export { horaDormirDe };

export interface Banda {
  id: 'excelente' | 'buena' | 'regular' | 'atencion';
  nombre: string;
}
const BANDAS: readonly (readonly [desde: number, Banda])[] = [
  [85, { id: 'excelente', nombre: 'Excelente' }],
  [75, { id: 'buena', nombre: 'Buena' }],
  [60, { id: 'regular', nombre: 'Regular' }],
  [Number.NEGATIVE_INFINITY, { id: 'atencion', nombre: 'Necesita atención' }],
];
/** What Samsung calls a score of its own scale. */
export const BANDA_SAMSUNG = (valor: number): Banda => BANDAS.find(([desde]) => valor >= desde)![1];

export type Nivel = Banda['id'] | 'alta' | 'media' | 'baja';
export interface PuntuacionEnergia {
  valor: number;
  /** Why, in one line. */
  razon: string;
  /** All reasons, of a score that the app worked out. */
  razones?: string[];
  nivel: Nivel;
  banda?: string;
  /** Absent on the app's own scale, where a normal day is 68. */
  escala?: 'samsung';
  aMano?: true;
  deSamsung?: true;
}

/** What the user's days are usually like; null where too little is known. */
export interface Base {
  reposo: number | null;
  hrv: number | null;
  sueno: number | null;
  // Standard deviations: minutes, minutes, steps.
  regDuracion: number | null;
  regHorario: number | null;
  regActividad: number | null;
}

const MEDIANOCHE = 1440;
/** Until 4:00 it is still the night before: 23:50 and 0:10 lie 20 minutes apart. */
const deNoche = (min: number) => (min < 240 ? min + MEDIANOCHE : min);

const ultimos = <T>(serie: PorDia<T> | undefined, n: number): T[] =>
  Object.keys(serie ?? {})
    .sort()
    .slice(-n)
    .map(dia => serie![dia]!);

/** Nights of another zone tell nothing of when one goes to bed here. */
export function baseDe(datos: Partial<DatosSalud> = {}, zona?: string, casa?: string): Base {
  const noches = ultimos(datos.sueno, 14);
  const duraciones = noches.flatMap(({ min }) => min || []);
  const deAqui = (noche: Noche) => !zona || (noche.zona ?? casa ?? zona) === zona;
  const acostarse = noches.filter(deAqui).flatMap(noche => horaDormirDe(noche) ?? []);
  return {
    reposo: media(ultimos(datos.reposo, 30)),
    hrv: media(ultimos(datos.hrv, 30)),
    sueno: media(duraciones),
    regDuracion: desviacion(duraciones),
    regHorario: desviacion(acostarse.map(deNoche)),
    regActividad: desviacion(ultimos(datos.pasos, 14)),
  };
}

/** The signs of a day; steps and exercise are those of the day before. */
export interface Signos {
  /** Minutes asleep. */
  sueno?: number | null;
  pasos?: number | null;
  ejercicio?: number | null;
  reposo?: number | null;
  hrv?: number | null;
  horaDormir?: number | null;
}

const acota = (n: number, min: number, max: number) => Math.min(max, Math.max(min, n));
/** How far a value is from its usual one, as a share of it. */
const desvio = (valor: number, usual: number, tope: number) => acota((valor - usual) / usual, -tope, tope);

/** What a sign adds, and why when that is worth telling. */
type Correccion = readonly [puntos: number, razon?: string | false];
const NADA: Correccion = [0];

function porSueno(min: number | null | undefined): Correccion {
  if (!min) return [58, 'sin datos de sueño'];
  const h = min / 60;
  const razon =
    (h < 5.6 && `has dormido ${horasTexto(min)}`) ||
    (h < 6.6 && 'has dormido algo justo') ||
    (h > 8.4 && `has dormido ${horasTexto(min)}`) ||
    (h > 7.6 && 'has dormido bien');
  return [acota(68 + (h - 7.5) * 17, 5, 95), razon];
}

/** The corrections, in the order in which they are told. */
const CORRECCIONES: readonly ((signos: Signos, base: Base) => Correccion)[] = [
  ({ reposo }, base) => {
    if (!reposo || !base.reposo) return NADA;
    const d = acota(-desvio(reposo, base.reposo, 0.2) * 90, -18, 8);
    const mas = Math.round(reposo - base.reposo);
    return [d, d <= -6 && `el pulso en reposo va ${mas} ppm por encima de lo tuyo`];
  },
  ({ hrv }, base) => {
    if (!hrv || !base.hrv) return NADA;
    const d = acota(desvio(hrv, base.hrv, 0.3) * 40, -12, 8);
    return [d, d <= -5 && 'la variabilidad del pulso está baja'];
  },
  ({ ejercicio }) => {
    const min = ejercicio ?? 0;
    return min > 90 ? [-10, 'ayer entrenaste fuerte'] : [min > 45 ? -4 : 0];
  },
  ({ pasos }) => {
    const n = pasos ?? 0;
    return n > 14_000 ? [-5, 'ayer anduviste mucho'] : [n > 0 && n < 3000 ? -3 : 0];
  },
  ({ sueno }, base) => {
    if (!sueno || !base.sueno) return NADA;
    const d = acota(((sueno - base.sueno) / 60) * 4, -8, 4);
    return [d, d <= -5 && 'has dormido bastante menos de lo que sueles'];
  },
  (_, { regDuracion }) => irregular(regDuracion, 'tus noches duran cosas muy distintas'),
  (_, { regHorario }) => irregular(regHorario, 'te acuestas a horas muy distintas'),
  ({ horaDormir }) => {
    const hora = deNoche(horaDormir ?? 720);
    return hora >= 1470 ? [-5, 'te acostaste pasada la medianoche'] : [hora >= 1410 ? -2 : 0];
  },
  (_, { regActividad }) => [(regActividad ?? 0) > 5000 ? -3 : 0],
];
function irregular(minutos: number | null, razon: string): Correccion {
  const n = minutos ?? 0;
  return n > 90 ? [-6, razon] : [n > 60 ? -3 : 0];
}

/** The app's own score. */
export function energiaDe(signos: Signos, base: Base): PuntuacionEnergia {
  const pasos = [porSueno(signos.sueno), ...CORRECCIONES.map(corrige => corrige(signos, base))];
  const suma = pasos.reduce((total, [puntos]) => total + puntos, 0);
  // No good correction makes up for the missing main sign.
  const valor = redondeoA(acota(suma, 5, signos.sueno ? 100 : 70), 2);
  const razones = pasos.flatMap(([, razon]) => razon || []);
  return {
    valor,
    razon: razones[0] ?? (valor >= 72 ? 'todo en orden' : 'un día normal'),
    razones,
    nivel: valor >= 72 ? 'alta' : valor >= 50 ? 'media' : 'baja',
  };
}

/**
 * What the day's energy does to the minutes of housework. The two scales differ: 55 is "Necesita atención" for
 * Samsung, and a normal day for the app.
 */
export function factorEnergia(
  valor: number | null | undefined,
  { on = false, ajustaCasa = false } = {},
  escala = 'olva',
): number {
  if (!on || !ajustaCasa || valor == null) return 1;
  if (escala === 'samsung') {
    if (valor >= 85) return 1.35;
    if (valor >= 75) return 1.18;
    if (valor >= 60) return 1;
    return valor >= 45 ? 0.8 : 0.6;
  }
  if (valor < 35) return 0.6;
  if (valor < 50) return 0.8;
  if (valor > 85) return 1.35;
  return valor > 72 ? 1.18 : 1;
}
