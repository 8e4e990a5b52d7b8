// The queue of what is going to ring: ids, what joins the notice of the morning, what folds, what fits on the phone.

import { aISOMadrid, enMinutos, horaMadrid } from '../fechas';
import type { Destino } from '../tipos/casa';
import type { TipoAccion } from './botones';
import {
  type ClaseAviso,
  FAM_RESUMEN,
  FAMILIAS,
  type Familia,
  familiaDe,
  ID_RESUMEN,
  RANGOS_AVISO,
} from './familias';
import { type Luego, luegoDe } from './luego';

/** What a notice says of itself. */
export interface DatosAviso {
  /** The day that it is about. */
  iso?: string;
  /** By which it is put off, the same however often the queue is built. */
  clave?: string;
  /** How long its "later" is, when not an hour. */
  luegoMin?: number;
  /** It rings once, however long its reason lasts. */
  unaVez?: boolean;
  ir?: Destino;
  [mas: string]: unknown;
}
/** What the phone keeps with a notice and gives back when it is answered. */
export interface ExtraAviso extends DatosAviso {
  /** What kind of thing it is about: whoever made it answers its buttons. */
  tipo: string;
}

export interface Aviso {
  id: number;
  title: string;
  body: string;
  at: Date;
  actionTypeId?: TipoAccion;
  /** It never joins the notice of the morning. */
  fundible?: false;
  enElDiario?: string;
  siEsElUltimo?: string;
  extra: ExtraAviso;
}

/** Days and hours as notices count them. */
export interface CalendarioAvisos {
  ahora: number;
  hoy: string;
  /** So many days, from today on. */
  dias(cuantos: number): string[];
  /** The same, with yesterday in front until five in the morning: its doses and its bedtime are still to come. */
  noches(cuantos: number): string[];
  /** The instant of an hour by the clock of the place where that day is spent; null when it cannot be read. */
  en(iso: string, hora: string | null | undefined, minutosAntes?: number): Date | null;
}

/** One thing that rings, as its area tells it. */
export interface Suena {
  title: string;
  /** One that names a day counts it from the day on which it rings. */
  body: string | ((dia: string) => string);
  /** How the notice of the morning tells it, where the title alone says too little. */
  enElDiario?: string;
  /** What to add when the phone has no room for the next one of its key: only the opened app sets more. */
  siEsElUltimo?: string;
  /** Null when the day or the hour says nothing. */
  at: Date | null;
  extra: DatosAviso;
}

export interface OpcionesClase {
  tipo: string;
  botones?: TipoAccion;
  fundible?: false;
  luego?: Luego;
  ahora: number;
  /** The day that it is where one will be at that instant. */
  diaDe?: (at: Date) => string;
}

/** Gives the notices of a kind their ids, as far as its range goes. What is past does not ring. */
export function numerar(
  clase: ClaseAviso,
  suenan: Iterable<Suena>,
  { tipo, botones, fundible, luego, ahora, diaDe = aISOMadrid }: OpcionesClase,
): Aviso[] {
  const [desde, hasta] = RANGOS_AVISO[clase];
  const avisos: Aviso[] = [];
  for (const { title, body, enElDiario, siEsElUltimo, at: suya, extra } of suenan) {
    if (desde + avisos.length >= hasta) break;
    const at = extra.clave ? luegoDe(luego, extra.clave, suya) : suya;
    if (!at || !(at.getTime() >= ahora)) continue;
    avisos.push({
      id: desde + avisos.length,
      title,
      body: typeof body === 'string' ? body : body(diaDe(at)),
      at,
      ...(botones && { actionTypeId: botones }),
      ...(fundible === false && { fundible }),
      ...(enElDiario && { enElDiario }),
      ...(siEsElUltimo && { siEsElUltimo }),
      extra: { tipo, ...extra },
    });
  }
  return avisos;
}

export interface AvisoDiario {
  id: 1;
  title: string;
  body: string;
  /** "HH:MM", every day. */
  hora: string;
  extra: ExtraAviso;
  /** The notices that it tells as well. */
  fundidos?: number[];
}

/**
 * What falls within ten minutes of the notice of the morning is told by it and does not ring apart. That one repeats
 * its text every day: the same thing does not ring apart on the days after either.
 */
export function agruparManana(
  diario: AvisoDiario,
  avisos: readonly Aviso[],
  { hoy, ventanaMin = 10 }: { hoy: string; ventanaMin?: number },
): { diario: AvisoDiario; avisos: readonly Aviso[] } {
  const centro = enMinutos(diario.hora);
  const cerca = ({ at, fundible }: Aviso) =>
    fundible !== false && Math.abs(enMinutos(horaMadrid(at)) - centro) <= ventanaMin;
  const entran = avisos.filter(aviso => aISOMadrid(aviso.at) === hoy && cerca(aviso));
  if (!entran.length) return { diario, avisos };
  const dichas = new Set(entran.flatMap(({ extra: { clave } }) => clave ?? []));
  const sobra = (aviso: Aviso) =>
    entran.includes(aviso) || (dichas.has(aviso.extra.clave ?? '') && cerca(aviso));
  const body = [...entran.map(({ title, enElDiario = title }) => enElDiario), diario.body]
    .filter(Boolean)
    .join(' · ');
  return {
    diario: { ...diario, body, fundidos: entran.map(({ id }) => id) },
    avisos: avisos.filter(aviso => !sobra(aviso)),
  };
}

export interface ResumenDeGrupo {
  id: number;
  familia: Familia;
  iso: string;
  /** How many it folds. */
  n: number;
  title: string;
  body: string;
  at: Date;
}

const DIAS_RESUMEN = 7;
type Resumida = (typeof FAM_RESUMEN)[number];

/** Under what the notices of one family and one day fold in the tray. Only the nearest seven days have room for it. */
export function resumenDeGrupo(avisos: readonly Pick<Aviso, 'id' | 'at'>[]): ResumenDeGrupo[] {
  const grupos = new Map<string, { familia: Resumida; iso: string; ats: Date[] }>();
  for (const { id, at } of avisos) {
    const familia = familiaDe(id);
    if (familia === 'diario' || familia === 'cocina') continue;
    const iso = aISOMadrid(at);
    const clave = `${familia}|${iso}`;
    const grupo = grupos.get(clave) ?? { familia, iso, ats: [] };
    grupo.ats.push(at);
    grupos.set(clave, grupo);
  }
  const dias = [...new Set([...grupos.values()].map(({ iso }) => iso))].sort();
  return [...grupos.values()]
    .filter(({ iso, ats }) => ats.length > 1 && dias.indexOf(iso) < DIAS_RESUMEN)
    .map(({ familia, iso, ats }) => ({
      ...{ id: ID_RESUMEN[familia] + FAM_RESUMEN.length * dias.indexOf(iso), familia, iso, n: ats.length },
      ...{ title: FAMILIAS[familia].nombre, body: `${ats.length} avisos` },
      at: new Date(Math.min(...ats.map(Number))),
    }))
    .sort((a, b) => Number(a.at) - Number(b.at));
}

/** What Android keeps waiting for one app. */
export const TOPE_ANDROID = 50;

export interface Cola {
  diario: AvisoDiario;
  avisos: readonly Aviso[];
  grupos: ResumenDeGrupo[];
}

/** `hoy` is the day on which the notice of the morning rings next. What does not fit is what lies furthest ahead. */
export function montarCola(
  diario: AvisoDiario,
  avisos: readonly Aviso[],
  { hoy, temporizadores = 0 }: { hoy: string; temporizadores?: number },
): Cola {
  const enOrden = avisos.toSorted((a, b) => Number(a.at) - Number(b.at));
  const fundida = agruparManana(diario, enOrden, { hoy });
  const tope = Math.max(5, TOPE_ANDROID - temporizadores);
  let caben = fundida.avisos.slice(0, tope);
  let grupos = resumenDeGrupo(caben);
  while (caben.length && 1 + caben.length + grupos.length > tope) {
    caben = caben.slice(0, -1);
    grupos = resumenDeGrupo(caben);
  }
  const hayOtro = (i: number) =>
    caben.slice(i + 1).some(({ extra }) => extra.clave === caben[i]!.extra.clave);
  const dichos = caben.map((aviso, i) =>
    aviso.siEsElUltimo && !hayOtro(i) ? { ...aviso, body: `${aviso.body}. ${aviso.siEsElUltimo}` } : aviso,
  );
  return { diario: fundida.diario, avisos: dichos, grupos };
}
