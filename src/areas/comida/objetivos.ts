// What a person should eat a day. The number of diners changes what is cooked, never these figures.

import { D, receta, S, vecinos } from '../../cascara';
import { HUECOS, repartoDe } from '../../nucleo/comida/huecos';
import * as nucleo from '../../nucleo/comida/objetivos';
import { anotar } from '../../nucleo/registro';
import { porRacion } from '../../nucleo/similitud';
import type { HuecoId, Macros, Objetivos } from '../../nucleo/tipos/comida';
import { composicionViva } from './hogar';

/** From the weight, else those typed, else the shipped ones. */
export const objetivosBase = (): Objetivos =>
  nucleo.objetivosBase({
    peso: vecinos.pesoActual?.() ?? S.pesoManual,
    genero: S.perfil.genero,
    guardados: S.obj,
    deFabrica: D.disponibilidad.objetivos,
  });

/** The same, moved by the goal of losing or gaining weight. */
export function objetivosDePeso(): Objetivos {
  const base = objetivosBase();
  return vecinos.conObjetivoDePeso?.(base) ?? base;
}

/** Those typed by hand rule. */
export const objetivos = (): Objetivos => (S.obj?.manual ? nucleo.completaMacros(S.obj) : objetivosDePeso());

/** The targets of a date, raised by the exercise done and planned. */
export function objetivosDia(iso: string): Objetivos {
  const deSiempre = objetivos();
  try {
    const hecho = nucleo.gastoDeSesiones(vecinos.ejercicioDe?.(iso) ?? []);
    return nucleo.conEjercicio(deSiempre, hecho + (vecinos.gastoPrevistoDe?.(iso) ?? 0));
  } catch (error) {
    anotar('gasto-previsto', error);
    return deSiempre;
  }
}

/** Each active slot's share of the day's energy. */
export const REPARTO = (): Partial<Record<HuecoId, number>> => repartoDe(HUECOS, composicionViva());

/** What a dish of that slot is compared with: the one there now, else the slot's share of the day. */
export function objetivoDelHueco(iso: string, hueco: HuecoId): Macros {
  const ahora = receta(S.plan[iso]?.[hueco]?.r);
  if (ahora) return porRacion(ahora);
  const { kcal, proteina, carb = 0, gras = 0 } = objetivosDia(iso);
  const parte = REPARTO()[hueco] ?? 0.25;
  return { kcal: kcal * parte, prot: proteina * parte, carb: carb * parte, gras: gras * parte };
}

/** Energy eaten that day, by the plan. */
export const kcalComidasHechas = (iso: string): number => nucleo.kcalComidas(S.plan[iso], receta);
