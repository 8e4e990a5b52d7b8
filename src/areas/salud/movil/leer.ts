// Reads the phone's health records.

import { conTiempo } from '../../../nucleo/conTiempo';
import { aISOEn, difDias, hoyISO, instanteEn } from '../../../nucleo/fechas';
import * as lectura from '../../../nucleo/salud/lectura';
import type { CambioZona, DatosSalud, PorDia } from '../../../nucleo/tipos/cuidados';
import { movil, type TipoLectura } from '../../../plataforma';
import { disponible } from './permisos';

const MS_LECTURA = 20_000;
const MS_DIA = 86_400_000;
/** A watch may bring what it measured some days late. */
const MARGEN = 2;
/** An app that is let write its workouts later brings those of a month. */
const MARGEN_ENTRENOS = 30;

type Zonas = readonly CambioZona[];

const instante = (dia: string, hora: string, zona: string) => instanteEn(dia, hora, zona)!.toISOString();

/** Whole days: a part of the first one would take the place of what is stored of it. */
function haceDias(dias: number, zonas: Zonas, hora = '00:00'): string {
  const entonces = Date.now() - dias * MS_DIA;
  const zona = lectura.zonaEn(zonas, entonces);
  return instante(aISOEn(entonces, zona), hora, zona);
}

/** The phone counts in days from where it is told to begin: that is once more wherever the clock changed. */
const comienzos = (dias: number, zonas: Zonas): string[] => {
  const primero = haceDias(dias, zonas);
  const llegadas = zonas
    .filter(({ desde }) => desde > Date.parse(primero))
    .map(({ desde, zona }) => instante(aISOEn(desde, zona), '00:00', zona));
  return [primero, ...llegadas];
};

/** How far back to read what has hundreds of records a day: from the last day that is stored. */
const porLeer = (dias: string[], tope: number, margen = MARGEN): number => {
  const ultimo = dias.sort().at(-1);
  return ultimo ? Math.min(tope, Math.max(0, difDias(ultimo, hoyISO())) + margen) : tope;
};

/**
 * All readings, as far back as each makes sense and is not stored yet. A type that fails or stays silent comes back
 * empty; when all of them fail so does this, and it gives null when none answers in time.
 */
export async function sincronizar(zonas: Zonas, guardado: DatosSalud | null): Promise<DatosSalud | null> {
  const { salud } = movil;
  if (!salud) throw new Error((await disponible()).motivo);
  const cuando = new Date().toISOString();
  const fallos: unknown[] = [];
  let contestan = 0;

  async function lee<T>(operacion: PromiseLike<T> | undefined): Promise<T | null> {
    try {
      const respuesta = operacion ? await conTiempo(operacion, MS_LECTURA) : null;
      if (respuesta) contestan++;
      return respuesta;
    } catch (error) {
      fallos.push(error);
      return null;
    }
  }
  const muestras = async (dataType: TipoLectura, dias: number, hora?: string) =>
    (await lee(salud.readSamples({ dataType, startDate: haceDias(dias, zonas, hora), limit: 0 })))?.samples ??
    [];
  const ultima = async <T>(
    tipo: TipoLectura,
    dias: number,
    valorDe: (muestra: lectura.MuestraSalud) => T | null,
  ) => lectura.ultimaPorDia(await muestras(tipo, dias), zonas, valorDe);
  const nuevos = (serie: 'pulso' | 'hrv' | 'spo2' | 'totales', tope: number) =>
    porLeer(Object.keys(guardado?.[serie] ?? {}), tope);

  /** A week at a time: of a pulse a second while one trains, two months do not fit in what a phone lets an app use. */
  async function pulsos(): Promise<PorDia<number>> {
    const serie: PorDia<number> = {};
    for (let dias = nuevos('pulso', 60); dias >= 0; dias -= 7) {
      const hasta = dias < 7 ? {} : { endDate: haceDias(dias - 7, zonas) };
      const semana = await lee(
        salud!.readSamples({ dataType: 'heartRate', startDate: haceDias(dias, zonas), ...hasta, limit: 0 }),
      );
      if (!semana) break;
      Object.assign(serie, lectura.ultimaPorDia(semana.samples, zonas, lectura.enteroDe));
    }
    return serie;
  }
  async function suma(dataType: TipoLectura): Promise<PorDia<number>> {
    const preguntas = comienzos(60, zonas).map(startDate =>
      salud!.queryAggregated({ dataType, startDate, bucket: 'day', aggregation: 'sum' }),
    );
    const respuestas = (await lee(Promise.all(preguntas))) ?? [];
    return Object.assign({}, ...respuestas.map(({ samples }) => lectura.sumaPorDia(samples, zonas)));
  }
  async function entrenos() {
    const dias = porLeer(guardado?.ejercicio?.map(({ dia }) => dia) ?? [], 120, MARGEN_ENTRENOS);
    const respuesta = await lee(salud!.queryWorkouts?.({ startDate: haceDias(dias, zonas), limit: 0 }));
    return lectura.entrenosDe(respuesta?.workouts ?? [], zonas);
  }

  const [peso, sueno, pulso, reposo, hrv, tension, spo2, pasos, activas, totales, ejercicio] =
    await Promise.all([
      ultima('weight', 400, lectura.pesoDe),
      muestras('sleep', 120, '12:00').then(periodos => lectura.nochesDe(periodos, zonas)),
      pulsos(),
      ultima('restingHeartRate', 120, lectura.enteroDe),
      ultima('heartRateVariability', nuevos('hrv', 120), lectura.enteroDe),
      ultima('bloodPressure', 400, lectura.tensionDe),
      ultima('oxygenSaturation', nuevos('spo2', 120), lectura.enteroDe),
      suma('steps'),
      suma('calories'),
      muestras('totalCalories', nuevos('totales', 60)).then(gastos => lectura.sumaDeMuestras(gastos, zonas)),
      entrenos(),
    ]);
  if (fallos.length && !contestan) throw fallos[0];
  if (!contestan) return null;
  return { cuando, peso, sueno, pulso, reposo, hrv, tension, spo2, pasos, activas, totales, ejercicio };
}
