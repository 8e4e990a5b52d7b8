import { minuscula } from '../../formato';
import type { Destino, Temporizador, TiemposPaso } from '../../tipos/casa';
import type { HuecoId, Plan } from '../../tipos/comida';

export const ID_NOTIF_DESDE = 30;
/** Not included. */
export const ID_NOTIF_HASTA = 50;
export const TOPE = ID_NOTIF_HASTA - ID_NOTIF_DESDE;
export const CANAL = 'olva-cocina';

const MINUTO = 60_000;
const GRACIA = 3_600_000;

const minutos = (n: unknown): number => (Number.isFinite(Number(n)) ? Number(n) : 0);
const ms = (n: unknown): number => Math.round(minutos(n) * MINUTO);
const esCuenta = (t: Temporizador | null | undefined): t is Temporizador => t?.tipo === 'cuenta';

/** Null when there are already as many as fit. */
export function nuevo({
  lista = [],
  min = 0,
  etiqueta = '',
  plato = '',
  paso = null,
  ir = null,
  tipo = 'cuenta',
  ahora,
}: {
  lista?: readonly Temporizador[];
  min?: number;
  etiqueta?: string | null;
  plato?: string | null;
  paso?: string | null;
  ir?: Destino | null;
  tipo?: string;
  ahora: number;
}): Temporizador | null {
  const usados = new Set(lista.map(({ id }) => id));
  let id = 1;
  while (usados.has(id)) id++;
  if (id > TOPE) return null;
  const dura = Math.max(0, minutos(min));
  return {
    id,
    tipo: tipo === 'crono' ? 'crono' : 'cuenta',
    fin: tipo === 'crono' ? null : ahora + ms(dura),
    inicio: ahora,
    min: dura,
    etiqueta: etiqueta?.trim() || 'Temporizador',
    plato: plato?.trim() ?? '',
    paso: paso || null,
    ir: ir || null,
    avisado: false,
  };
}

/** Milliseconds left, negative once expired; of a stopwatch, those gone by. */
export const restante = (t: Temporizador, ahora: number): number =>
  t.tipo === 'crono' ? ahora - t.inicio : (t.fin ?? 0) - ahora;

export const vencido = (t: Temporizador, ahora: number): boolean => esCuenta(t) && !!t.fin && t.fin <= ahora;

/** "8:12", "1:02:30"; never below "0:00". */
export function formato(tiempo: number): string {
  const s = Math.max(0, Math.floor(tiempo / 1000));
  const dos = (n: number) => String(n).padStart(2, '0');
  const [h, m] = [Math.floor(s / 3600), Math.floor((s % 3600) / 60)];
  return h ? `${h}:${dos(m)}:${dos(s % 60)}` : `${m}:${dos(s % 60)}`;
}

/** The expired ones first, which ask for somebody; then by end; stopwatches last. */
export function ordenados(lista: readonly Temporizador[], ahora: number): Temporizador[] {
  const peso = (t: Temporizador) => (vencido(t, ahora) ? 0 : esCuenta(t) ? 1 : 2);
  return lista.toSorted((a, b) => peso(a) - peso(b) || (a.fin ?? 0) - (b.fin ?? 0) || a.id - b.id);
}
export const elQueAntesAcaba = (lista: readonly Temporizador[], ahora: number): Temporizador | null =>
  ordenados(lista, ahora)[0] ?? null;

type Quiza = Temporizador | null | undefined;

/** More minutes, counted from now once expired; it can ring again. */
export const masMinutos = <T extends Quiza>(t: T, n: number, ahora: number): T =>
  esCuenta(t) ? { ...t, fin: Math.max(t.fin ?? 0, ahora) + ms(minutos(n) || 1), avisado: false } : t;

export function ajustar<T extends Quiza>(t: T, n: number, ahora: number): T {
  if (!esCuenta(t)) return t;
  const d = ms(n);
  if (d >= 0) return masMinutos(t, n, ahora);
  return { ...t, fin: Math.max(ahora, (t.fin ?? ahora) + d), avisado: false };
}

/** Makes it last that many minutes in all; those already gone by are spent. */
export const durar = <T extends Quiza>(t: T, total: number, ahora: number): T =>
  esCuenta(t) && minutos(total) > 0
    ? { ...t, fin: Math.max(ahora, (t.inicio || ahora) + ms(total)), avisado: false }
    : t;

export const totalMin = (t: Temporizador): number =>
  esCuenta(t) && t.fin ? Math.max(0, Math.round((t.fin - t.inicio) / MINUTO)) : 0;

export const idPasoReceta = (receta: string, indice: number): string => `r:${receta}#${indice}`;

/**
 * Under which key the time of a step is remembered: the recipe's sheet and the session name the same step in
 * two ways, and every batch is the same step. A dish made ahead goes by its slot: the plan knows its recipe.
 */
export function claveDeTiempo(paso: string | null | undefined, plan: Plan = {}): string | null {
  if (!paso) return null;
  if (paso.startsWith('r:')) return paso;
  const [, de = '', indice] = /^(.+)#\d+#(\d+)$/.exec(paso) ?? [];
  if (!de || de === 'horno' || de === 'cola') return paso;
  const [iso = '', hueco] = de.split('|');
  return `r:${plan[iso]?.[hueco as HuecoId]?.r ?? de}#${indice}`;
}

/** The minutes a step starts with: those the user chose, else its own. */
export function minutosDePaso(
  paso: string | null | undefined,
  min: number,
  tiempos: TiemposPaso | null | undefined,
  plan?: Plan,
): number {
  const clave = claveDeTiempo(paso, plan);
  const guardado = clave && tiempos && Object.hasOwn(tiempos, clave) ? Number(tiempos[clave]) : 0;
  return guardado > 0 ? guardado : min;
}

/** Without the countdowns that ended over an hour ago; the same list when there are none. */
export function sanear(lista: Temporizador[], ahora: number): Temporizador[] {
  const quedan = lista.filter(t => !esCuenta(t) || ahora - (t.fin ?? 0) <= GRACIA);
  return quedan.length === lista.length ? lista : quedan;
}

export function frase(t: Pick<Temporizador, 'plato' | 'etiqueta'>): string {
  const sujeto = t.plato || t.etiqueta || 'el temporizador';
  return `Ya está: ${minuscula(sujeto)}`;
}

export const idNotificacion = (t: Pick<Temporizador, 'id'>): number => ID_NOTIF_DESDE + (t.id || 1) - 1;
export const esIdDeTemporizador = (id: number): boolean => id >= ID_NOTIF_DESDE && id < ID_NOTIF_HASTA;

/** The phone's alarm for a countdown; null for a stopwatch. */
export function notificacionDe(t: Temporizador, { canal = CANAL }: { canal?: string } = {}) {
  if (!esCuenta(t) || !t.fin) return null;
  return {
    id: idNotificacion(t),
    title: t.plato || t.etiqueta || 'Temporizador',
    body: t.plato ? t.etiqueta : '',
    schedule: { at: new Date(t.fin), allowWhileIdle: true },
    channelId: canal,
    group: CANAL,
    actionTypeId: 'TEMPORIZADOR',
    extra: {
      tipo: 'temporizador',
      temp: t.id,
      // Ids are given out again: this tells whose notice it is.
      inicio: t.inicio,
      clave: `temp:${t.id}`,
      luegoMin: 1,
      ...(t.ir ? { ir: t.ir } : {}),
    },
  };
}
