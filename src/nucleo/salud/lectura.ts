// What the phone's health records say, as readings by day. Each record is dated by the clock of the place where it
// ended, however far from there it is read.

import { aISOEn, horaEn, ZONA_CASA } from '../fechas';
import { porClave } from '../listas';
import { redondeoA } from '../redondeo';
import type { CambioZona, DatosSalud, EntrenoHC, Noche, PorDia } from '../tipos/cuidados';
import { minutosHora } from './deporte/agenda';

export interface MuestraSalud {
  startDate: string;
  endDate: string;
  value?: number;
  systolic?: number;
  diastolic?: number;
  /** The app that wrote it. */
  sourceId?: string;
  stages?: { stage: string; startDate: string; endDate: string }[];
}
export interface EntrenoSalud {
  workoutType: string;
  startDate?: string;
  endDate?: string;
  /** Seconds. */
  duration?: number;
  totalEnergyBurned?: number;
  /** Metres. */
  totalDistance?: number;
}
export interface SumaSalud {
  startDate: string;
  value?: number;
}

const MINUTO = 60_000;
const HORA = 60 * MINUTO;
type Zonas = readonly CambioZona[];

/** The zone where one was at an instant. */
export const zonaEn = (zonas: Zonas, instante: number): string =>
  zonas.findLast(({ desde }) => desde <= instante)?.zona ?? ZONA_CASA;

/** Far from here the app is first opened in the morning: the night before was slept there too. */
const LLEGADA = 12 * HORA;

/**
 * The zones with the one that holds now. A change is noticed when the app is opened. It counts from where a trip began
 * or ended since the last reading (`viajes`, the oldest first), else from some hours before, but not from before that
 * reading, which was still elsewhere.
 */
export function conZona(
  zonas: Zonas,
  zona: string,
  { ahora, ultimaLectura, viajes = [] }: { ahora: number; ultimaLectura: number; viajes?: readonly number[] },
): CambioZona[] {
  if ((zonas.at(-1)?.zona ?? ZONA_CASA) === zona) return [...zonas];
  const cambio = viajes.findLast(instante => instante > ultimaLectura && instante <= ahora);
  return [...zonas, { desde: cambio ?? Math.max(ahora - LLEGADA, ultimaLectura), zona }];
}

const ms = (fecha: string | undefined) => Date.parse(fecha ?? '');
const porInicio = <T extends { startDate?: string }>(lista: readonly T[]): T[] =>
  [...lista].sort((a, b) => ms(a.startDate) - ms(b.startDate));

/** The day on which it began, by the clock of the place where it ended; empty when it does not say. */
function diaDe({ startDate, endDate }: MuestraSalud, zonas: Zonas): string {
  const inicio = ms(startDate);
  return Number.isNaN(inicio) ? '' : aISOEn(inicio, zonaEn(zonas, ms(endDate) || inicio));
}

/** One value a day: the latest that can be read. */
export function ultimaPorDia<T>(
  muestras: readonly MuestraSalud[],
  zonas: Zonas,
  valorDe: (muestra: MuestraSalud) => T | null,
): PorDia<T> {
  const serie: PorDia<T> = {};
  for (const muestra of porInicio(muestras)) {
    const valor = valorDe(muestra);
    const dia = diaDe(muestra, zonas);
    if (dia && valor !== null) serie[dia] = valor;
  }
  return serie;
}
export const enteroDe = ({ value = Number.NaN }: MuestraSalud): number | null =>
  Number.isFinite(value) ? Math.round(value) : null;

/** What one may weigh: 7 kg is a slip of the finger. */
export const esPeso = (kg: number): boolean => kg > 20 && kg < 300;
export const pesoDe = ({ value = Number.NaN }: MuestraSalud): number | null =>
  esPeso(value) ? redondeoA(value, 2) : null;

export const tensionDe = ({ systolic, diastolic }: MuestraSalud) =>
  systolic && diastolic ? { sis: Math.round(systolic), dia: Math.round(diastolic) } : null;

/** The day's sums. After a change of hour a day begins at 23:00 or at 1:00: its middle tells which one it is. */
export function sumaPorDia(sumas: readonly SumaSalud[], zonas: Zonas): PorDia<number> {
  const serie: PorDia<number> = {};
  for (const { startDate, value } of sumas) {
    const mediodia = ms(startDate) + 12 * HORA;
    if (Number.isFinite(value) && Number.isFinite(mediodia))
      serie[aISOEn(mediodia, zonaEn(zonas, mediodia))] = Math.round(value!);
  }
  return serie;
}

/**
 * The same from single records, for what the phone does not add up. Two apps may both have counted the whole day: the
 * one that counted more speaks for it.
 */
export function sumaDeMuestras(muestras: readonly MuestraSalud[], zonas: Zonas): PorDia<number> {
  const porFuente = new Map<string, PorDia<number>>();
  for (const muestra of muestras) {
    const { value = Number.NaN, sourceId = '' } = muestra;
    const dia = diaDe(muestra, zonas);
    if (!dia || !Number.isFinite(value)) continue;
    const porDia = porFuente.get(sourceId) ?? {};
    porFuente.set(sourceId, porDia);
    porDia[dia] = (porDia[dia] ?? 0) + value;
  }
  const serie: PorDia<number> = {};
  for (const porDia of porFuente.values())
    for (const [dia, suma] of Object.entries(porDia))
      serie[dia] = Math.max(serie[dia] ?? 0, Math.round(suma));
  return serie;
}

interface Trozo {
  de: number;
  a: number;
  fases: NonNullable<MuestraSalud['stages']>;
}
/** Who gets up for less than this goes on with the same sleep. */
const PAUSA = 2 * HORA;
/** A short nap alone is no night. */
const NOCHE_MINIMA = 180;

/** A stretch that does not say when it was counts for nothing. */
const minutos = (tramos: readonly Pick<Trozo, 'de' | 'a'>[]) =>
  tramos.reduce((suma, { de, a }) => suma + ((a - de) / MINUTO || 0), 0);

/** What the phone wrote, oldest first. Whoever says no more than "asleep" tells no phases. */
const trozosDe = (periodos: readonly MuestraSalud[]): Trozo[] =>
  porInicio(periodos)
    .map(({ startDate, endDate, stages = [] }) => ({
      de: ms(startDate),
      a: ms(endDate),
      fases: stages.filter(({ stage }) => stage !== 'asleep'),
    }))
    .filter(trozo => Math.round(minutos([trozo])) > 0);

/** The sleeps, oldest first, each in its pieces. What two apps wrote of the same hours counts once. */
function juntarTrozos(trozos: readonly Trozo[]): Trozo[][] {
  const suenos: Trozo[][] = [];
  for (const trozo of trozos) {
    const sueno = suenos.at(-1);
    const ultimo = sueno?.at(-1);
    if (!sueno || !ultimo || trozo.de - ultimo.a >= PAUSA) suenos.push([trozo]);
    else if (trozo.de >= ultimo.a) sueno.push(trozo);
    else if (2 * (ultimo.a - trozo.de) < Math.min(trozo.a - trozo.de, ultimo.a - ultimo.de))
      sueno.push({ ...trozo, de: ultimo.a });
    else {
      const [largo, corto] = minutos([trozo]) > minutos([ultimo]) ? [trozo, ultimo] : [ultimo, trozo];
      sueno[sueno.length - 1] = { ...largo, fases: largo.fases.length ? largo.fases : corto.fases };
    }
  }
  return suenos;
}

/** An app that tells no phases only knows how long one lay in bed: it is not asked where others tell most of that. */
function suenosDe(periodos: readonly MuestraSalud[]): Trozo[][] {
  const trozos = trozosDe(periodos);
  const medidos = juntarTrozos(trozos.filter(({ fases }) => fases.length)).flat();
  const seSabe = (cama: Trozo) => {
    const sabido = medidos.map(({ de, a }) => Math.max(0, Math.min(a, cama.a) - Math.max(de, cama.de)));
    return 3 * sabido.reduce((x, y) => x + y, 0) > 2 * (cama.a - cama.de);
  };
  return juntarTrozos(trozos.filter(trozo => trozo.fases.length || !seSabe(trozo)));
}

/** All sleep of a day, by the day on which one woke up. */
export function nochesDe(periodos: readonly MuestraSalud[], zonas: Zonas): PorDia<Noche> {
  const porDia = porClave(suenosDe(periodos), sueno => {
    const fin = sueno.at(-1)!.a;
    return aISOEn(fin, zonaEn(zonas, fin));
  });
  const noches = [...porDia].map(([dia, suenos]) => [dia, nocheDe(suenos, zonas)] as const);
  return Object.fromEntries(noches.filter(([, { min = 0 }]) => min >= NOCHE_MINIMA));
}

function nocheDe(suenos: readonly Trozo[][], zonas: Zonas): Noche {
  const trozos = suenos.flat();
  const fases = trozos.flatMap(trozo => trozo.fases);
  const en = (fase: string) =>
    Math.round(
      minutos(
        fases
          .filter(({ stage }) => stage === fase)
          .map(({ startDate, endDate }) => ({ de: ms(startDate), a: ms(endDate) })),
      ),
    );
  const despierto = en('awake');
  const fin = trozos.at(-1)!.a;
  const zona = zonaEn(zonas, fin);
  const minutoDe = (instante: number) => minutosHora(horaEn(instante, zona))!;
  const [largo] = suenos
    .map(sueno => ({ de: sueno[0]!.de, a: sueno.at(-1)!.a }))
    .sort((a, b) => minutos([b]) - minutos([a]));
  return {
    min: Math.round(minutos(trozos)) - despierto,
    profundo: en('deep'),
    rem: en('rem'),
    despierto,
    finMin: minutoDe(fin),
    largo: { de: minutoDe(largo!.de), a: minutoDe(largo!.a) },
    zona,
  };
}

const ENTRENO_MINIMO = 5;

export function entrenosDe(lista: readonly EntrenoSalud[], zonas: Zonas): EntrenoHC[] {
  return porInicio(lista)
    .map(({ workoutType, startDate, endDate, duration, totalEnergyBurned, totalDistance }) => {
      const inicio = ms(startDate);
      const fin = ms(endDate) || inicio;
      const zona = zonaEn(zonas, fin);
      return {
        dia: Number.isNaN(inicio) ? '' : aISOEn(inicio, zona),
        hora: Number.isNaN(inicio) ? '' : horaEn(inicio, zona),
        tipo: workoutType,
        inicio: startDate ?? null,
        fin: endDate ?? null,
        min: Math.round((duration ?? (fin - inicio) / 1000) / 60),
        kcal: Math.round(totalEnergyBurned ?? 0) || null,
        km: Math.round((totalDistance ?? 0) / 100) / 10 || null,
      };
    })
    .filter(({ dia, min }) => dia && min >= ENTRENO_MINIMO);
}

/**
 * What is stored, without the workouts that this phone told the last time and has deleted since. What comes before the
 * first one read is only out of its reach.
 */
export function sinBorrados(
  guardado: DatosSalud | null,
  dichos: readonly string[] = [],
  [primero]: readonly EntrenoHC[],
): DatosSalud | null {
  const desde = ms(primero?.inicio ?? '');
  const seLeerian = new Set<string | null>(dichos.filter(inicio => ms(inicio) >= desde));
  return (
    guardado && { ...guardado, ejercicio: guardado.ejercicio?.filter(({ inicio }) => !seLeerian.has(inicio)) }
  );
}

/** What Samsung's layer answers, by its own names. */
export interface RespuestaSamsung {
  datos?: Record<string, PorDia<number>>;
  /** How many points each reading had. */
  cuentas?: Record<string, number>;
  fallos?: Record<string, string>;
}

const DE_SAMSUNG = ['peso', 'spo2', 'pulso', 'grasa', 'musculo', 'piel'] as const;

/** Lays Samsung's values over the readings, type by type and day by day; what it lacks stays as it is. */
export function fundirSamsung(datos: DatosSalud, { datos: deSamsung }: RespuestaSamsung): DatosSalud {
  if (!deSamsung) return datos;
  const fundido = { ...datos };
  const { suenoMin = {}, suenoScore = {}, pulsoMin } = deSamsung;
  const dias = Object.keys({ ...suenoMin, ...suenoScore });
  if (dias.length) {
    const noches = dias.map(dia => {
      const [min, score] = [suenoMin[dia], suenoScore[dia]];
      return [dia, { ...datos.sueno[dia], ...(min && { min }), ...(score && { score }) }] as const;
    });
    fundido.sueno = { ...datos.sueno, ...Object.fromEntries(noches) };
  }
  for (const clave of DE_SAMSUNG)
    if (deSamsung[clave]) fundido[clave] = { ...datos[clave], ...deSamsung[clave] };
  // Its lowest pulse stands in for a resting pulse that nobody measured.
  if (pulsoMin) fundido.reposo = { ...pulsoMin, ...datos.reposo };
  return fundido;
}
