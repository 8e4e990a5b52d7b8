// Readings by day. A day without one is a gap, never a zero: means, trends and streaks skip it.

import { sumaDias } from '../fechas';
import { esMapa } from '../mapa';
import { compara } from '../orden';
import { redondeoA } from '../redondeo';
import type { DatosSalud, EntrenoHC, Noche, PorDia } from '../tipos/cuidados';

/** A day and its value, null for a gap. */
export type Par<T> = readonly [dia: string, valor: T | null];

/** The `n` days up to the last one, oldest first. */
export const rango = <T>(serie: PorDia<T> | null | undefined, ultimo: string, n: number): Par<T>[] =>
  Array.from({ length: n }, (_, i) => {
    const dia = sumaDias(ultimo, i + 1 - n);
    return [dia, serie?.[dia] ?? null];
  });

export const soloConDato = <T>(pares: readonly Par<T>[]): (readonly [string, T])[] =>
  pares.filter((par): par is readonly [string, T] => par[1] != null);

const esNumero = (valor: unknown): valor is number => typeof valor === 'number' && !Number.isNaN(valor);
const suma = (valores: readonly number[]) => valores.reduce((total, valor) => total + valor, 0);
export const media = (valores: readonly number[]): number | null =>
  valores.length ? suma(valores) / valores.length : null;

export interface Resumen {
  media: number | null;
  min: number | null;
  max: number | null;
  /** How many days have a value. */
  n: number;
  ultimo: number | null;
  suma: number;
}
export function resumen(pares: readonly (Par<number> | number | null)[]): Resumen {
  const valores = pares.map(par => (Array.isArray(par) ? par[1] : par)).filter(esNumero);
  return {
    media: media(valores),
    min: valores.length ? Math.min(...valores) : null,
    max: valores.length ? Math.max(...valores) : null,
    n: valores.length,
    ultimo: valores.at(-1) ?? null,
    suma: suma(valores),
  };
}

const SEMANA = 7 * 86_400_000;

/** Units a week; null with fewer than four values. The means of both halves: two stray readings make no trend. */
export function tendencia(pares: readonly Par<number>[]): number | null {
  const llenos = soloConDato(pares);
  if (llenos.length < 4) return null;
  const mitad = Math.floor(llenos.length / 2);
  const medias = [llenos.slice(0, mitad), llenos.slice(mitad)].map(parte => media(parte.map(par => par[1]))!);
  const semanas = (Date.parse(llenos.at(-1)![0]) - Date.parse(llenos[0]![0])) / SEMANA;
  return (medias[1]! - medias[0]!) / Math.max(semanas / 2, 1 / 7);
}

/** How far the values stray from their mean; null with fewer than five. */
export function desviacion(valores: readonly number[]): number | null {
  if (valores.length < 5) return null;
  const centro = media(valores)!;
  return Math.sqrt(media(valores.map(valor => (valor - centro) ** 2))!);
}
export const regularidad = (pares: readonly Par<number>[]): number | null =>
  desviacion(soloConDato(pares).map(par => par[1]));

/** Days in a row, back from the last one, that reach the threshold. */
export function racha(pares: readonly Par<number>[], umbral: number): number {
  const corta = pares.findLastIndex(([, valor]) => !(esNumero(valor) && valor >= umbral));
  return pares.length - 1 - corta;
}

export interface GrupoEntrenos {
  tipo: string;
  veces: number;
  min: number;
  kcal: number;
  km: number;
}
/** The workouts between two days by type, most minutes first. */
export function porTipo(entrenos: readonly EntrenoHC[] = [], desde: string, hasta: string): GrupoEntrenos[] {
  const grupos = new Map<string, GrupoEntrenos>();
  for (const { dia, tipo: nombre, min, kcal, km } of entrenos) {
    if (dia < desde || dia > hasta) continue;
    const tipo = nombre || 'Ejercicio';
    const grupo = grupos.get(tipo) ?? { tipo, veces: 0, min: 0, kcal: 0, km: 0 };
    grupo.veces++;
    grupo.min += min || 0;
    grupo.kcal += kcal || 0;
    grupo.km += km || 0;
    grupos.set(tipo, grupo);
  }
  return [...grupos.values()].sort((a, b) => b.min - a.min);
}

export interface Fase {
  id: 'profundo' | 'rem' | 'ligero';
  et: string;
  min: number;
  pct: number;
}
export interface Fases {
  total: number;
  tramos: Fase[];
  despierto: number;
}
/** What a night was made of; null without minutes asleep. */
export function fases(noche: Noche | null | undefined): Fases | null {
  const total = noche?.min ?? 0;
  if (!noche || !(total > 0)) return null;
  const profundo = Math.max(0, noche.profundo ?? 0);
  const rem = Math.max(0, noche.rem ?? 0);
  const todas = [
    { id: 'profundo', et: 'Profundo', min: profundo },
    { id: 'rem', et: 'REM', min: rem },
    { id: 'ligero', et: 'Ligero', min: Math.max(0, total - profundo - rem) },
  ] as const;
  return {
    total,
    tramos: todas
      .filter(({ min }) => min > 0)
      .map(fase => ({ ...fase, pct: redondeoA((fase.min / total) * 100, 1) })),
    despierto: Math.max(0, noche.despierto ?? 0),
  };
}

/** Read again, a workout replaces itself, also under the clock of another place. */
function fundirEntrenos(guardados: readonly EntrenoHC[], nuevos: readonly EntrenoHC[]): EntrenoHC[] {
  const clave = ({ dia, hora }: EntrenoHC) => `${dia}|${hora}`;
  const claves = new Set(nuevos.map(clave));
  const inicios = new Set(nuevos.map(({ inicio }) => inicio));
  const quedan = guardados.filter(e => !claves.has(clave(e)) && !(e.inicio && inicios.has(e.inicio)));
  return [...quedan, ...nuevos].sort((a, b) => compara(clave(a), clave(b)));
}

/**
 * The history with what was read now. Each type of record is read as far back as it makes sense, so the days that a
 * read does not reach stay, up to the day of the cut.
 */
export function fundirHistorico(
  guardado: DatosSalud | null | undefined,
  nuevo: DatosSalud | null | undefined,
  corte = '',
): DatosSalud | null {
  if (!guardado || !nuevo) return nuevo ?? guardado ?? null;
  const antes = guardado as unknown as Record<string, unknown>;
  const funde = ([clave, valor]: [string, unknown]) => {
    const viejo = antes[clave];
    if (Array.isArray(valor) && Array.isArray(viejo))
      return [clave, fundirEntrenos(viejo, valor).filter(({ dia }) => !dia || dia >= corte)];
    if (!esMapa(valor) || !esMapa(viejo)) return [clave, valor];
    return [
      clave,
      Object.fromEntries(Object.entries({ ...viejo, ...valor }).filter(([dia]) => dia >= corte)),
    ];
  };
  return Object.fromEntries(Object.entries({ ...guardado, ...nuevo }).map(funde)) as unknown as DatosSalud;
}
