// Days are texts "YYYY-MM-DD" that stand for noon UTC, so that no change of summer time shifts them.
// Every today and every now is told in the active zone.

import { instanteDelId } from './ids';

export const ZONA_CASA = 'Europe/Madrid';
export const DIAS = ['domingo', 'lunes', 'martes', 'miércoles', 'jueves', 'viernes', 'sábado'] as const;
export const DIAS3 = ['dom', 'lun', 'mar', 'mié', 'jue', 'vie', 'sáb'] as const;
/** A weekday as a habit: "los lunes", "los sábados". */
export const losDias = (dia: number): string => `los ${DIAS[dia]}${dia === 0 || dia === 6 ? 's' : ''}`;
export const MESES = [
  'enero',
  'febrero',
  'marzo',
  'abril',
  'mayo',
  'junio',
  'julio',
  'agosto',
  'septiembre',
  'octubre',
  'noviembre',
  'diciembre',
] as const;

type Instante = Date | number;

const MINUTO = 60_000;
const DIA = 86_400_000;

let activa = ZONA_CASA;

interface Relojes {
  dia: Intl.DateTimeFormat;
  hora: Intl.DateTimeFormat;
}
const relojes = new Map<string, Relojes>();

function relojesDe(zona: string): Relojes {
  let par = relojes.get(zona);
  if (!par) {
    par = {
      dia: new Intl.DateTimeFormat('en-CA', {
        timeZone: zona,
        year: 'numeric',
        month: '2-digit',
        day: '2-digit',
      }),
      hora: new Intl.DateTimeFormat('es-ES', {
        timeZone: zona,
        hour: '2-digit',
        minute: '2-digit',
        hour12: false,
      }),
    };
    relojes.set(zona, par);
  }
  return par;
}

export function zonaValida(zona: unknown): zona is string {
  if (typeof zona !== 'string' || !zona) return false;
  try {
    return relojesDe(zona) !== undefined;
  } catch {
    return false;
  }
}

/** Sets the active zone (the home zone when the name is not valid); true when it changed. */
export function ponerZona(zona: unknown): boolean {
  const nueva = zonaValida(zona) ? zona : ZONA_CASA;
  if (nueva === activa) return false;
  activa = nueva;
  return true;
}

export const zonaActiva = (): string => activa;
export const enCasa = (): boolean => activa === ZONA_CASA;

export function zonaDelDispositivo(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || ZONA_CASA;
  } catch {
    return ZONA_CASA;
  }
}

/** Put together by name: how a locale orders its dates changes from one engine to the next. */
export function aISOEn(instante: Instante, zona: string): string {
  const de = { year: '', month: '', day: '' };
  for (const { type, value } of relojesDe(zona).dia.formatToParts(instante))
    if (type in de) de[type as keyof typeof de] = value;
  return `${de.year}-${de.month}-${de.day}`;
}
export const horaEn = (instante: Instante, zona: string): string =>
  relojesDe(zona).hora.format(instante).replace(/^24/, '00');

export const aISOMadrid = (instante: Instante): string => aISOEn(instante, activa);
export const horaMadrid = (instante: Instante): string => horaEn(instante, activa);
/** The day on which a record was made, from an id that ends in that instant; empty for any other id. */
export function diaDelId(id: string): string {
  const instante = instanteDelId(id);
  return instante ? aISOMadrid(instante) : '';
}
export const hoyISO = (): string => aISOMadrid(Date.now());
export const horaAhora = (): string => horaMadrid(Date.now());
/** "07:30" in minutes; not a number where it is no time of day. */
export function enMinutos(hora: string): number {
  const [h = Number.NaN, m = Number.NaN] = hora.split(':').map(Number);
  return h * 60 + m;
}
export const minutosAhora = (): number => enMinutos(horaAhora());

/** The local date and time of an instant in a zone, read as if they were UTC, in minutes. */
const minutosLocales = (instante: Instante, zona: string): number =>
  Date.parse(`${aISOEn(instante, zona)}T${horaEn(instante, zona)}:00Z`) / MINUTO;

/** Minutes by which `zona` is ahead of `referencia` at that instant. */
export const desfaseMinutos = (
  zona: string,
  referencia = ZONA_CASA,
  instante: Instante = Date.now(),
): number => Math.round(minutosLocales(instante, zona) - minutosLocales(instante, referencia));

const CIUDADES: Record<string, string> = {
  'Mexico City': 'Ciudad de México',
  'New York': 'Nueva York',
  London: 'Londres',
  'Sao Paulo': 'São Paulo',
  Lisbon: 'Lisboa',
  Paris: 'París',
  Rome: 'Roma',
  Berlin: 'Berlín',
  Tokyo: 'Tokio',
  Bogota: 'Bogotá',
  Santiago: 'Santiago de Chile',
  Canary: 'Canarias',
  'Los Angeles': 'Los Ángeles',
};

export function zonaLegible(zona: string | null | undefined): string {
  const ciudad = (zona ?? '').split('/').pop()!.replaceAll('_', ' ');
  return Object.hasOwn(CIUDADES, ciudad) ? CIUDADES[ciudad]! : ciudad;
}

export function desfaseTexto(minutos: number | null | undefined): string {
  if (!minutos) return 'la misma hora';
  const total = Math.abs(minutos);
  const resto = total % 60;
  return `${minutos > 0 ? '+' : '−'}${Math.floor(total / 60)} h${resto ? ` ${resto}` : ''}`;
}

export const esDia = (x: unknown): x is string => typeof x === 'string' && /^\d{4}-\d\d-\d\d$/.test(x);
export const aFecha = (dia: string): Date => new Date(`${dia}T12:00:00Z`);
export const aISO = (instante: Instante): string => new Date(instante).toISOString().slice(0, 10);
export const sumaDias = (dia: string, n: number): string => aISO(aFecha(dia).getTime() + n * DIA);

/** Remembered: five years hold some two thousand days, and one repaint compares them a hundred thousand times. */
const mediodias = new Map<string, number>();
function mediodia(dia: string): number {
  let instante = mediodias.get(dia);
  if (instante === undefined) {
    instante = aFecha(dia).getTime();
    if (mediodias.size >= 20_000) mediodias.clear();
    mediodias.set(dia, instante);
  }
  return instante;
}
/** So many days, one after another, from that one on. */
export const diasSeguidos = (desde: string, cuantos: number): string[] =>
  Array.from({ length: cuantos }, (_, i) => sumaDias(desde, i));
export const difDias = (a: string, b: string): number => Math.round((mediodia(b) - mediodia(a)) / DIA);
export const diaSemana = (dia: string): number => aFecha(dia).getUTCDay();
export const mesDe = (dia: string): number => Number(dia.slice(5, 7));
/** From June to September. */
export const esVerano = (dia: string): boolean => mesDe(dia) >= 6 && mesDe(dia) <= 9;
export const lunesDe = (dia: string): string => sumaDias(dia, -((diaSemana(dia) + 6) % 7));

/**
 * The instant at which that time of that day occurs in the zone. Two passes: the first finds the zone's
 * offset, the second covers a change of offset in between. Null when the day or the time cannot be read.
 */
export function instanteEn(dia: string, hora: string, zona?: string | null): Date | null {
  const buscado = Date.parse(`${dia}T00:00:00Z`) / MINUTO + enMinutos(String(hora));
  if (!Number.isFinite(buscado)) return null;
  const donde = zonaValida(zona) ? zona : activa;
  let candidato = buscado;
  for (let pasada = 0; pasada < 2; pasada++) {
    const falta = buscado - minutosLocales(candidato * MINUTO, donde);
    if (!falta) break;
    candidato += falta;
  }
  return new Date(candidato * MINUTO);
}

const diaDelMes = (dia: string): number => Number(dia.slice(8, 10));
export const fechaLarga = (dia: string): string =>
  `${DIAS[diaSemana(dia)]} ${diaDelMes(dia)} de ${MESES[mesDe(dia) - 1]}`;
export const fechaCorta = (dia: string): string => `${DIAS3[diaSemana(dia)]} ${diaDelMes(dia)}`;

/** "hoy", "mañana", the weekday within a week, "en 9 días"; empty for a day that cannot be read. */
export function cuando(dia: string, hoy = hoyISO()): string {
  const n = difDias(hoy, dia);
  if (!Number.isFinite(n)) return '';
  if (n === 0) return 'hoy';
  if (n === 1) return 'mañana';
  if (n === -1) return 'ayer';
  if (n < 0) return `hace ${-n} días`;
  return n < 7 ? DIAS[diaSemana(dia)]! : `en ${n} días`;
}

/** The same inside a sentence: "vuelves el domingo", "vuelves mañana". */
export function elCuando(dia: string, hoy = hoyISO()): string {
  const dicho = cuando(dia, hoy);
  return (DIAS as readonly string[]).includes(dicho) ? `el ${dicho}` : dicho;
}

/** Whose it is: "la comida de mañana", "la del jueves", "la del 20 may". */
export function deCuando(dia: string, hoy = hoyISO()): string {
  const n = difDias(hoy, dia);
  if (Math.abs(n) <= 1) return `de ${cuando(dia, hoy)}`;
  return `del ${n > 0 && n < 7 ? cuando(dia, hoy) : fechaClara(dia, hoy)}`;
}

/**
 * A day as one says it, clear from wherever it is read: "jue 5" within a week, "5 mar" beyond it, "5 mar 2025" in
 * another year. `larga` writes it out: "jueves 5 de marzo de 2025". `tramo`: never by weekday, so that both ends of a
 * range read alike.
 */
export function fechaClara(dia: string, hoy = hoyISO(), { larga = false, tramo = false } = {}): string {
  const n = difDias(hoy, dia);
  if (!Number.isFinite(n)) return '';
  const anyo = dia.slice(0, 4) === hoy.slice(0, 4) ? '' : dia.slice(0, 4);
  if (larga) return fechaLarga(dia) + (anyo && ` de ${anyo}`);
  // "mar 10" would read as March.
  if (Math.abs(n) < 7 && !tramo) return fechaCorta(dia).replace(/^mar /, 'martes ');
  return `${diaDelMes(dia)} ${MESES[mesDe(dia) - 1]!.slice(0, 3)}${anyo && ` ${anyo}`}`;
}

/** With its year, for what is read long after: "5 mar 2026"; `larga`: "jueves 5 de marzo de 2026". */
export function fechaEntera(dia: string, { larga = false } = {}): string {
  if (Number.isNaN(aFecha(dia).getTime())) return '';
  const anyo = dia.slice(0, 4);
  if (larga) return `${fechaLarga(dia)} de ${anyo}`;
  return `${diaDelMes(dia)} ${MESES[mesDe(dia) - 1]!.slice(0, 3)} ${anyo}`;
}
