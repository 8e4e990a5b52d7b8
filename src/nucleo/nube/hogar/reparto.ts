// Who carries how much of the housework, in minutes: what each owns, what each has done, and a proposal for what nobody
// owns. Nothing known is null, never zero.

import { compara } from '../../orden';
import type { Tarea } from '../../tipos/casa';

type Minutada = Pick<Tarea, 'id' | 'minutos'>;
/** Member → figure. */
export type PorUid = Record<string, number>;
/** Task → day → who did it. */
export type HechasPor = Readonly<Record<string, Readonly<Record<string, string>>>>;
type Duenios = Readonly<Record<string, string | undefined>>;

const minutosDe = ({ minutos }: Minutada): number => Number(minutos) || 0;
const cadaUno = (uids: readonly string[], cuanto: (uid: string, i: number) => number): PorUid =>
  Object.fromEntries(uids.map((uid, i) => [uid, cuanto(uid, i)]));
const suma = (porUid: PorUid, uid: string, n: number) => {
  porUid[uid] = (porUid[uid] ?? 0) + n;
};

/** The part of the whole that falls to each; whoever has none agreed takes the average of the others. */
export function pesosDe(partes: PorUid | null | undefined, uids: readonly string[]): PorUid {
  const personas = uids.filter(Boolean);
  const valida = (uid: string) => {
    const parte = partes?.[uid];
    return Number.isFinite(parte) && parte! > 0 ? parte! : null;
  };
  const dadas = personas.map(valida).filter(parte => parte !== null);
  const media = dadas.length ? dadas.reduce((a, b) => a + b, 0) / dadas.length : 1;
  const total = personas.reduce((acc, uid) => acc + (valida(uid) ?? media), 0);
  return cadaUno(personas, uid => (valida(uid) ?? media) / total);
}

/** Whole percentages that add up to 100. */
export function porcentajes(partes: PorUid | null | undefined, uids: readonly string[]): PorUid {
  const pesos = Object.entries(pesosDe(partes, uids)).map(([uid, peso]) => ({ uid, cien: peso * 100 }));
  const enteros = cadaUno(
    pesos.map(({ uid }) => uid),
    (_, i) => Math.floor(pesos[i]!.cien + 1e-9),
  );
  const faltan = 100 - Object.values(enteros).reduce((a, b) => a + b, 0);
  const resto = ({ cien, uid }: (typeof pesos)[number]) => cien - enteros[uid]!;
  const porResto = pesos.toSorted((a, b) => {
    const dif = resto(b) - resto(a);
    return Math.abs(dif) < 1e-9 ? 0 : dif;
  });
  for (const { uid } of porResto.slice(0, faltan)) suma(enteros, uid, 1);
  return enteros;
}

export function aPartesIguales(partes: PorUid | null | undefined, uids: readonly string[]): boolean {
  const pesos = Object.values(pesosDe(partes, uids));
  return pesos.every(peso => Math.abs(peso - pesos[0]!) < 1e-9);
}

export interface Carga {
  porUid: PorUid;
  sinDuenio: number;
}

/** The minutes that each owns; null while no task has an owner of the home. */
export function cargaPorPersona(
  tareas: readonly Minutada[],
  asignaciones: Duenios,
  uids: readonly string[],
): Carga | null {
  const carga: Carga = { porUid: cadaUno(uids, () => 0), sinDuenio: 0 };
  let conDuenio = 0;
  for (const tarea of tareas) {
    const uid = asignaciones[tarea.id];
    if (!uid || !uids.includes(uid)) carga.sinDuenio += minutosDe(tarea);
    else {
      suma(carga.porUid, uid, minutosDe(tarea));
      conDuenio++;
    }
  }
  return uids.length < 2 || !conDuenio ? null : carga;
}

export interface Balance extends Carga {
  /** Minutes above what falls to each, or below. */
  desvio: PorUid;
  /** Between whoever carries most and whoever carries least. */
  diferencia: number;
}

export function balance(carga: Carga | null, partes?: PorUid | null): Balance | null {
  const minutos = Object.values(carga?.porUid ?? {});
  const total = minutos.reduce((a, b) => a + b, 0);
  if (!carga || minutos.length < 2 || !total) return null;
  const uids = Object.keys(carga.porUid);
  const pesos = pesosDe(partes, uids);
  return {
    ...carga,
    desvio: cadaUno(uids, uid => Math.round(carga.porUid[uid]! - total * pesos[uid]!) + 0),
    diferencia: Math.max(...minutos) - Math.min(...minutos),
  };
}

export interface OpcionesReparto {
  asignaciones: Duenios;
  /** Who is away. */
  fuera?: readonly string[];
  /** Minutes that each has done of late: they count as carried. */
  compensa?: PorUid | null;
  partes?: PorUid | null;
}

/** The tasks that nobody of the home owns, the longest first, each to whoever carries least for their part. */
export function sugerirReparto(
  tareas: readonly Minutada[],
  uids: readonly string[],
  { asignaciones, fuera = [], compensa, partes }: OpcionesReparto,
): Record<string, string> | null {
  const personas = uids.filter(uid => uid && !fuera.includes(uid));
  const tieneDuenio = ({ id }: Minutada) => uids.includes(asignaciones[id] || '');
  const sueltas = tareas.filter(tarea => tarea.id && !tieneDuenio(tarea));
  if (personas.length < 2 || !sueltas.length) return null;
  const pesos = pesosDe(partes, personas);
  const lleva = cadaUno(personas, uid => compensa?.[uid] ?? 0);
  for (const tarea of tareas) {
    const uid = asignaciones[tarea.id];
    if (uid && personas.includes(uid)) suma(lleva, uid, minutosDe(tarea));
  }
  const cuanto = (uid: string) => lleva[uid]! / pesos[uid]!;
  return Object.fromEntries(
    sueltas
      .toSorted((a, b) => minutosDe(b) - minutosDe(a))
      .map(tarea => {
        const uid = personas.reduce((menos, una) => (cuanto(una) < cuanto(menos) - 1e-9 ? una : menos));
        suma(lleva, uid, minutosDe(tarea));
        return [tarea.id, uid];
      }),
  );
}

/** The minutes that each has done between two days, both included; null for a home of one. */
export function minutosHechos(
  tareas: readonly Minutada[],
  hechasPor: HechasPor,
  uids: readonly string[],
  { desde, hasta }: { desde: string; hasta: string },
): PorUid | null {
  if (uids.length < 2) return null;
  const hechos = cadaUno(uids, () => 0);
  for (const tarea of tareas)
    for (const [dia, uid] of Object.entries(hechasPor[tarea.id] ?? {}))
      if (dia >= desde && dia <= hasta && uids.includes(uid)) suma(hechos, uid, minutosDe(tarea));
  return hechos;
}

/** As many days as a task keeps of its own. */
const DIAS_GUARDADOS = 12;

/** Notes who did a task on a day. */
export function apuntaQuien(hechasPor: HechasPor, id: string, iso: string, uid: string): HechasPor {
  if (!id || !iso || !uid) return hechasPor;
  const dias = Object.entries({ ...hechasPor[id], [iso]: uid }).sort(([a], [b]) => compara(b, a));
  return { ...hechasPor, [id]: Object.fromEntries(dias.slice(0, DIAS_GUARDADOS)) };
}

export function quitaQuien(hechasPor: HechasPor, id: string, iso: string): HechasPor {
  if (!hechasPor[id]?.[iso]) return hechasPor;
  const { [iso]: _, ...dias } = hechasPor[id];
  const { [id]: __, ...demas } = hechasPor;
  return Object.keys(dias).length ? { ...demas, [id]: dias } : demas;
}
