// What a date really is: the usual day of its weekday, the date's mode laid over it, and the agenda lowering
// the cooking minutes. Without marks a date is the very record of its weekday.

import { diaSemana, diasSeguidos, difDias, mesDe, sumaDias } from '../fechas';
import { compara } from '../orden';
import { palabras } from '../palabras';
import type {
  DatosFestivos,
  DiaTipo,
  EventoCal,
  MarcaDia,
  MarcasDia,
  ModoId,
  Modos,
  SemanaTipo,
} from '../tipos/casa';
import { minutosCocina, minutosOcupados } from './calendario';

export const MODOS: readonly ModoId[] = ['teletrabajo', 'libre', 'vacaciones', 'oficina'];

/** Marks older than this are dropped, and no range of days is longer. */
const TOPE_DIAS = 730;

type Festivos = DatosFestivos | null | undefined;
type Marcas = MarcasDia | null | undefined;

/** Everything that decides what a date is. `modos`: the ones lived (`modosVivos`). */
export interface Jornada {
  semana: SemanaTipo;
  modos: Modos;
  marcas?: Marcas;
  festivos?: Festivos;
}

export function modosVivos(deFabrica: Modos, propios: Modos | null | undefined): Modos {
  const vivos: Modos = {};
  for (const modo of MODOS) {
    const datos = deFabrica[modo];
    if (datos) vivos[modo] = { ...datos, ...propios?.[modo] };
  }
  return vivos;
}

export function festivoDe(festivos: Festivos, dia: string | null | undefined): string | null {
  if (!dia) return null;
  const [mes, delMes] = [mesDe(dia), Number(dia.slice(8, 10))];
  return festivos?.fijos?.find(f => Number(f.mes) === mes && Number(f.dia) === delMes)?.nombre ?? null;
}

/** Null for a day like its weekday. A fixed holiday is free unless marked otherwise. */
export function modoDe(marcas: Marcas, dia: string, festivos?: Festivos): ModoId | null {
  const marca = marcas?.[dia];
  if (marca === 'normal') return null;
  if (marca && MODOS.includes(marca)) return marca;
  return festivoDe(festivos, dia) ? 'libre' : null;
}

export function aplicaModo(tipo: DiaTipo, modo: ModoId | null | undefined, modos: Modos): DiaTipo {
  const datos = modo && modos[modo];
  if (!datos) return tipo;
  const { minutos_cocina, libre, tupper } = datos;
  return {
    ...tipo,
    modo,
    ...(Number.isFinite(minutos_cocina) ? { minutos_cocina } : {}),
    ...(typeof libre === 'boolean' ? { libre } : {}),
    ...(typeof tupper === 'boolean' ? { tupper } : {}),
  };
}

/** The usual day of the date's weekday, whatever its mode. */
export const diaDeSiempre = (semana: SemanaTipo, dia: string): DiaTipo => {
  const d = diaSemana(dia);
  return semana.find(tipo => tipo.d === d) ?? semana[0]!;
};

export const tipoDe = (dia: string, { semana, modos, marcas, festivos }: Jornada): DiaTipo =>
  aplicaModo(diaDeSiempre(semana, dia), modoDe(marcas, dia, festivos), modos);

/** `agenda`: null while the calendar has no say in the home. */
export function tipoConAgenda(
  dia: string,
  jornada: Jornada,
  agenda: readonly EventoCal[] | null | undefined,
): DiaTipo {
  const tipo = tipoDe(dia, jornada);
  if (!agenda?.length) return tipo;
  const minutos = minutosCocina(tipo.minutos_cocina, minutosOcupados(agenda, dia));
  return minutos === tipo.minutos_cocina ? tipo : { ...tipo, minutos_cocina: minutos, ajustado: true };
}

/** Whether a meal travels that day: the mark made by hand, then the mode, then the weekday. */
export function esTupperCon(
  diasHueco: readonly number[] | null | undefined,
  dia: string,
  tupperModo?: boolean | null,
  aMano?: boolean | null,
): boolean {
  if (typeof aMano === 'boolean') return aMano;
  if (tupperModo === false) return false;
  // Going to the office on a Saturday does not make breakfast travel.
  if (tupperModo === true) return !!diasHueco?.length;
  return !!diasHueco?.includes(diaSemana(dia));
}

/** `deSiempre`: the day of the usual week, without its mode. */
export const esDiaDeOficina = (
  modo: ModoId | null | undefined,
  deSiempre: DiaTipo | null | undefined,
): boolean => modo === 'oficina' || (!modo && !!deSiempre && !deSiempre.libre);

export const esLaborable = (dia: string, festivos?: Festivos): boolean =>
  ![0, 6].includes(diaSemana(dia)) && !festivoDe(festivos, dia);

/** Both ends included; a mistyped year gives two years of days, not thousands. */
export function diasDeRango(desde: string | null | undefined, hasta: string | null | undefined): string[] {
  if (!desde || !hasta || hasta < desde) return [];
  const cuantos = Math.min(difDias(desde, hasta) + 1, TOPE_DIAS);
  return diasSeguidos(desde, cuantos || 0);
}

interface SaldoVacaciones {
  total: number;
  apuntados: number;
  gastados: number;
  proximos: string[];
  quedan: number;
}

/** Null until the user says how many days the year gives. */
export function saldoVacaciones(
  marcas: Marcas,
  anio: number | string,
  total: number | null | undefined,
  { festivos, hoy }: { festivos?: Festivos; hoy?: string | null } = {},
): SaldoVacaciones | null {
  if (typeof total !== 'number' || !(total > 0)) return null;
  const dias = Object.keys(marcas ?? {})
    .filter(dia => Number(dia.slice(0, 4)) === Number(anio) && marcas![dia] === 'vacaciones')
    .filter(dia => esLaborable(dia, festivos))
    .sort();
  const proximos = hoy ? dias.filter(dia => dia > hoy) : [];
  return {
    total,
    apuntados: dias.length,
    gastados: dias.length - proximos.length,
    proximos,
    quedan: total - dias.length,
  };
}

/** What a title suggests, in the order tried. */
export const PISTAS: readonly (readonly [ModoId, (titulo: string) => boolean])[] = [
  ['teletrabajo', palabras('teletrabajo|teletrabajar|trabajo desde casa|remoto|home ?office')],
  ['vacaciones', palabras('vacaciones|vacas')],
  ['libre', palabras('d[ií]a libre|libre|asuntos propios|moscoso|puente|festivo|fiesta local|no laborable')],
];

export const modoDeTitulo = (titulo: string | null | undefined): ModoId | null =>
  PISTAS.find(([, suena]) => suena(titulo ?? ''))?.[0] ?? null;

export interface SugerenciaModo {
  clave: string;
  desde: string;
  hasta: string;
  modo: ModoId;
  que: string;
  dias: number;
  ev: EventoCal;
}

export function sugerenciasDeModo(
  eventos: readonly EventoCal[],
  hoy: string,
  {
    tipoDia,
    ignora = {},
    horizonte = 120,
  }: { tipoDia?: Marcas; ignora?: Record<string, unknown>; horizonte?: number } = {},
): SugerenciaModo[] {
  const limite = sumaDias(hoy, horizonte);
  return eventos
    .flatMap((ev): SugerenciaModo[] => {
      if (!ev.todoElDia || !ev.fecha || ev.cumple || ev.tipoEvento === 'birthday') return [];
      const modo = modoDeTitulo(ev.que);
      const clave = `modo:${ev.id}`;
      if (!modo || ev.fecha > limite || ignora[clave]) return [];
      const dias = diasDeRango(ev.fecha > hoy ? ev.fecha : hoy, ev.hastaDia || ev.fecha);
      if (dias.every(dia => tipoDia?.[dia] === modo)) return [];
      return [{ clave, desde: dias[0]!, hasta: dias.at(-1)!, modo, que: ev.que, dias: dias.length, ev }];
    })
    .sort((a, b) => compara(a.desde, b.desde));
}

/** The marks with that mode on those days. "normal" takes them away; on a holiday it is kept: it says that one works. */
export function conModo(
  marcas: Marcas,
  dias: readonly string[],
  modo: MarcaDia,
  { festivos, hoy }: { festivos?: Festivos; hoy: string },
): MarcasDia {
  const nuevas: MarcasDia = { ...marcas };
  for (const dia of dias) {
    if (modo !== 'normal' || festivoDe(festivos, dia)) nuevas[dia] = modo;
    else delete nuevas[dia];
  }
  const limite = sumaDias(hoy, -TOPE_DIAS);
  return Object.fromEntries(Object.entries(nuevas).filter(([dia]) => dia >= limite));
}

/** The marks without that mode on those days. */
export const sinModo = (marcas: Marcas, dias: readonly string[], modo: ModoId): MarcasDia =>
  Object.fromEntries(
    Object.entries(marcas ?? {}).filter(([dia, marca]) => marca !== modo || !dias.includes(dia)),
  );

/** What a date is, in one line. `tupper`: whether some meal travels; null when none ever does. */
export const textoModoDia = (tipo: DiaTipo, tupper: boolean | null): string =>
  [
    `${tipo.minutos_cocina} min para cocinar`,
    tipo.libre ? 'día libre para la casa' : 'casa de un día normal',
    ...(tupper === null ? [] : [tupper ? 'con tupper' : 'sin tupper']),
  ].join(' · ');
