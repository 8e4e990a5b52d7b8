// What makes a home eat well from week to week. All of it is off unless the configuration asks for it.

import { difDias } from '../../fechas';
import { sinTildes } from '../../formato';
import { porRacion } from '../../similitud';
import type { BuscaProducto, BuscaReceta, Plan, Producto, Receta } from '../../tipos/comida';
import { esPrincipal } from '../huecos';
import { cantidadDe } from '../ingredientes';
import type { CtxPlanificador } from './contexto';

/* What the weeks before had */

/** Points that a main dish loses for each time it came up one week ago, two, three… A light one, half of them. */
const CANSA = [36, 24, 16, 10, 6, 4];
const TOPE_CANSA = 70;
/** After so many weeks without it one begins to feel like it again, and each week more. */
const SE_ECHA_DE_MENOS = 8;
const GANAS = 2;
const TOPE_GANAS = 30;

/** How tired one is of each dish, by the weeks before the one that starts that Monday; below zero, one misses it. */
export function cansancioDe(plan: Plan, lunes: string, recetas: readonly Receta[]): Map<string, number> {
  const ultimaVez = new Map<string, number>();
  const cansancio = new Map<string, number>();
  let lleva = 0;
  for (const [iso, dia] of Object.entries(plan)) {
    const semanas = Math.ceil(difDias(iso, lunes) / 7);
    if (semanas < 1) continue;
    lleva = Math.max(lleva, semanas);
    const puntos = CANSA[semanas - 1] ?? 0;
    for (const [id, hueco] of Object.entries(dia ?? {})) {
      if (!hueco?.r) continue;
      ultimaVez.set(hueco.r, Math.min(semanas, ultimaVez.get(hueco.r) ?? semanas));
      const total = (cansancio.get(hueco.r) ?? 0) + (esPrincipal(id) ? puntos : puntos / 2);
      cansancio.set(hueco.r, Math.min(TOPE_CANSA, total));
    }
  }
  for (const { id, componente, etiquetas } of recetas) {
    if (componente) continue;
    const sin = (ultimaVez.get(id) ?? lleva) - SE_ECHA_DE_MENOS;
    const ganas = etiquetas?.includes('clásico') ? 3 * GANAS : GANAS;
    if (sin > 0) cansancio.set(id, -Math.min(TOPE_GANAS, ganas * sin));
  }
  return cansancio;
}

/* What a dish is */

/** Less than this in a portion goes unnoticed. */
const SE_NOTA = 25;
/** Where one buys fruit. */
const DE_LA_FRUTA = ['verduleria', 'congelados'];

interface Ficha {
  /** What it counts as in a week: its tags, and its meat. */
  grupos: readonly string[];
  /**
   * The foods that one notices in it, by the first word of their name: "Tomate cherry" is tomato. The first is
   * what the dish is about.
   */
  alimentos: readonly string[];
  /** In a dish of fruit, which of them are fruit. */
  frutas: readonly string[];
  /** The seasons of what one sees in it. A pepper in a stew is nothing; of a snack one sees the strawberries. */
  meses: readonly (readonly number[])[];
  /** For a dish of fruit, the months in which the shops have it. */
  mercado: readonly number[] | undefined;
  deVerano: boolean;
  deInvierno: boolean;
  sinLeche: boolean;
  sinGluten: boolean;
  sinCarne: boolean;
  pan: boolean;
  /** Milk, yoghurt or cheese, or what takes their place, before anything else. */
  lacteo: boolean;
}
const fichas = new WeakMap<Receta, Ficha>();

function fichaDe(receta: Receta, producto: BuscaProducto | null): Ficha {
  const hecha = fichas.get(receta);
  if (hecha) return hecha;
  const { carne, componente, etiquetas = [], ingredientes, momento, raciones = 1 } = receta;
  const productos = ingredientes.map(({ p }) => producto?.(p));
  const seNotan = ingredientes.flatMap((ingrediente, i) => {
    const alimento = productos[i];
    const gramos = cantidadDe(ingrediente) * (alimento?.unidad === 'ud' ? (alimento.peso ?? SE_NOTA) : 1);
    return alimento && !alimento.basico && gramos / raciones >= SE_NOTA ? alimento : [];
  });
  const primeraPalabra = ({ nombre }: Producto) => sinTildes(nombre).split(' ')[0] ?? [];
  const aLaVista = momento.some(esPrincipal) && !componente ? 1 : productos.length;
  const ficha: Ficha = {
    grupos: carne === 'blanca' || carne === 'roja' ? [...etiquetas, 'carne', carne] : etiquetas,
    alimentos: seNotan.flatMap(primeraPalabra),
    frutas: etiquetas.includes('fruta')
      ? seNotan.filter(({ pasillo }) => DE_LA_FRUTA.includes(pasillo)).flatMap(primeraPalabra)
      : [],
    meses: productos.slice(0, aLaVista).flatMap(uno => (uno?.meses?.length ? [uno.meses] : [])),
    mercado: etiquetas.includes('fruta') ? productos[0]?.meses : undefined,
    deVerano: etiquetas.includes('verano'),
    deInvierno: etiquetas.includes('invierno') || etiquetas.includes('cuchara'),
    sinLeche: etiquetas.includes('sin leche'),
    sinGluten: etiquetas.includes('sin gluten'),
    sinCarne: etiquetas.includes('sin carne'),
    pan: productos[0]?.pasillo === 'panaderia',
    lacteo: productos[0]?.pasillo === 'lacteos',
  };
  if (producto) fichas.set(receta, ficha);
  return ficha;
}

/* What a week should hold */

/** Meals of a week, by what they count as: welcome up to the first figure, too many from the second on. */
const CONSEJO: ReadonlyMap<string, readonly [bien: number, basta: number]> = new Map([
  ['legumbre', [4, Number.POSITIVE_INFINITY]],
  ['pescado', [3, 5]],
  ['carne', [0, 4]],
  ['roja', [0, 1]],
  ['huevos', [0, 4]],
  ['embutido', [0, 2]],
  ['fruta', [15, 24]],
  ['dulce', [0, 1]],
  ['clásico', [5, Number.POSITIVE_INFINITY]],
]);
const PUNTOS_CONSEJO = 12;
/** Points lost for each dish about the same food after these: strawberries every day are too many. */
const [VECES_SEMANA, CANSA_ALIMENTO] = [3, 6];
const TOPE_SEMANA = 40;

/** Counts the meals that a dish gives: its own, and those of its leftovers. */
export function apuntaComidas(ctx: CtxPlanificador, receta: Receta, comidas = 1): void {
  if (!ctx.equilibrio) return;
  const { grupos, alimentos } = fichaDe(receta, ctx.producto);
  const cuentan = grupos.filter(grupo => CONSEJO.has(grupo));
  for (const grupoOAlimento of [...cuentan, ...alimentos.slice(0, 1)])
    ctx.comidasDe.set(grupoOAlimento, (ctx.comidasDe.get(grupoOAlimento) ?? 0) + comidas);
}

/** Nobody wants gazpacho nor watermelon in January, nor a stew in August. */
const FUERA_DE_TIEMPO = 25;
const aDestiempo = ({ meses, deVerano, deInvierno }: Ficha, { mes }: CtxPlanificador): boolean =>
  meses.some(temporada => !temporada.includes(mes)) ||
  (deVerano && (mes < 5 || mes > 10)) ||
  (deInvierno && mes >= 6 && mes <= 9);

/** Tomatoes there always are; strawberries in November, nowhere. */
const SIN_MERCADO = 50;
const noLaHay = ({ mercado }: Ficha, { mes }: CtxPlanificador): boolean =>
  !!mercado?.length && !mercado.includes(mes);

/** Soya milk, seitan and bread without gluten are for those who have nothing else. */
const SUSTITUTO = 150;
const esSustituto = ({ sinLeche, sinGluten, sinCarne }: Ficha, ctx: CtxPlanificador): boolean =>
  (sinLeche && !ctx.sinLeche) || (sinGluten && !ctx.sinGluten) || (sinCarne && !ctx.sinCarne);
const noApetece = (ficha: Ficha, ctx: CtxPlanificador): boolean =>
  aDestiempo(ficha, ctx) || esSustituto(ficha, ctx);

/** What a dish, or a side, does for the week: little by little, not all the lentils on Monday. */
function deSemana(ficha: Ficha, ctx: CtxPlanificador): number {
  let puntos = aDestiempo(ficha, ctx) ? -FUERA_DE_TIEMPO : 0;
  for (const grupo of ficha.grupos) {
    const consejo = CONSEJO.get(grupo);
    if (!consejo) continue;
    const van = ctx.comidasDe.get(grupo) ?? 0;
    if (van < consejo[0] * ctx.parteSemana) puntos += PUNTOS_CONSEJO;
    if (van >= consejo[1]) puntos -= PUNTOS_CONSEJO * (1 + van - consejo[1]);
  }
  const otraVez = (ctx.comidasDe.get(ficha.alimentos[0] ?? '') ?? 0) - VECES_SEMANA;
  if (otraVez >= 0) puntos -= CANSA_ALIMENTO * (1 + otraVez);
  return (
    Math.max(-TOPE_SEMANA, puntos) -
    (esSustituto(ficha, ctx) ? SUSTITUTO : 0) -
    (noLaHay(ficha, ctx) ? SIN_MERCADO : 0)
  );
}

/* What the day has had already */

/** Points lost for the food that another dish of the day is about, and for any other that they share. */
const [MISMO_PLATO, MISMO_ALIMENTO, TOPE_MISMO] = [24, 8, 32];
/** Points lost for fruit or lentils twice in one day, however much of them waits to be eaten. */
const OTRA_VEZ = 48;

/** Notes what the date has been given, before its next slot is chosen. */
export function apuntaDia(ctx: CtxPlanificador, receta: BuscaReceta): void {
  const servidas = [...ctx.usadasHoy].flatMap(id => receta(id) ?? []).map(una => fichaDe(una, ctx.producto));
  ctx.alimentosHoy = new Set(servidas.flatMap(({ alimentos }) => alimentos));
  ctx.legumbreHoy = servidas.some(({ grupos }) => grupos.includes('legumbre'));
}

const repiteFruta = ({ frutas }: Ficha, { alimentosHoy }: CtxPlanificador): boolean =>
  frutas.some(una => alimentosHoy.has(una));

/** Whoever eats no meat has pulses twice a day, but not the same. */
const repiteLegumbre = ({ alimentos, grupos }: Ficha, ctx: CtxPlanificador): boolean =>
  ctx.legumbreHoy &&
  grupos.includes('legumbre') &&
  (!ctx.sinCarne || alimentos.some(uno => ctx.alimentosHoy.has(uno)));

function puntosDelDia(ficha: Ficha, ctx: CtxPlanificador): number {
  const { alimentos, grupos } = ficha;
  const { alimentosHoy, legumbreHoy } = ctx;
  let puntos = legumbreHoy && grupos.includes('legumbre') ? MISMO_PLATO : 0;
  for (const alimento of alimentos)
    if (alimentosHoy.has(alimento)) puntos += alimento === alimentos[0] ? MISMO_PLATO : MISMO_ALIMENTO;
  const otraVez = repiteFruta(ficha, ctx) || repiteLegumbre(ficha, ctx);
  return -Math.min(TOPE_MISMO, puntos) - (otraVez ? OTRA_VEZ : 0);
}

/** Nobody has breakfast on a pear alone, scrambled eggs in the middle of the morning, nor a coffee for a meal. */
const NO_ES_HORA = 30;
const noEsHora = ({ componente, papel, momento }: Receta, { hueco }: CtxPlanificador): boolean =>
  (componente && (hueco === 'desayuno' || papel === 'bebida')) ||
  (hueco === 'almuerzo' && !momento.includes('almuerzo') && !momento.includes('extra'));

/**
 * Points lost by a dish without any of the protein that its slot should give, of what is left of the day. Without
 * meat it is hard to come by; with it, nearly any dish has enough.
 */
const SIN_PROTEINA = { sinCarne: 90, conCarne: 30 };
function puntosProteina(receta: Receta, ctx: CtxPlanificador): number {
  const { objProt, acumProt, reparto, hueco, huecosPendientes } = ctx;
  if (!(objProt > 0)) return 0;
  const peso = huecosPendientes.reduce((suma, id) => suma + (reparto[id] ?? 0), 0) || 1;
  const cupo = (Math.max(objProt / 10, objProt - acumProt) * (reparto[hueco] ?? 0)) / peso;
  const { prot } = porRacion(receta);
  return cupo > 0
    ? -SIN_PROTEINA[ctx.sinCarne ? 'sinCarne' : 'conCarne'] *
        Math.max(0, 1 - (prot * (ctx.porcion || 1)) / cupo)
    : 0;
}

/** Points lost by a dish that brings a whole day's fat beyond what goes with its energy; by half of that, half. */
const DEMASIADA_GRASA = 200;
/** The target is the least that one needs: a little more does no harm. */
const GRASA_DE_SOBRA = 1.1;
function puntosGrasa(
  receta: Receta,
  { objKcal, acumKcal, objGras, acumGras, porcion }: CtxPlanificador,
): number {
  const tope = objGras * GRASA_DE_SOBRA;
  if (!(objKcal > 0 && tope > 0)) return 0;
  const porKcal = Math.max(tope / 10, tope - acumGras) / Math.max(objKcal / 10, objKcal - acumKcal);
  const { kcal, gras } = porRacion(receta);
  return (-DEMASIADA_GRASA * porcion * Math.max(0, gras - kcal * porKcal)) / tope;
}

/** What a dish adds or takes away of a week in which one eats well. */
export function puntosEquilibrio(receta: Receta, ctx: CtxPlanificador): number {
  if (!ctx.equilibrio) return 0;
  const ficha = fichaDe(receta, ctx.producto);
  const cansa = ctx.cansancio.get(receta.id) ?? 0;
  return (
    deSemana(ficha, ctx) +
    puntosDelDia(ficha, ctx) +
    puntosProteina(receta, ctx) +
    puntosGrasa(receta, ctx) -
    (noApetece(ficha, ctx) ? Math.max(0, cansa) : cansa) -
    (noEsHora(receta, ctx) ? NO_ES_HORA : 0)
  );
}

/* What goes beside a dish */

/** What a side adds or takes away of such a week. */
export function puntosLado(receta: Receta, ctx: CtxPlanificador): number {
  if (!ctx.equilibrio) return 0;
  const ficha = fichaDe(receta, ctx.producto);
  // The oil of a salad is what gets the vegetables eaten.
  const grasa = ficha.grupos.includes('verdura') ? 0 : puntosGrasa(receta, ctx);
  return deSemana(ficha, ctx) + puntosDelDia(ficha, ctx) + grasa;
}

/** Above this share of its energy in carbohydrate a dish has its bread, rice or potatoes already. */
const FECULA = 0.35;
const conFecula = ({ nutricion: { kcal, carb } }: Receta): boolean => 4 * carb >= FECULA * kcal;

export const esLacteo = (receta: Receta, { producto }: CtxPlanificador): boolean =>
  fichaDe(receta, producto).lacteo;

/**
 * Whether a side goes with a dish, and with the day: no fruit twice, no rice beside rice, nor salad beside salad, nor hot greens beside a stew, nor
 * potatoes beside pasta; bread, only for who has to eat a lot.
 */
export function pega(lado: Receta, plato: Receta, ctx: CtxPlanificador, faltaMucho: boolean): boolean {
  const [delLado, delPlato] = [fichaDe(lado, ctx.producto), fichaDe(plato, ctx.producto)];
  if (noApetece(delLado, ctx) || repiteFruta(delLado, ctx)) return false;
  const [alimento, nombre] = [delLado.alimentos[0], sinTildes(plato.nombre)];
  if (alimento && (delPlato.alimentos.includes(alimento) || nombre.includes(alimento))) return false;
  if (nombre.includes('ensalada') && sinTildes(lado.nombre).includes('ensalada')) return false;
  if (plato.ingredientes.some(({ p }) => p === lado.ingredientes[0]?.p)) return false;
  if (plato.papel && lado.papel === plato.papel) return false;
  if (delLado.lacteo && delPlato.lacteo) return false;
  if (ctx.suave && delLado.grupos.includes('fruta') && delPlato.grupos.includes('fruta')) return false;
  if (lado.papel !== 'guarnicion') return true;
  if (delPlato.grupos.includes('cuchara') && lado.equipo[0] !== 'crudo') return false;
  return !conFecula(lado) || !conFecula(plato) || (faltaMucho && delLado.pan);
}
