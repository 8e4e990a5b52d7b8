// Twigs: what each member does for the home beyond their part, and what they spend it on. Only entries are kept, and
// each has a key that follows from what it tells: two phones never write the same one twice.

import { sumaDias } from '../fechas';
import { compara } from '../orden';
import type { Tarea } from '../tipos/casa';
import type { ApunteRamita } from '../tipos/hogar';
import { type HechasPor, minutosHechos, type PorUid } from './hogar/reparto';

/** No more are earned in a day, nor lost at once: a Saturday of deep cleaning would decide the month. */
export const TOPE_DIA = 5;
const MINUTOS_POR_RAMITA = 10;

export interface Canje {
  id: string;
  nombre: string;
  de: string;
  coste: number;
  icono: string;
}

/** How a task stood on a day that is over. */
export interface EstadoPasado {
  id: string;
  estado: string;
  vence: string | null;
  hecha: boolean;
}

type Minutada = Pick<Tarea, 'id' | 'minutos'>;
type Duenios = Readonly<Record<string, string | undefined>>;

/** A twig for each ten minutes above the average of the day; null when nobody is known to have done anything. */
export function ganadasDelDia(
  tareas: readonly Minutada[],
  hechasPor: HechasPor,
  iso: string,
  uids: readonly string[],
): PorUid | null {
  const personas = uids.filter(Boolean);
  const minutos = iso ? minutosHechos(tareas, hechasPor, personas, { desde: iso, hasta: iso }) : null;
  const total = Object.values(minutos ?? {}).reduce((a, b) => a + b, 0);
  if (!minutos || !total) return null;
  const ramitas = (hechos: number) => Math.round((hechos - total / personas.length) / MINUTOS_POR_RAMITA);
  return Object.fromEntries(
    personas.map(uid => [uid, Math.min(TOPE_DIA, Math.max(0, ramitas(minutos[uid]!)))]),
  );
}

/** The tasks of a member that stayed undone that day, long overdue. */
export const caidasDelDia = (
  estados: readonly EstadoPasado[],
  asignaciones: Duenios,
  iso: string,
  uid: string,
): { tareaId: string; vence: string }[] =>
  !uid || !iso
    ? []
    : estados.flatMap(({ id, estado, vence, hecha }) =>
        asignaciones[id] === uid && estado === 'urgente' && vence && !hecha ? [{ tareaId: id, vence }] : [],
      );

export interface Liquidacion {
  tareas: readonly Minutada[];
  hechasPor: HechasPor;
  estadosDe: (iso: string) => readonly EstadoPasado[];
  asignaciones: Duenios;
  uids: readonly string[];
  /** Whose twigs are settled: nobody else's. */
  uid: string;
  hoy: string;
  /** How far it looks back. */
  dias?: number;
}

/** The entries with those of the days that are over and were not settled yet; the same list when there are none. */
export function liquidar(
  apuntes: readonly ApunteRamita[],
  { tareas, hechasPor, estadosDe, asignaciones, uids, uid, hoy, dias = 7 }: Liquidacion,
): readonly ApunteRamita[] {
  if (!uid || !hoy || uids.filter(Boolean).length < 2) return apuntes;
  const sabidas = new Set(apuntes.map(({ id }) => id));
  const nuevas: ApunteRamita[] = [];
  const apunta = (apunte: ApunteRamita): boolean => {
    if (sabidas.has(apunte.id)) return false;
    sabidas.add(apunte.id);
    nuevas.push(apunte);
    return true;
  };
  for (let atras = dias; atras > 0; atras--) {
    const iso = sumaDias(hoy, -atras);
    const n = ganadasDelDia(tareas, hechasPor, iso, uids)?.[uid] ?? 0;
    if (n > 0) apunta({ id: `exceso|${iso}|${uid}`, iso, uid, n, por: 'exceso' });
    let caidas = 0;
    for (const { tareaId, vence } of caidasDelDia(estadosDe(iso), asignaciones, iso, uid)) {
      if (caidas === TOPE_DIA) break;
      const id = `caida|${tareaId}|${vence}|${uid}`;
      if (apunta({ id, iso, uid, n: -1, por: 'caida', que: tareaId })) caidas++;
    }
  }
  return nuevas.length ? [...apuntes, ...nuevas] : apuntes;
}

const saldoDe = (apuntes: readonly ApunteRamita[], uid: string): number =>
  apuntes.reduce((total, apunte) => total + (apunte.uid === uid ? apunte.n : 0), 0);

/** What each has left; null for a home of one. */
export function saldos(apuntes: readonly ApunteRamita[], uids: readonly string[]): PorUid | null {
  if (uids.length < 2) return null;
  return Object.fromEntries(uids.map(uid => [uid, saldoDe(apuntes, uid)]));
}

/** What a member spends on a redemption; null when it is more than they have. */
export function canjear(
  apuntes: readonly ApunteRamita[],
  uid: string,
  canje: Pick<Canje, 'id' | 'coste'> | undefined,
  iso: string,
  azar: () => number,
): ApunteRamita | null {
  const coste = Math.trunc(canje?.coste ?? 0);
  if (!canje || !uid || !iso || !(coste > 0)) return null;
  if (saldoDe(apuntes, uid) < coste) return null;
  const id = `canje|${iso}|${uid}|${Math.trunc(azar() * 1_000_000).toString(36)}`;
  return { id, iso, uid, n: -coste, por: 'canje', que: canje.id };
}

/** The latest entries. */
export const resumen = (apuntes: readonly ApunteRamita[], { n = 20 } = {}): ApunteRamita[] =>
  apuntes
    .filter(({ iso }) => iso)
    .toSorted((a, b) => compara(b.iso, a.iso) || compara(b.id, a.id))
    .slice(0, n);
