import type { BuscaReceta, DiaPlan, Objetivos } from '../tipos/comida';
import { HUECOS, macrosDe } from './huecos';

const CARNE_ROJA = 2;
const MAX_KCAL = 900;
const MAX_PROT = 25;
const KCAL_MINUTO = 7;

/** Fills in fat and carbohydrates when they are missing; what is there stays. */
export function completaMacros(objetivos: Objetivos): Objetivos & { gras: number; carb: number } {
  const { kcal, proteina, dePeso } = objetivos;
  const gras = objetivos.gras ?? Math.round((dePeso || kcal / 30) * 0.9);
  const carb = objetivos.carb ?? Math.max(0, Math.round((kcal - 4 * proteina - 9 * gras) / 4));
  return { ...objetivos, gras, carb };
}

interface DatosPersona {
  /** Kilos; null when not known. */
  peso: number | null;
  genero?: string;
  /** The targets typed by hand, if any. */
  guardados: Objetivos | null;
  deFabrica: Objetivos;
}

/** Energy a day for each kilo of weight. */
export const kcalPorKilo = (genero?: string): number => (genero === 'mujer' ? 28 : 30);

/** One person's daily targets: from the weight, else those typed, else the shipped ones. */
export function objetivosBase({ peso, genero, guardados, deFabrica }: DatosPersona): Objetivos {
  const referencia = guardados ?? deFabrica;
  if (!peso) return completaMacros(referencia);
  const mujer = genero === 'mujer';
  return completaMacros({
    kcal: Math.round(peso * kcalPorKilo(genero)),
    proteina: Math.round(peso * 1.6),
    gras: Math.round(peso * (mujer ? 1 : 0.9)),
    carne_roja_semana: referencia.carne_roja_semana ?? CARNE_ROJA,
    dePeso: peso,
  });
}

/** Energy of the sessions done; one without a figure counts by its minutes. */
export const gastoDeSesiones = (sesiones: readonly { kcal?: number | null; min?: number | null }[]): number =>
  sesiones.reduce((suma, { kcal, min }) => suma + (kcal ?? (min ?? 0) * KCAL_MINUTO), 0);

/** The targets of a day on which exercise, done or planned, burns `gasto`. */
export function conEjercicio(objetivos: Objetivos, gasto: number): Objetivos {
  if (!(gasto > 0)) return objetivos;
  const extraKcal = Math.min(MAX_KCAL, Math.round(gasto));
  const extraProt = Math.min(MAX_PROT, 5 * Math.round(gasto / 60));
  const extraCarb = Math.max(0, Math.round((extraKcal - 4 * extraProt) / 4));
  return {
    ...objetivos,
    kcal: objetivos.kcal + extraKcal,
    proteina: objetivos.proteina + extraProt,
    carb: (objetivos.carb ?? 0) + extraCarb,
    extraKcal,
    extraProt,
  };
}

/** Energy eaten on a day: home dishes once marked, meals away as noted. */
export function kcalComidas(dia: DiaPlan | null | undefined, receta: BuscaReceta): number {
  const suma = HUECOS.reduce((kcal, id) => {
    const hueco = dia?.[id];
    const cuenta = hueco?.fuera ? !hueco.porHabitual || hueco.comido : hueco?.r && hueco.comido;
    return cuenta ? kcal + macrosDe(hueco, receta).kcal : kcal;
  }, 0);
  return Math.round(suma);
}
