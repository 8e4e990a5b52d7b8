// The sets logged in the gym, and what they say: how much is done, how one gets on, what to lift next.

import { sumaDias } from '../../fechas';
import { enCampo } from '../../formato';
import type { Dosis, EjercicioFuerza, RegistroGim, Serie, SesionGim } from '../../tipos/gimnasio';
import { minutosHora } from './agenda';
import { minutosDeSesion } from './dosis';

const enCuartos = (kg: number): number => Math.round(kg * 4) / 4;

export function apuntarSerie(
  registro: RegistroGim,
  iso: string,
  ejId: string,
  { reps, kg = null, hora = '' }: { reps: unknown; kg?: unknown; hora?: string },
): RegistroGim {
  const carga = kg == null || kg === '' ? Number.NaN : Number(kg);
  const serie: Serie = {
    reps: Math.max(0, Math.round(Number(reps) || 0)),
    kg: Number.isFinite(carga) ? Math.max(0, enCuartos(carga)) : null,
    hora,
  };
  const dia = registro[iso] ?? {};
  return { ...registro, [iso]: { ...dia, [ejId]: { series: [...(dia[ejId]?.series ?? []), serie] } } };
}

export function quitarSerie(registro: RegistroGim, iso: string, ejId: string, indice: number): RegistroGim {
  const { [ejId]: apuntado, ...otros } = registro[iso] ?? {};
  if (!apuntado?.series?.[indice]) return registro;
  const series = apuntado.series.filter((_, i) => i !== indice);
  // In its place: the order of the day stays.
  const dia = series.length ? { ...registro[iso], [ejId]: { series } } : otros;
  const { [iso]: _, ...dias } = registro;
  return Object.keys(dia).length ? { ...registro, [iso]: dia } : dias;
}

/** Minutes before the first set is noted. */
const LA_PRIMERA = 3;

export interface ResumenSesion {
  hechas: number;
  previstas: number;
  volumen: number;
  minutos: number | null;
  /** When the first set was noted. */
  empezo?: string;
  completa: boolean;
}

export function resumenSesion(
  registro: RegistroGim,
  iso: string,
  sesion: SesionGim | null | undefined,
): ResumenSesion {
  const entradas = sesion?.ejercicios ?? [];
  const previstas = entradas.reduce((suma, { series }) => suma + (series?.[0] || 0), 0);
  const ids = [...new Set(entradas.map(({ id }) => id))];
  const series = ids.flatMap(id => registro[iso]?.[id]?.series ?? []);
  const horas = series
    .map(({ hora }) => hora)
    .filter(Boolean)
    .sort();
  const durante = (minutosHora(horas.at(-1)) ?? 0) - (minutosHora(horas[0]) ?? 0);
  return {
    hechas: series.length,
    previstas,
    volumen: series.reduce((suma, { kg, reps }) => suma + (kg ?? 0) * reps, 0),
    minutos: horas.length > 1 ? Math.max(1, durante + LA_PRIMERA) : null,
    ...(horas[0] && { empezo: horas[0] }),
    completa: previstas > 0 && series.length >= previstas,
  };
}

const CUATRO_HORAS = 240;

/** How long today's session was. Sets noted all at once, or over a whole day, do not tell: the plan does. */
export function minutosReales({ minutos, hechas }: ResumenSesion, sesion: SesionGim): number {
  return minutos !== null && minutos - LA_PRIMERA >= hechas && minutos <= CUATRO_HORAS
    ? minutos
    : minutosDeSesion(sesion);
}

export interface DiaDeSeries {
  iso: string;
  series: Serie[];
}

/** The days with sets of an exercise, oldest first. */
export const historialDe = (registro: RegistroGim, ejId: string, antesDe = '9999'): DiaDeSeries[] =>
  Object.keys(registro)
    .filter(iso => iso < antesDe && registro[iso]?.[ejId]?.series?.length)
    .sort()
    .map(iso => ({ iso, series: registro[iso]![ejId]!.series }));

export const ultimaVezDe = (registro: RegistroGim, ejId: string, antesDe = '9999'): DiaDeSeries | null =>
  historialDe(registro, ejId, antesDe).at(-1) ?? null;

export interface Sugerencia {
  sentido: 'subir' | 'bajar' | 'repetir';
  kg: number | null;
  reps: number | null;
  porque: string;
}

const PIERNAS = ['sentadilla', 'bisagra', 'unilateral'];

/** After more days without it one has lost strength, and does not begin with more than the last time. */
const PARON = 28;

/** What to lift next, on the day `hoy`, from what was lifted; null while there is nothing to tell it from. */
export function sugerenciaCarga(
  historial: readonly DiaDeSeries[],
  dosisEj: Partial<Pick<Dosis, 'reps'>> | null | undefined,
  ej: Pick<EjercicioFuerza, 'patron' | 'compuesto'> | null | undefined,
  hoy = '',
): Sugerencia | null {
  const dias = historial.filter(({ series }) => series?.length);
  const ultima = dias.at(-1);
  if (!ultima) return null;
  const [min, max] = dosisEj?.reps ?? [8, 12];
  const carga = Math.max(...ultima.series.map(({ kg }) => kg ?? 0));
  const paso = ej?.compuesto && PIERNAS.includes(ej.patron) ? 5 : 2.5;
  const reps = ultima.series.map(s => s.reps || 0);

  if (reps.length > 1 && reps.every(n => n >= max)) {
    if (hoy && ultima.iso < sumaDias(hoy, -PARON))
      return {
        sentido: 'repetir',
        kg: carga || null,
        reps: null,
        porque: `Llevas más de cuatro semanas sin hacerlo: repite ${carga ? `${enCampo(carga)} kg` : 'lo de la última vez'} antes de subir.`,
      };
    const porque = `La última vez sacaste ${max} o más en todas las series: toca subir`;
    const menos = Math.min(...reps);
    return carga
      ? { sentido: 'subir', kg: carga + paso, reps: null, porque: `${porque} ${enCampo(paso)} kg.` }
      : {
          sentido: 'subir',
          kg: null,
          // Two above the range, unless one did as many already.
          reps: (menos < max + 2 ? max : menos) + 2,
          porque: `${porque} repeticiones o pasar a una variante más difícil.`,
        };
  }
  const floja = ({ series }: DiaDeSeries) => series.some(s => (s.reps || 0) < min);
  if (dias.length > 1 && dias.slice(-2).every(floja))
    return {
      sentido: 'bajar',
      kg: carga ? enCuartos(carga * 0.9) : null,
      reps: null,
      porque: `Dos sesiones sin llegar a ${min}: ${
        carga ? 'baja un 10 % y vuelve' : 'pasa a una variante más fácil y vuelve'
      } a subir desde ahí.`,
    };
  return {
    sentido: 'repetir',
    kg: carga || null,
    reps: null,
    porque: `Repite ${carga ? `${enCampo(carga)} kg` : 'lo de la última vez'} hasta sacar ${max} en todas las series.`,
  };
}

/** What one could lift once (Epley), or the repetitions of a set without load. */
const valorDe = ({ kg, reps }: Serie): number => (kg ? kg * (1 + reps / 30) : reps);
const conCarga = ({ series }: DiaDeSeries): boolean => series.some(({ kg }) => kg);

/** The best set of each day. Sets with load and without it do not compare: only those like the latest day's count. */
export function progresoDe(registro: RegistroGim, ejId: string, desde = ''): [iso: string, valor: number][] {
  const dias = historialDe(registro, ejId).filter(({ iso }) => iso >= desde);
  const ultimo = dias.at(-1);
  const cargado = !!ultimo && conCarga(ultimo);
  return dias
    .filter(dia => conCarga(dia) === cargado)
    .map(({ iso, series }) => {
      const comparables = series.filter(({ kg }) => !!kg === cargado);
      return [iso, Math.round(Math.max(...comparables.map(valorDe)) * 10) / 10];
    });
}
