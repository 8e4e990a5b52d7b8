import type { Plazo } from '../../agenda/ausencias';
import type { Pospuesta, Tarea } from '../../tipos/casa';
import { conParejas } from './cadenas';
import { type EstadoViva, estadoTarea, hechaEl, prioridad } from './estado';

/** What is known of each task: when it was last done, how often, what put it off or set it going. */
export interface Historia {
  ultimaDe: (id: string) => string | null | undefined;
  frecDe: (id: string) => number;
  cadenaDe?: (id: string) => string | null | undefined;
  pospuestaDe?: (id: string) => Pospuesta | null | undefined;
  fuera?: Plazo | null;
  /** Somebody wants it on the very day that it is due. */
  elegidaDe?: (id: string) => boolean;
}

export interface Ordenada {
  t: Tarea;
  e: EstadoViva;
}

/** The tasks awake, the most urgent and important first; between equals, the most overdue. */
export function tareasOrdenadas(
  tareas: readonly Tarea[],
  { ultimaDe, frecDe, hoy, cadenaDe, pospuestaDe, fuera = null }: Historia & { hoy: string },
): Ordenada[] {
  return tareas
    .flatMap(t => {
      const pospuesta = pospuestaDe?.(t.id);
      const e = estadoTarea(t, {
        ultima: ultimaDe(t.id),
        frec: frecDe(t.id),
        hoy,
        cadena: cadenaDe?.(t.id),
        pospuestaHasta: pospuesta?.hasta,
        pospuesta: pospuesta?.veces ?? 0,
        fuera,
      });
      return e.dormida ? [] : [{ t, e, p: prioridad(t, e) }];
    })
    .sort((a, b) => b.p - a.p || a.e.dias - b.e.dias)
    .map(({ t, e }) => ({ t, e }));
}

/** Spends no budget and is never left out: a pet's essentials, making the bed. */
const esFija = (t: Tarea): boolean => !!(t.obligatoria || t.al_despertar);
const minutosDe = (t: Tarea): number => Number(t.minutos) || 0;

/**
 * Fills a day by its rules: what is due, one heavy chore, partners together. Urgent ones pass whatever the room, and
 * so does what another chore left half done: wet washing does not wait. On the day that somebody chose for it a chore
 * passes by all of them.
 */
class Dia {
  private readonly ids = new Set<string>();
  private gorda = false;
  usados = 0;

  constructor(
    private readonly tope: number,
    private readonly elegidaDe: Historia['elegidaDe'],
  ) {}

  pon(t: Tarea) {
    this.ids.add(t.id);
    if (esFija(t)) return;
    this.usados += minutosDe(t);
    this.gorda ||= t.carga === 3;
  }

  cabe({ t, e }: Ordenada): boolean {
    if (e.dias > 0 || e.esperando || this.ids.has(t.id)) return false;
    if (esFija(t) || (!e.dias && this.elegidaDe?.(t.id))) return true;
    if (t.carga === 3 && this.gorda) return false;
    if (e.estado === 'urgente' || t.encadenada) return true;
    return (!t.con || this.ids.has(t.con)) && this.usados + minutosDe(t) <= this.tope;
  }
}

export interface DelDia {
  t: Tarea;
  hecha: boolean;
  /** Only of those still to do. */
  e?: EstadoViva;
}

const MINUTOS = 30;
const MINUTOS_LIBRE = 90;

export const topeDelDia = (libre: boolean, factor = 1): number =>
  Math.round((libre ? MINUTOS_LIBRE : MINUTOS) * factor);

export interface OpcionesDia extends Historia {
  hoy: string;
  libre?: boolean;
  factor?: number;
  /** The day is spent away from home. */
  deViaje?: boolean;
  /** The last time was written to place the due day: it was not done then. */
  movidaDe?: (id: string) => boolean | undefined;
}

/** What the day asks of the house: what was done, and of what is due, what fits. */
export function tareasDeHoy(
  tareas: readonly Tarea[],
  { libre = false, factor = 1, deViaje = false, movidaDe, ...historia }: OpcionesDia,
): DelDia[] {
  const hechas = tareas.filter(({ id }) =>
    hechaEl({ ultima: historia.ultimaDe(id), movida: movidaDe?.(id) }, historia.hoy),
  );
  const lista: DelDia[] = hechas.map(t => ({ t, hecha: true }));
  if (deViaje) return lista;
  const dia = new Dia(topeDelDia(libre, factor), historia.elegidaDe);
  for (const t of hechas) dia.pon(t);
  for (const item of tareasOrdenadas(tareas, historia)) {
    if (!dia.cabe(item)) continue;
    dia.pon(item.t);
    lista.push({ t: item.t, hecha: false, e: item.e });
  }
  return lista.sort((a, b) => Number(!!b.t.al_despertar) - Number(!!a.t.al_despertar));
}

export const presupuestoDe = (
  lista: readonly { t: Tarea }[],
  { libre = false, factor = 1 }: { libre?: boolean; factor?: number } = {},
): { tope: number; usados: number } => ({
  tope: topeDelDia(libre, factor),
  usados: lista.reduce((suma, { t }) => suma + (esFija(t) ? 0 : minutosDe(t)), 0),
});

export interface DiaDeCasa {
  iso: string;
  fuera: boolean;
  tope: number;
  usados: number;
  tareas: (Ordenada & { colgada: boolean })[];
}

/** Where each task due would fit over those days, each placed at most once. */
export function semanaDeCasa(
  tareas: readonly Tarea[],
  {
    dias,
    topeDe = () => MINUTOS,
    estaFueraEn = () => false,
    ...historia
  }: Historia & {
    dias: readonly string[];
    topeDe?: (dia: string) => number;
    estaFueraEn?: (dia: string) => boolean;
  },
): DiaDeCasa[] {
  const colocadas = new Set<string>();
  const sueltas = tareas.filter(t => !esFija(t));
  return dias.map(iso => {
    if (estaFueraEn(iso)) return { iso, fuera: true, tope: 0, usados: 0, tareas: [] };
    const tope = Math.max(0, Math.round(topeDe(iso)) || 0);
    const dia = new Dia(tope, historia.elegidaDe);
    const delDia = tareasOrdenadas(sueltas, { ...historia, hoy: iso }).filter(item => {
      if (colocadas.has(item.t.id) || !dia.cabe(item)) return false;
      dia.pon(item.t);
      colocadas.add(item.t.id);
      return true;
    });
    return {
      iso,
      fuera: false,
      tope,
      usados: dia.usados,
      tareas: conParejas(delDia).map(({ x, colgada }) => ({ ...x, colgada })),
    };
  });
}
