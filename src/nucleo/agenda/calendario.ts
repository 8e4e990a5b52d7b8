// Google events in the app's own shape, and what they do to a day. They are only read, and a busy day only
// ever lowers what is asked of it: an empty calendar means that nothing was written down.

import { aISOEn, enMinutos, horaEn, sumaDias, zonaActiva } from '../fechas';
import { deXml } from '../ficheros/referencias';
import { cuantos } from '../formato';
import { compara } from '../orden';
import { redondeoA } from '../redondeo';
import type { EventoCal } from '../tipos/casa';

/** The bands in which an event gets in the way of a meal, in minutes after midnight. */
export const FRANJAS = { comida: [810, 960], cena: [1260, 1410] } as const;
type HuecoConFranja = keyof typeof FRANJAS;

export const SUELTO = 180;
export const LLENO = 300;
export const TOPE_DESCARGA = 0.65;
export const SUELO_COCINA = 10;
export const VENTANA_DIAS = 35;
export const VENTANA_CUMPLES = 366;

const SIN_FIN = 60;
const DIA_ENTERO = 1440;

interface MomentoGoogle {
  date?: string;
  dateTime?: string;
}

/** The fields read of an event as Google gives it. */
export interface EventoGoogle {
  id?: string;
  status?: string;
  attendees?: { self?: boolean; responseStatus?: string }[];
  summary?: string;
  eventType?: string;
  birthdayProperties?: { type?: string };
  transparency?: string;
  location?: string;
  description?: string;
  start?: MomentoGoogle;
  end?: MomentoGoogle;
}

const masTarde = (a: string, b: string): string => (a > b ? a : b);
export const ultimoDia = (ev: EventoCal): string => ev.hastaDia || ev.fecha;
const positivo = (n: number | null | undefined): number => (Number.isFinite(n) ? Math.max(0, n!) : 0);

export function enMadrid(
  instante: string | null | undefined,
  zona = zonaActiva(),
): { fecha: string; hora: string; ms: number } | null {
  const ms = Date.parse(instante ?? '');
  return Number.isNaN(ms) ? null : { fecha: aISOEn(ms, zona), hora: horaEn(ms, zona), ms };
}

function horarioEn(inicioMs: number, finMs: number | null, zona: string) {
  const fecha = aISOEn(inicioMs, zona);
  const hastaDia = finMs === null ? fecha : aISOEn(finMs, zona);
  return {
    fecha,
    hora: horaEn(inicioMs, zona),
    hasta: finMs !== null && hastaDia === fecha ? horaEn(finMs, zona) : null,
    hastaDia: masTarde(fecha, hastaDia),
  };
}

/** The events with their days and hours told in that zone. */
export const enZona = (eventos: readonly EventoCal[], zona = zonaActiva()): EventoCal[] =>
  eventos.map(ev =>
    !ev || ev.todoElDia || typeof ev.inicioMs !== 'number'
      ? ev
      : { ...ev, ...horarioEn(ev.inicioMs, ev.finMs ?? null, zona) },
  );

const QUE_SEPARA = /<(?:\/?(?:p|div|li|ul|ol|h\d)|br)\b[^>]*>/gi;

/** Google writes its descriptions with the markup of a page. */
const sinMarcado = (texto: string): string =>
  deXml(
    texto
      .replace(QUE_SEPARA, ' ')
      .replace(/<\/?[a-z][^>]*>/gi, '')
      .replaceAll('&nbsp;', ' '),
  ).replace(/\s+/g, ' ');

/** Outlook says so in the title, and goes on sending it. */
const ANULADO = /^(?:cancelad[oa]|anulad[oa]|cancell?ed):/i;

/** Null for what is not to be shown: cancelled, declined or without a start. */
export function normalizar(item: EventoGoogle | null | undefined, cal = ''): EventoCal | null {
  if (!item || item.status === 'cancelled' || item.eventType === 'workingLocation') return null;
  if (ANULADO.test(item.summary ?? '')) return null;
  if (item.attendees?.some(a => a.self && a.responseStatus === 'declined')) return null;
  // Among the birthdays Google keeps one's own, and the anniversaries of one's contacts.
  const { type: deQue = 'birthday' } = item.birthdayProperties ?? {};
  const comun = {
    id: `g:${item.id}`,
    cal,
    que: item.summary?.trim() || '(sin título)',
    google: true as const,
    tipoEvento: (deQue === 'birthday' && item.eventType) || 'default',
    ...(item.birthdayProperties && deQue === 'birthday' ? { cumple: true as const } : {}),
    nota: (item.location || sinMarcado(item.description ?? '')).trim().slice(0, 140),
  };
  const dia = item.start?.date;
  if (dia) {
    // Google's last day is the one after.
    const hastaDia = item.end?.date ? masTarde(dia, sumaDias(item.end.date, -1)) : dia;
    return { ...comun, fecha: dia, hastaDia, todoElDia: true };
  }
  const { dateTime: de = '' } = item.start ?? {};
  const { dateTime: a = '' } = item.end ?? {};
  const inicioMs = enMadrid(de)?.ms;
  if (inicioMs === undefined) return null;
  // From midnight to midnight, by the clock of its calendar, are whole days: so is being out of office written.
  if (a > de && [de, a].every(momento => momento.slice(11, 16) === '00:00'))
    return { ...comun, fecha: de.slice(0, 10), hastaDia: sumaDias(a.slice(0, 10), -1), todoElDia: true };
  const finMs = enMadrid(a)?.ms ?? null;
  return {
    ...comun,
    ...horarioEn(inicioMs, finMs, zonaActiva()),
    todoElDia: false,
    inicioMs,
    finMs,
    // What Google takes from an e-mail is marked so, too, and nobody said it.
    ...(item.transparency === 'transparent' && item.eventType !== 'fromGmail'
      ? { disponible: true as const }
      : {}),
  };
}

export const normalizarTodos = (items: readonly EventoGoogle[], cal = ''): EventoCal[] =>
  items.map(item => normalizar(item, cal)).filter(ev => ev !== null);

/** An event comes once per calendar that holds it, at times under another id. */
export function unicos(eventos: readonly EventoCal[]): EventoCal[] {
  const vistos = new Set<string>();
  // Marked as free in one of them only, it takes its time.
  const ocupanAntes = eventos.toSorted((a, b) => Number(!!a?.disponible) - Number(!!b?.disponible));
  return ocupanAntes.filter(ev => {
    if (!ev) return false;
    const titulo = (ev.que ?? '').trim().toLowerCase();
    const firma = `${titulo}|${ev.fecha}|${ev.todoElDia ? 'dia' : (ev.hora ?? '')}`;
    const id = `id:${ev.id}`;
    if (vistos.has(id) || vistos.has(firma)) return false;
    vistos.add(id).add(firma);
    return true;
  });
}

/** The hour at which what began on an earlier day ends on that one; null when it goes on, or nobody said. */
const acabaEn = (ev: EventoCal, dia: string): string | null =>
  dia > ev.fecha && dia === ultimoDia(ev) && typeof ev.finMs === 'number'
    ? horaEn(ev.finMs, zonaActiva())
    : null;

/** What ends before this hour belongs to the night before. */
const AMANECE = '05:00';

/** The events of a day by hour; on its later days an event begins at none. */
export const expandir = (eventos: readonly EventoCal[], dia: string): EventoCal[] =>
  eventos
    .filter(
      ev => ev?.fecha && ev.fecha <= dia && dia <= ultimoDia(ev) && (acabaEn(ev, dia) ?? AMANECE) >= AMANECE,
    )
    .map(ev =>
      ev.fecha === dia ? ev : { ...ev, hora: null, hasta: acabaEn(ev, dia), continua: true as const },
    )
    .sort((a, b) => compara(a.hora ?? '', b.hora ?? ''));

/** Start and end within that day; without an end, an hour. Null when the event takes no time of it. */
function tramoDe(ev: EventoCal, dia: string): [number, number] | null {
  if (!ev?.fecha || ev.todoElDia || ev.disponible || dia < ev.fecha || dia > ultimoDia(ev)) return null;
  const desde = dia === ev.fecha && ev.hora ? enMinutos(ev.hora) : 0;
  if (dia !== ultimoDia(ev)) return [desde, DIA_ENTERO];
  return [desde, ev.hasta ? enMinutos(ev.hasta) : desde + SIN_FIN];
}

export function minutosDe(ev: EventoCal, dia: string): number {
  const tramo = tramoDe(ev, dia);
  return tramo ? Math.max(0, Math.min(tramo[1], DIA_ENTERO) - tramo[0]) : 0;
}

/** Two meetings at the same hour count once. */
export function minutosOcupados(eventos: readonly EventoCal[], dia: string): number {
  const tramos = eventos
    .filter(ev => minutosDe(ev, dia) > 0)
    .map(ev => tramoDe(ev, dia)!)
    .sort((a, b) => a[0] - b[0]);
  let total = 0;
  let cubierto = 0;
  for (const [desde, hasta] of tramos) {
    const fin = Math.min(hasta, DIA_ENTERO);
    total += Math.max(0, fin - Math.max(desde, cubierto));
    cubierto = Math.max(cubierto, fin);
  }
  return total;
}

const carga = (ocupados: number | null | undefined): number =>
  Math.min(1, Math.max(0, (positivo(ocupados) - SUELTO) / (LLENO - SUELTO)));

/** What is left of the household load on a day that busy: 1 to 0.65. */
export const factorAgenda = (ocupados: number | null | undefined): number =>
  redondeoA(1 - carga(ocupados) * (1 - TOPE_DESCARGA), 3);

export function minutosCocina(
  habituales: number | null | undefined,
  ocupados: number | null | undefined,
): number {
  const base = positivo(habituales);
  const suelo = Math.min(base, SUELO_COCINA);
  const t = carga(ocupados);
  return t === 0 ? base : Math.max(suelo, Math.round(base - (base - suelo) * t));
}

export function pisaHueco(ev: EventoCal | null | undefined, hueco: string, dia = ev?.fecha ?? ''): boolean {
  if (!ev || !Object.hasOwn(FRANJAS, hueco) || !minutosDe(ev, dia)) return false;
  const [desde, hasta] = tramoDe(ev, dia)!;
  const franja = FRANJAS[hueco as HuecoConFranja];
  // Who is back on Sunday at eight eats out that noon, too.
  const vuelve = acabaEn(ev, dia);
  return desde < franja[1] && (vuelve ? enMinutos(vuelve) : hasta) > franja[0];
}

export interface SugerenciaFuera {
  iso: string;
  hueco: HuecoConFranja;
  ev: EventoCal;
}

/** At most one proposal to eat out for each meal of the day. */
export function sugerenciasFuera(
  eventos: readonly EventoCal[],
  dia: string,
  {
    ignora = {},
    yaFuera = {},
  }: { ignora?: Record<string, unknown>; yaFuera?: Partial<Record<HuecoConFranja, boolean>> } = {},
): SugerenciaFuera[] {
  const delDia = expandir(eventos, dia);
  return (['comida', 'cena'] as const).flatMap(hueco => {
    if (yaFuera[hueco]) return [];
    const ev = delDia.find(e => pisaHueco(e, hueco, dia) && !ignora[`${dia}:${hueco}:${e.id}`]);
    return ev ? [{ iso: dia, hueco, ev }] : [];
  });
}

export function frescura(instante: string | null | undefined, ahora = Date.now()): string | null {
  const ms = Date.parse(instante ?? '');
  if (Number.isNaN(ms)) return null;
  const minutos = Math.round((ahora - ms) / 60_000);
  if (minutos < 2) return 'ahora mismo';
  if (minutos < 60) return `hace ${minutos} min`;
  const horas = Math.round(minutos / 60);
  return horas < 24 ? `hace ${horas} h` : `hace ${cuantos(Math.round(horas / 24), 'día', 'días')}`;
}

export const ventana = (hoy: string) => ({ desde: hoy, hasta: sumaDias(hoy, VENTANA_DIAS) });
export const ventanaCumples = (hoy: string) => ({ desde: hoy, hasta: sumaDias(hoy, VENTANA_CUMPLES) });

export const vigentes = (eventos: readonly EventoCal[], hoy: string): EventoCal[] =>
  eventos.filter(ev => (ev.hastaDia || ev.fecha || '') >= hoy);
/** Apart, so that each copy can be pruned by a rule of its own. */
export const cumplesVigentes = vigentes;

export function horario(ev: EventoCal | null | undefined): string {
  if (!ev) return '';
  if (ev.todoElDia) return 'todo el día';
  if (ev.continua || !ev.hora) return 'sigue';
  return ev.hasta ? `${ev.hora} – ${ev.hasta}` : ev.hora;
}
