// The menstrual cycle, told from the first day of each period. It forecasts nothing before three whole cycles.

import { difDias, sumaDias } from '../fechas';
import type { Ciclo } from '../tipos/cuidados';

type CicloDado = Partial<Ciclo> | null | undefined;
export type FaseCiclo = 'regla' | 'folicular' | 'ovulacion' | 'lutea';

export const FASES: readonly { id: FaseCiclo; nombre: string; de: string }[] = [
  { id: 'regla', nombre: 'Regla', de: 'Los días de sangrado' },
  { id: 'folicular', nombre: 'Fase folicular', de: 'Suele ser cuando más energía hay' },
  { id: 'ovulacion', nombre: 'Alrededor de la ovulación', de: 'La mitad del ciclo' },
  { id: 'lutea', nombre: 'Fase lútea', de: 'Los días antes de la siguiente regla' },
];
export const faseDe = (id: string) => FASES.find(f => f.id === id) ?? FASES[1]!;

/** An interval outside these comes from a date mistyped or not written down. */
const [DUR_MIN, DUR_MAX] = [21, 40];
const [DURACION, SANGRADO] = [28, 5];
const CICLOS = 6;
const PARA_PREVER = 3;
const SEGUNDA_MITAD = 14;

export const reglasOrdenadas = (c: CicloDado): string[] => [...new Set(c?.reglas)].sort();
const sangradoDe = (c: CicloDado): number => Number(c?.sangrado) || SANGRADO;

function intervalosDe(c: CicloDado): number[] {
  const reglas = reglasOrdenadas(c);
  return reglas.slice(1).map((dia, i) => difDias(reglas[i]!, dia));
}

export function duracionMedia(
  c: CicloDado,
  cuantos = CICLOS,
): { dias: number; ciclos: number; variacion?: number } {
  const intervalos = intervalosDe(c)
    .filter(dias => dias >= DUR_MIN && dias <= DUR_MAX)
    .slice(-cuantos);
  if (!intervalos.length) return { dias: Number(c?.duracion) || DURACION, ciclos: 0 };
  return {
    dias: Math.round(intervalos.reduce((a, b) => a + b) / intervalos.length),
    ciclos: intervalos.length,
    variacion: Math.max(...intervalos) - Math.min(...intervalos),
  };
}

export interface CicloApuntado {
  registrado: true;
  /** The first day of the period is day 1. */
  dia: number;
  empezo: string;
  /** Null where the cycles are too long to tell. */
  fase: FaseCiclo | null;
  sangrando: boolean;
  proximaRegla: string;
  /** Days until then, negative once it is past. */
  faltan: number;
  ovulacion: string;
  ventana: { desde: string; hasta: string };
  duracion: number;
  ciclos: number;
  variacion: number | null;
  confianza: 'alta' | 'media' | 'baja';
  atrasada: boolean;
}
export type EstadoCiclo = { registrado: false; confianza: 'ninguna' } | CicloApuntado;

export function estadoCiclo(c: CicloDado, hoy: string): EstadoCiclo {
  const empezo = reglasOrdenadas(c).findLast(regla => regla <= hoy);
  if (!empezo) return { registrado: false, confianza: 'ninguna' };
  const dia = difDias(empezo, hoy) + 1;
  const { dias: duracion, ciclos, variacion = null } = duracionMedia(c);
  const proximaRegla = sumaDias(empezo, duracion);
  const faltan = difDias(hoy, proximaRegla);
  const ovulacion = sumaDias(proximaRegla, -SEGUNDA_MITAD);
  const ventana = { desde: sumaDias(ovulacion, -5), hasta: sumaDias(ovulacion, 1) };
  const sangrando = dia <= sangradoDe(c);
  const largos = intervalosDe(c)
    .slice(-CICLOS)
    .map(dias => dias > DUR_MAX);
  // A single long one is a period that nobody wrote down.
  const regular = variacion !== null && variacion <= 7 && largos.filter(Boolean).length < 2;
  // Their ovulation comes weeks after that of the usual length: on no day may it pass for over.
  const demasiado = largos.length > 0 && largos.slice(-2).every(Boolean);
  const resto = hoy < ventana.desde ? 'folicular' : hoy <= ventana.hasta ? 'ovulacion' : 'lutea';
  const confianza = ciclos < PARA_PREVER || demasiado ? 'baja' : regular ? 'alta' : 'media';
  return {
    registrado: true,
    dia,
    empezo,
    sangrando,
    fase: sangrando ? 'regla' : demasiado ? null : resto,
    proximaRegla,
    faltan,
    ovulacion,
    ventana,
    duracion,
    ciclos,
    variacion,
    confianza,
    atrasada: faltan < -3 && confianza !== 'baja',
  };
}

/** The period days of a month, written down or expected. */
export function diasDelMes(
  c: CicloDado,
  mes: string,
  hoy: string,
): ReadonlyMap<string, 'registrado' | 'previsto'> {
  const dias = new Map<string, 'registrado' | 'previsto'>();
  const marca = (desde: string, como: 'registrado' | 'previsto') => {
    for (let i = 0; i < sangradoDe(c); i++) {
      const dia = sumaDias(desde, i);
      if (dia.startsWith(mes) && !dias.has(dia)) dias.set(dia, como);
    }
  };
  for (const regla of reglasOrdenadas(c)) marca(regla, 'registrado');
  const e = estadoCiclo(c, hoy);
  if (e.registrado && e.confianza !== 'baja')
    for (let i = 0; i < 4; i++) marca(sumaDias(e.proximaRegla, i * e.duracion), 'previsto');
  return dias;
}

/** How much housework a day bears: never more than usual. */
export function factorCiclo(e: EstadoCiclo | null): number {
  if (!e?.registrado) return 1;
  if (e.sangrando) return 0.85;
  return e.fase === 'lutea' && e.faltan <= 3 ? 0.92 : 1;
}

/** The same period, with its first day put right: no other begins so soon. */
const LA_MISMA = 10;
export function conFecha({ reglas, cerrada }: Pick<Ciclo, 'reglas' | 'cerrada'>, dia: string) {
  const es = (otra: string) => Math.abs(difDias(otra, dia)) <= LA_MISMA;
  return {
    reglas: reglasOrdenadas({ reglas: [...reglasOrdenadas({ reglas }).filter(otra => !es(otra)), dia] }),
    ...(cerrada && { cerrada: es(cerrada) ? dia : cerrada }),
  };
}

/** A period is over when somebody says so, and one that nobody closes is over by now. */
const SIN_CERRAR = 11;
export const sigueAbierta = (c: CicloDado, { empezo, dia }: CicloApuntado): boolean =>
  c?.cerrada !== empezo && dia <= SIN_CERRAR;
/** How long the period lasted, told on the day on which it is over. */
export const sangradoHasta = (empezo: string, hoy: string): number =>
  Math.min(10, Math.max(1, difDias(empezo, hoy)));
