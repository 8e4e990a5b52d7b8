import type { Alergeno, Dieta, Gustos, HuecoId, Receta } from '../../tipos/comida';
import { type AlergenosDe, encajaDieta, tieneVetado } from '../dieta';
import { esDeHueco, esPrincipal, HUECOS } from '../huecos';
import { cantidadDe, esLibre } from '../ingredientes';
import type { Falta } from './contexto';

/** With fewer candidates than this a slot repeats itself. */
export const MINIMO_HUECO = 6;
export const SIN_PRISA = 999;

export interface Reglas {
  gustos?: Gustos;
  tieneEquipo?: (id: string) => boolean;
  /** Cooking with what there is: whether the pantry covers the recipe. */
  cubierta?: (receta: Receta) => boolean;
  dieta?: Dieta;
  vetados?: ReadonlySet<Alergeno> | null;
  alergenosDe?: AlergenosDe;
  /** An accompaniment may be the dish of a light slot. */
  componentes?: boolean;
  /** Looking for accompaniments of a dish already chosen. */
  acompanando?: boolean;
}

export const esComponente = (receta: Receta): boolean => !!receta.componente;

/** A dish for a main slot: only these are worth eating again there, from the fridge or the freezer. */
export const esPlatoPrincipal = ({ base, componente, momento = ['comida'] }: Receta): boolean =>
  !base && !componente && momento.some(esPrincipal);

/** Whether the household, or its guests, can eat it. These rules never relax. */
export const sePuedeComer = (receta: Receta, { dieta, vetados, alergenosDe }: Reglas): boolean =>
  encajaDieta(receta, dieta) && !tieneVetado(receta, vetados, alergenosDe);

/** What a recipe answers alike for every slot of a day: taste, diet, allergens and kitchen. */
export const esPosible = (receta: Receta, reglas: Reglas): boolean =>
  !receta.base &&
  !reglas.gustos?.[receta.id]?.no &&
  sePuedeComer(receta, reglas) &&
  (!reglas.tieneEquipo || receta.equipo.every(reglas.tieneEquipo));

/** The recipes that may fill a slot at all, in the order of the list. */
export function candidatas(
  lista: readonly Receta[],
  hueco: HuecoId,
  minutos: number,
  reglas: Reglas = {},
): Receta[] {
  const { cubierta, componentes = false, acompanando = false } = reglas;
  const conComponentes = acompanando || (componentes && !esPrincipal(hueco));
  return lista.filter(
    receta =>
      !(receta.minutos > minutos) &&
      (esComponente(receta) ? conComponentes : !acompanando) &&
      esDeHueco(receta, hueco) &&
      esPosible(receta, reglas) &&
      (!cubierta || cubierta(receta)),
  );
}

/** The active slots with too few recipes to choose from, and how many they have. */
export function huecosEscasos(
  lista: readonly Receta[],
  reglas: Reglas = {},
  { minimo = MINIMO_HUECO }: { minimo?: number } = {},
): Partial<Record<HuecoId, number>> {
  const cuentas = HUECOS.map(hueco => [hueco, candidatas(lista, hueco, SIN_PRISA, reglas).length] as const);
  return Object.fromEntries(cuentas.filter(([, cuantas]) => cuantas < minimo));
}

/** A test of recipes: everything that is not basic is at home in the recipe's amount. */
export const cubrePor =
  (tengo: (p: string) => number, esBasico: (p: string) => boolean = () => false) =>
  (receta: Receta): boolean =>
    receta.ingredientes.every(
      ingrediente => esBasico(ingrediente.p) || tengo(ingrediente.p) >= cantidadDe(ingrediente),
    );

/** How many days before cooking the shopping must be done. */
export function antelacionDe(receta: Receta, tengo?: ((p: string) => number) | null): number {
  let dias = 0;
  for (const ingrediente of receta.ingredientes) {
    const { p, antes = 0 } = ingrediente;
    if (antes > dias && !(tengo && tengo(p) >= cantidadDe(ingrediente))) dias = antes;
  }
  return dias;
}

interface OpcionesFalta {
  stock: (p: string) => number | undefined;
  esBasico?: (p: string) => boolean;
  factor?: number;
}

/** What the stock lacks to cook a recipe. */
export function faltaParaReceta(
  receta: Receta,
  { stock, esBasico = () => false, factor = 1 }: OpcionesFalta,
): Falta[] {
  return receta.ingredientes.flatMap(ingrediente => {
    const { p, u } = ingrediente;
    if (esBasico(p)) return [];
    const falta = cantidadDe(ingrediente, factor) - (stock(p) ?? 0);
    return falta > 1e-9 ? { p, cant: Math.round(falta * 100) / 100, u: esLibre(p) ? 'ud' : u } : [];
  });
}
