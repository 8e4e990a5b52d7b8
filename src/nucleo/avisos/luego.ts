// What was put off, and what has already rung.

import type { AvisoSonado } from '../tipos/hogar';
import { familiaDe } from './familias';

/** The key of a notice, the same however often the queue is built → the instant at which it rings again. */
export type Luego = Readonly<Record<string, number>>;

const DIA = 86_400_000;

/** Without what was put off until more than a day ago; the same map when there is nothing to drop. */
export function podarLuego(luego: Luego = {}, ahora = Date.now()): Luego {
  const vivos = Object.entries(luego).filter(([, cuando]) => Number(cuando) > ahora - DIA);
  return vivos.length === Object.keys(luego).length ? luego : Object.fromEntries(vivos);
}

/** When a notice rings: never before its time. */
export function luegoDe<T extends Date | null>(luego: Luego | undefined, clave: string, at: T): T | Date {
  const cuando = Number(luego?.[clave]);
  return at && cuando > at.getTime() ? new Date(cuando) : at;
}

const MEMORIA = 90 * DIA;

/**
 * What rings only once, with the instant of each. Those that rang are remembered for 90 days; one still ahead that is
 * not among those that wait now has lost its reason.
 */
export function recordarUnicos(
  antes: Readonly<Record<string, number>> = {},
  esperan: Readonly<Record<string, number>>,
  ahora = Date.now(),
): Record<string, number> {
  const sonados = Object.entries(antes).filter(([, at]) => at <= ahora && at > ahora - MEMORIA);
  return { ...Object.fromEntries(sonados), ...esperan };
}

type Programado = Partial<Pick<AvisoSonado, 'title' | 'body'>> & { id: number; at?: Date | number | null };

/**
 * The notices that have rung, newest first. The phone keeps no such list: what waited in it and whose time has passed
 * did ring. The same list when nothing comes new.
 */
export function registrar(
  ultimos: readonly AvisoSonado[] = [],
  programados: readonly Programado[],
  ahora: Date | number = Date.now(),
  tope = 30,
): readonly AvisoSonado[] {
  const vistos = new Set(ultimos.map(({ id, at }) => `${id}|${at}`));
  const nuevos = programados.flatMap(({ id, title = '', body = '', at }) => {
    const cuando = Number(at ?? 0);
    const clave = `${id}|${cuando}`;
    if (!cuando || cuando > Number(ahora) || vistos.has(clave)) return [];
    vistos.add(clave);
    return [{ id, title, body, at: cuando, familia: familiaDe(id) }];
  });
  if (!nuevos.length) return ultimos;
  return [...ultimos, ...nuevos].sort((a, b) => b.at - a.at).slice(0, tope);
}
