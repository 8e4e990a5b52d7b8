// The household's food settings as the planner and the screens read them: with defaults, and without what
// no longer exists.

import { equipoDe, memoProductos, producto, productos, receta, recetas, S } from '../../cascara';
import { alergenosDeLinea, esLibre } from '../../nucleo/comida/ingredientes';
import * as planificador from '../../nucleo/comida/planificador';
import {
  combinaDietas,
  esDeHueco,
  esPrincipal,
  HUECOS,
  PAPELES,
  unionVetos,
} from '../../nucleo/comida/planificador';
import { comensalesDe } from '../../nucleo/comida/raciones';
import { listar, minuscula } from '../../nucleo/formato';
import type {
  Ademas,
  Alergeno,
  Composicion,
  Dieta,
  Habitual,
  HuecoId,
  HuecoPlan,
  NivelFav,
  Papel,
  Producto,
  Receta,
  VetosDia,
} from '../../nucleo/tipos/comida';
import { centimos } from '../../nucleo/tipos/dinero';

/** What each slot is, for who chooses them. */
export const DE_HUECO: Record<HuecoId, string> = {
  desayuno: 'Lo primero del día',
  almuerzo: 'A media mañana: algo más, o de desayunar',
  comida: 'La principal del mediodía; aquí van las sobras',
  merienda: 'A media tarde: algo más',
  cena: 'La principal de la noche; aquí van las sobras',
};
export const ET_PAPEL: Record<Papel, string> = {
  guarnicion: 'guarnición',
  postre: 'postre',
  bebida: 'bebida',
};
export const NIVELES = [
  ['menos', 'Menos'],
  ['normal', 'Normal'],
  ['mas', 'Más'],
] as const;
export const NIVELES_FAV = [
  ['normal', 'Como una más'],
  ['mas', 'A menudo'],
  ['mucho', 'Casi siempre'],
] as const;

/* Who eats */

/** The diners of an ordinary day. */
export const comensales = (): number => comensalesDe(S.perfil.comensales);
export const comensalesDelDia = (iso: string): number => {
  const deEseDia = S.perfil.comensalesDia?.[iso] ?? 0;
  return deEseDia > 0 ? deEseDia : comensales();
};

/* What they can eat */

/** What a text names or means. */
const alergenosDeTexto = (texto: string): readonly Alergeno[] =>
  memoProductos(`alergenos-${texto}`, () => alergenosDeLinea(texto, productos()));
export function alergenosDeProducto(id: string): readonly Alergeno[] {
  if (esLibre(id)) return alergenosDeTexto(id.slice('libre:'.length));
  const { nombre, alergenos = [], sinRevisar } = producto(id);
  // Its scanned code may have told of none because nobody had filled them in.
  return sinRevisar ? unionVetos(alergenos, alergenosDeTexto(nombre)) : alergenos;
}
export const alergenosDeReceta = (plato: Receta): Alergeno[] =>
  planificador.alergenosDeReceta(plato, alergenosDeProducto);
export const alergiasVetadas = (): ReadonlySet<Alergeno> => new Set(S.perfil.alergias);

/** What the guests of a date cannot eat. */
export const vetosDelDia = (iso: string): VetosDia | null => S.perfil.vetosDia?.[iso] ?? null;
export const dietaDelDia = (iso: string): Dieta => {
  const vetos = vetosDelDia(iso);
  return vetos ? combinaDietas(S.perfil.dieta, vetos.dieta) : (S.perfil.dieta ?? '');
};
export const vetadosDelDia = (iso: string): ReadonlySet<Alergeno> => {
  const vetos = vetosDelDia(iso);
  return vetos ? new Set(unionVetos(S.perfil.alergias, vetos.alergias)) : alergiasVetadas();
};
/** Whether everyone who eats at home that date can eat it. */
export const loComenTodos = (plato: Receta, iso: string): boolean =>
  planificador.sePuedeComer(plato, {
    dieta: dietaDelDia(iso),
    vetados: vetadosDelDia(iso),
    alergenosDe: alergenosDeProducto,
  });

/** Whether all can eat it once it is cooked: a recipe of one's own suits the household that chose it. */
export const loComenHecha = (plato: Receta, iso: string): boolean =>
  loComenTodos(planificador.yaCocinada(plato, S.perfil.dieta), iso);

/** Whether it has something that somebody at the table of that date is allergic to. */
export const llevaVetado = (plato: Receta, iso: string): boolean =>
  planificador.tieneVetado(plato, vetadosDelDia(iso), alergenosDeProducto);

/** Whether this kitchen has the devices for it. */
export const hayConQue = ({ equipo }: Receta): boolean => equipo.every(equipoDe);
/** The bases that a dish can be made from here. */
export const basesDe = ({ usa_base = [] }: Receta): Receta[] =>
  usa_base.flatMap(id => receta(id) ?? []).filter(hayConQue);
export const seComeEnCasa = ({ id, dieta = 'vegano' }: Producto): boolean =>
  planificador.encajaDieta({ dieta }, S.perfil.dieta) &&
  !alergenosDeProducto(id).some(alergeno => alergiasVetadas().has(alergeno));

/** The dishes of a meal, also of one bought at work. */
export const platosQueComo = (celda: HuecoPlan | null | undefined): planificador.Plato[] =>
  planificador.platosDe(celda?.porHabitual ? { ...celda, fuera: false } : celda, receta);

/* What they like */

export const nivelFav = (): NivelFav =>
  NIVELES_FAV.find(([nivel]) => nivel === S.perfil.favoritas)?.[0] ?? 'normal';

/** Asked for by slot; null when nothing is. */
export function composicionViva(): Composicion | null {
  const viva: Composicion = {};
  for (const hueco of HUECOS) {
    const { kcal = 0, prot, carb } = S.perfil.composicion?.[hueco] ?? {};
    const pide = (nivel?: string) => nivel === 'mas' || nivel === 'menos';
    const pedido = { ...(kcal > 0 && { kcal }), ...(pide(prot) && { prot }), ...(pide(carb) && { carb }) };
    if (Object.keys(pedido).length) viva[hueco] = pedido;
  }
  return Object.keys(viva).length ? viva : null;
}

/** What goes beside the dishes: whether the planner adds it, and what each slot always wants. */
export function ademasVivo(): Ademas {
  const { activo = true, siempre = {} } = S.perfil.ademas ?? {};
  const vivos = HUECOS.flatMap(hueco => {
    const papeles = PAPELES.filter(papel => siempre[hueco]?.includes(papel));
    return papeles.length ? [[hueco, papeles]] : [];
  });
  return { activo, siempre: Object.fromEntries(vivos) };
}
export const esAdemasActivo = (): boolean => ademasVivo().activo;

/** The recipe of a habitual entry. */
export const habId = (entrada: Habitual): string => (typeof entrada === 'string' ? entrada : entrada.r);
export const habDe = (id: string, hueco: HuecoId): Habitual | null =>
  S.habituales[hueco]?.find(entrada => habId(entrada) === id) ?? null;
export const esHabitual = (id: string, hueco: HuecoId): boolean => habDe(id, hueco) !== null;

const porHueco = <T>(de: (entradas: readonly Habitual[]) => T[]): Partial<Record<HuecoId, T[]>> =>
  Object.fromEntries(
    Object.entries(S.habituales ?? {}).flatMap(([hueco, entradas]) => {
      const vivas = de(entradas ?? []);
      return vivas.length ? [[hueco, vivas]] : [];
    }),
  );

const esFuera = (entrada: Habitual) => typeof entrada !== 'string' && !!entrada.fuera;

/** What each slot chooses among at home. */
export const habitualesVivos = (): Partial<Record<HuecoId, string[]>> =>
  porHueco(entradas => entradas.filter(entrada => !esFuera(entrada) && receta(habId(entrada))).map(habId));

/** What is bought at work on office days. */
export const habitualesFueraVivos = (): Partial<Record<HuecoId, planificador.HabitualTrabajo[]>> =>
  porHueco(entradas =>
    entradas.flatMap(entrada => {
      if (typeof entrada === 'string' || !entrada.fuera || !receta(entrada.r)) return [];
      const { r, cents = 0, mas = [] } = entrada;
      return { r, cents: centimos(Math.max(0, cents)), mas: mas.filter(id => receta(id)) };
    }),
  );

/* What goes beside a dish */

/** The accompaniments that fit a slot. */
export const componentesDe = (hueco: HuecoId): Receta[] =>
  recetas().filter(plato => plato.componente && esDeHueco(plato, hueco));
export const papelCabeEn = (papel: Papel, hueco: HuecoId): boolean =>
  componentesDe(hueco).some(plato => plato.papel === papel);

export const nombresMas = (hueco: HuecoPlan | null | undefined): string[] =>
  (hueco?.mas ?? []).flatMap(({ r }) => receta(r)?.nombre ?? []);

/** "con pan y una manzana"; nothing without accompaniments. */
export function conMas(hueco: HuecoPlan | null | undefined): string {
  const nombres = listar(nombresMas(hueco).map(minuscula));
  return nombres && `con ${nombres}`;
}

/** The active slots in which a recipe may be eaten. */
export const huecosDe = (plato: Receta): HuecoId[] => HUECOS.filter(hueco => esDeHueco(plato, hueco));
/** The slots a dish may be put in by hand: also lunch and dinner, whatever it is. */
export const huecosParaPoner = (plato: Receta): HuecoId[] => {
  const deSuHora = huecosDe(plato);
  return HUECOS.filter(hueco => esPrincipal(hueco) || deSuHora.includes(hueco));
};
