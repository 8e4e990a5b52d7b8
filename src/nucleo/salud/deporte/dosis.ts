// How much of each exercise: by goal, and by whether several joints work.

import type { Dosis, EjercicioFuerza, SesionGim } from '../../tipos/gimnasio';

export interface ObjetivoGim extends Dosis {
  nombre: string;
  de: string;
}
export const OBJETIVOS_GIM: Readonly<Record<string, ObjetivoGim>> = {
  fuerza: {
    nombre: 'Fuerza',
    de: 'Mover más peso: pocas repeticiones, descansos largos',
    series: [3, 5],
    reps: [3, 6],
    descanso: 180,
  },
  hipertrofia: {
    nombre: 'Masa muscular',
    de: 'Ganar músculo: 8-12 repeticiones cerca del fallo',
    series: [3, 4],
    reps: [8, 12],
    descanso: 90,
  },
  salud: {
    nombre: 'Salud y forma',
    de: 'Mantenerse fuerte sin buscar marcas: más repeticiones, menos carga',
    series: [2, 3],
    reps: [12, 15],
    descanso: 60,
  },
};

/** An unknown goal trains for muscle. */
export const objetivoGim = (clave: string): ObjetivoGim =>
  (Object.hasOwn(OBJETIVOS_GIM, clave) ? OBJETIVOS_GIM[clave] : undefined) ?? OBJETIVOS_GIM.hipertrofia!;

export const NIVELES_GIM: Readonly<Record<number, string>> = {
  1: 'Empiezo',
  2: 'Llevo un tiempo',
  3: 'Con experiencia',
};

export function dosis({ compuesto }: Pick<EjercicioFuerza, 'compuesto'>, objetivo: string): Dosis {
  const { series, reps, descanso } = objetivoGim(objetivo);
  if (compuesto) return { series: [...series], reps: [...reps], descanso };
  return {
    series: [Math.max(2, series[0] - 1), Math.max(2, series[1] - 1)],
    reps: objetivo === 'fuerza' ? [8, 12] : [reps[0] + 2, reps[1] + 3],
    descanso: Math.min(descanso, 90),
  };
}

const CALENTAMIENTO = 8;
const SEGUNDOS_SERIE = 40;

/** How long a session takes, in whole minutes. */
export function minutosDeSesion(sesion: Pick<SesionGim, 'ejercicios'> | null | undefined): number {
  const segundos = (sesion?.ejercicios ?? []).reduce((suma, { series, descanso }) => {
    const media = (series?.[0] + series?.[1]) / 2 || 3;
    return suma + media * (SEGUNDOS_SERIE + (descanso || 60));
  }, 0);
  return Math.round(segundos / 60) + CALENTAMIENTO;
}
