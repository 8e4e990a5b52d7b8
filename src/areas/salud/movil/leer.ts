// Reads the phone's health records.

import { conTiempo } from '../../../nucleo/conTiempo';
import { aISOEn, instanteEn } from '../../../nucleo/fechas';
import * as lectura from '../../../nucleo/salud/lectura';
import type { CambioZona, DatosSalud, Noche, PorDia } from '../../../nucleo/tipos/cuidados';
import { movil } from '../../../plataforma';
import { disponible, type TipoLectura } from './permisos';

const MS_LECTURA = 20_000;
const MS_DIA = 86_400_000;
const LIMITE = 200;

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

/**
 * All readings, as far back as each makes sense. A type that fails or stays silent comes back empty; when all of them
 * fail so does this, and it gives null when none answers in time.
 */
export async function sincronizar(zonas: Zonas): Promise<DatosSalud | null> {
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
  // Newest first: the pulse has hundreds of samples a day, and the limit must not leave out this week.
  const muestras = async (dataType: TipoLectura, dias: number, limit = LIMITE, hora?: string) => {
    const startDate = haceDias(dias, zonas, hora);
    return (await lee(salud.readSamples({ dataType, startDate, limit, ascending: false })))?.samples ?? [];
  };
  const ultima = async (tipo: TipoLectura, dias: number, limite = LIMITE, decimales = 0) =>
    lectura.ultimaPorDia(await muestras(tipo, dias, limite), zonas, lectura.numeroCon(decimales));
  const tensiones = async () =>
    lectura.ultimaPorDia(await muestras('bloodPressure', 400), zonas, lectura.tensionDe);

  async function suma(dataType: TipoLectura): Promise<PorDia<number>> {
    const preguntas = comienzos(60, zonas).map(startDate =>
      salud!.queryAggregated({ dataType, startDate, bucket: 'day', aggregation: 'sum' }),
    );
    const respuestas = (await lee(Promise.all(preguntas))) ?? [];
    return Object.assign({}, ...respuestas.map(({ samples }) => lectura.sumaPorDia(samples, zonas)));
  }
  async function noches(): Promise<PorDia<Noche>> {
    const periodos = await muestras('sleep', 120, LIMITE, '12:00');
    const todas = lectura.nochesDe(periodos, zonas);
    // Cut off by the limit, the oldest one may lack its beginning.
    if (periodos.length >= LIMITE) delete todas[Object.keys(todas).sort()[0] ?? ''];
    return todas;
  }
  async function entrenos() {
    const startDate = haceDias(120, zonas);
    const respuesta = await lee(salud!.queryWorkouts?.({ startDate, limit: LIMITE, ascending: false }));
    return lectura.entrenosDe(respuesta?.workouts ?? [], zonas);
  }

  const [peso, sueno, pulso, reposo, hrv, tension, spo2, pasos, activas, totales, ejercicio] =
    await Promise.all([
      ultima('weight', 400, 400, 2),
      noches(),
      ultima('heartRate', 60, 300),
      ultima('restingHeartRate', 120),
      ultima('heartRateVariability', 120),
      tensiones(),
      ultima('oxygenSaturation', 120),
      suma('steps'),
      suma('calories'),
      suma('totalCalories'),
      entrenos(),
    ]);
  if (fallos.length && !contestan) throw fallos[0];
  if (!contestan) return null;
  return { cuando, peso, sueno, pulso, reposo, hrv, tension, spo2, pasos, activas, totales, ejercicio };
}
