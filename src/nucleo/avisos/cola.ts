// The queue of what is going to ring: ids, what joins the notice of the morning, what folds, what fits on the phone.

import { aISOMadrid, enMinutos, horaMadrid } from '../fechas';
import type { Destino } from '../tipos/casa';
import type { AvisoPuesto } from '../tipos/hogar';
import type { TipoAccion } from './botones';
import { type ClaseAviso, esDe, familiaDe, RANGOS_AVISO } from './familias';
import { type ResumenDeGrupo, resumenDeGrupo } from './grupos';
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
  /** A phone that was off at its hour rings with it until then, once it is on. */
  hasta?: number;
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
  siSobra?: boolean;
  /** It has rung, and waits for its answer in the phone's tray. */
  sonado?: true;
  /** It rang already, and rings once more. */
  otraVez?: true;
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
  /** A text that names a day is made from the day on which it rings. */
  body: string | ((dia: string) => string);
  /** What else it may go on saying in the tray, though it would not ring with it again. */
  siYaSono?: readonly string[];
  /** How the notice of the morning tells it, where the title alone says too little. */
  enElDiario?: string;
  /** What to add when the phone has no room for the next one of its key: only the opened app sets more. */
  siEsElUltimo?: string;
  /** One of many alike that lie far ahead: where room is short, what rings only once goes first. */
  siSobra?: boolean;
  /** Until when it rings again if it is left undone, where that is longer than usual. */
  insisteHasta?: number;
  /** Null when the day or the hour says nothing. */
  at: Date | null;
  extra: DatosAviso;
}

export interface OpcionesClase {
  tipo: string;
  botones?: TipoAccion;
  fundible?: false;
  insiste?: true;
  luego?: Luego;
  ahora: number;
  /** The date at that instant, in the place where one will be. */
  diaDe?: (at: Date) => string;
  /** What has rung and waits in the tray, as the phone was told of it. */
  sonados?: readonly AvisoPuesto[];
  /** What has rung lately, answered or not. */
  ultimos?: readonly AvisoPuesto[];
  /** The ids of what the phone still holds: past its hour, it is late and will ring. */
  enElMovil?: ReadonlySet<number>;
}

const conUltimo = ({ body, siEsElUltimo }: Pick<Aviso, 'body' | 'siEsElUltimo'>): string =>
  siEsElUltimo ? `${body}. ${siEsElUltimo}` : body;

const diceLoMismo = (puesto: AvisoPuesto, aviso: Omit<Aviso, 'id'>): boolean =>
  puesto.at === aviso.at.getTime() &&
  puesto.title === aviso.title &&
  [aviso.body, conUltimo(aviso)].includes(puesto.body);

const MINUTO = 60_000;
/** After so long, what is left of a notice that rang rings again. */
export const ENSEGUIDA = 15 * MINUTO;
/** This long after its hour, what was forgotten is no longer asked for aloud, unless it says otherwise. */
const TARDE = 180 * MINUTO;

/**
 * Gives the notices of a kind their ids, as far as its range goes. One that rang and still says the same keeps its id:
 * another one with it would take it out of the phone's tray, unanswered. Anything else that is past is gone, but a kind
 * that insists rings again soon for what is left of it.
 */
export function numerar(clase: ClaseAviso, suenan: Iterable<Suena>, opciones: OpcionesClase): Aviso[] {
  const { tipo, botones, fundible, insiste, luego, ahora, diaDe = aISOMadrid } = opciones;
  const { sonados = [], ultimos = [], enElMovil } = opciones;
  const enBandeja = sonados.filter(({ id }) => esDe(clase, id) && (botones || enElMovil?.has(id)));
  const recientes = [...sonados, ...ultimos].filter(({ id, at }) => esDe(clase, id) && ahora - at < TARDE);
  // If not, the notice of the morning told of it, and that is enough.
  const sonoAparte = (titulo: string) =>
    fundible === false || recientes.some(({ title }) => title === titulo);

  const quedan: Aviso[] = [];
  const esperan: Omit<Aviso, 'id'>[] = [];
  for (const { at: suHora, body, siYaSono = [], extra, insisteHasta = 0, ...resto } of suenan) {
    if (!suHora) continue;
    const at = extra.clave ? luegoDe(luego, extra.clave, suHora) : suHora;
    const aviso = {
      ...resto,
      at,
      body: typeof body === 'string' ? body : body(diaDe(at)),
      ...(botones && { actionTypeId: botones }),
      ...(fundible === false && { fundible }),
      extra: { tipo, ...(insiste && { hasta: at.getTime() + TARDE }), ...extra },
    };
    const puesto = enBandeja.find(uno =>
      [aviso.body, ...siYaSono].some(texto => diceLoMismo(uno, { ...aviso, body: texto })),
    );
    if (puesto) quedan.push({ ...aviso, id: puesto.id, sonado: true });
    else if (at.getTime() >= ahora) esperan.push(aviso);
    else if (insiste && ahora < Math.max(suHora.getTime() + TARDE, insisteHasta) && sonoAparte(aviso.title))
      esperan.push({ ...aviso, at: new Date(ahora + ENSEGUIDA), otraVez: true });
  }

  const [desde, hasta] = RANGOS_AVISO[clase];
  const ocupados = new Set(quedan.map(({ id }) => id));
  const libres = Array.from({ length: hasta - desde }, (_, i) => desde + i).filter(id => !ocupados.has(id));
  return [...quedan, ...esperan.slice(0, libres.length).map((aviso, i) => ({ ...aviso, id: libres[i]! }))];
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

/** What falls within ten minutes of that morning's notice is told by it and does not ring apart. */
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
  const body = [...entran.map(({ title, enElDiario = title }) => enElDiario), diario.body]
    .filter(Boolean)
    .join(' · ');
  return {
    diario: { ...diario, body, fundidos: entran.map(({ id }) => id) },
    avisos: avisos.filter(aviso => !entran.includes(aviso)),
  };
}

/** What Android keeps waiting for one app. */
export const TOPE_ANDROID = 50;

/** What the notice of one morning tells. */
export interface Manana {
  iso: string;
  /** "HH:MM" */
  hora: string;
  body: string;
}

export interface Cola {
  diario: AvisoDiario;
  /** The next one first, and those of the days after. */
  mananas: Manana[];
  avisos: readonly Aviso[];
  grupos: ResumenDeGrupo[];
  /** The ids of what stays in the tray. */
  enBandeja: number[];
}

interface OpcionesCola {
  /** The day on which the notice of the morning rings next. */
  hoy: string;
  /** The mornings after that one. */
  despues?: readonly Manana[];
  temporizadores?: number;
  sonados?: readonly AvisoPuesto[];
}

const enOrden = (avisos: readonly Aviso[]) => avisos.toSorted((a, b) => Number(a.at) - Number(b.at));

/** What does not fit is what lies furthest ahead; before that, the later ones of many alike. */
export function montarCola(
  diario: AvisoDiario,
  avisos: readonly Aviso[],
  { hoy, despues = [], temporizadores = 0, sonados = [] }: OpcionesCola,
): Cola {
  const bandeja = avisos.filter(({ sonado }) => sonado).map(({ id }) => id);
  // Taking a summary out of the tray takes all of its family with it.
  const suFamiliaEspera = (resumen: number) => bandeja.some(id => familiaDe(id) === familiaDe(resumen));
  const resumenes = sonados.map(({ id }) => id).filter(id => esDe('resumenes', id) && suFamiliaEspera(id));
  const enBandeja = [...bandeja, ...resumenes];

  const primera = agruparManana(diario, enOrden(avisos.filter(({ sonado }) => !sonado)), { hoy });
  const mananas: Manana[] = [{ iso: hoy, hora: diario.hora, body: primera.diario.body }];
  let aparte = primera.avisos;
  for (const manana of despues) {
    const fundida = agruparManana({ ...diario, ...manana }, aparte, { hoy: manana.iso });
    mananas.push({ ...manana, body: fundida.diario.body });
    aparte = fundida.avisos;
  }

  // Each of the later mornings takes a place, and so does what they fold under.
  const deMananas = despues.length && despues.length + 1;
  const tope = Math.max(5, TOPE_ANDROID - temporizadores - deMananas);
  let caben = aparte.toSorted((a, b) => Number(!!a.siSobra) - Number(!!b.siSobra)).slice(0, tope);
  let grupos = resumenDeGrupo(caben, enBandeja);
  while (caben.length && 1 + caben.length + grupos.length > tope) {
    caben = caben.slice(0, -1);
    grupos = resumenDeGrupo(caben, enBandeja);
  }

  const ultimos = new Map(enOrden(caben).map(aviso => [aviso.extra.clave, aviso]));
  const dichos = enOrden(caben).map(aviso =>
    ultimos.get(aviso.extra.clave) === aviso ? { ...aviso, body: conUltimo(aviso) } : aviso,
  );
  return { diario: primera.diario, mananas, avisos: dichos, grupos, enBandeja };
}
