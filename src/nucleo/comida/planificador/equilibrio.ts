// What makes a home eat well from week to week. All of it is off unless the configuration asks for it.

import { difDias } from '../../fechas';
import { sinTildes } from '../../formato';
import type { BuscaProducto, Plan, Receta } from '../../tipos/comida';
import { esPrincipal } from '../huecos';
import { cantidadDe } from '../ingredientes';
import type { CtxPlanificador } from './contexto';

/** Points that a main dish loses for each time it came up one week ago, two, three… */
const CANSA = [15, 7.5, 5, 2.5];
const TOPE_CANSA = 30;

/**
 * Meals of a week, by the tag of their dishes: below the first figure they are welcome, from the second on they
 * are not.
 */
const CONSEJO: Record<string, readonly [bien: number, basta: number]> = {
  legumbre: [4, Number.POSITIVE_INFINITY],
  pescado: [3, 5],
  huevos: [0, 3],
  embutido: [0, 1],
};
const PUNTOS_CONSEJO = 12;
const TOPE_CONSEJO = 30;

const PUNTOS_MISMO = 8;
const TOPE_MISMO = 24;
/** Less than this in a portion goes unnoticed. */
const SE_NOTA = 25;

/** How tired one is of each dish, by the weeks before the one that starts that Monday. */
export function cansancioDe(plan: Plan, lunes: string): Map<string, number> {
  const cansancio = new Map<string, number>();
  for (const [iso, dia] of Object.entries(plan)) {
    const semanas = Math.ceil(difDias(iso, lunes) / 7);
    const puntos = CANSA[semanas - 1];
    if (!puntos) continue;
    for (const [id, hueco] of Object.entries(dia ?? {}))
      if (hueco?.r && esPrincipal(id))
        cansancio.set(hueco.r, Math.min(TOPE_CANSA, (cansancio.get(hueco.r) ?? 0) + puntos));
  }
  return cansancio;
}

const notadas = new WeakMap<Receta, readonly string[]>();

/**
 * The foods that one notices in a dish, by the first word of their name: "Tomate cherry" is tomato. The first
 * is what the dish is about.
 */
export function alimentosDe(receta: Receta, producto: BuscaProducto | null): readonly string[] {
  let suyos = notadas.get(receta);
  if (suyos || !producto) return suyos ?? [];
  suyos = receta.ingredientes.flatMap(ingrediente => {
    const ficha = producto(ingrediente.p);
    const gramos = cantidadDe(ingrediente) * (ficha?.unidad === 'ud' ? (ficha.peso ?? SE_NOTA) : 1);
    const seNota = ficha && !ficha.basico && gramos / (receta.raciones || 1) >= SE_NOTA;
    return seNota ? (sinTildes(ficha.nombre).split(' ')[0] ?? []) : [];
  });
  notadas.set(receta, suyos);
  return suyos;
}

function puntosConsejo({ etiquetas = [] }: Receta, { comidasDe }: CtxPlanificador): number {
  let puntos = 0;
  for (const etiqueta of etiquetas) {
    const [bien, basta] = CONSEJO[etiqueta] ?? [];
    const van = comidasDe.get(etiqueta) ?? 0;
    if (bien !== undefined && van < bien) puntos += PUNTOS_CONSEJO;
    if (basta !== undefined && van >= basta) puntos -= PUNTOS_CONSEJO * (1 + van - basta);
  }
  return Math.max(-TOPE_CONSEJO, puntos);
}

/** What a dish adds or takes away of a week in which one eats well. */
export function puntosEquilibrio(receta: Receta, ctx: CtxPlanificador): number {
  if (!ctx.equilibrio) return 0;
  const repetidos = alimentosDe(receta, ctx.producto).filter(uno => ctx.alimentosHoy.has(uno)).length;
  return (
    puntosConsejo(receta, ctx) -
    (ctx.cansancio.get(receta.id) ?? 0) -
    Math.min(TOPE_MISMO, PUNTOS_MISMO * repetidos)
  );
}

/** Above this share of its energy in carbohydrate a dish has its bread, rice or potatoes already. */
const FECULA = 0.35;
const conFecula = ({ nutricion: { kcal, carb } }: Receta): boolean => 4 * carb >= FECULA * kcal;

/** Whether a side goes with a dish: no rice beside rice, nor bread beside pasta. */
export function pega(lado: Receta, plato: Receta, producto: BuscaProducto | null): boolean {
  const [suyo] = alimentosDe(lado, producto);
  if (suyo && alimentosDe(plato, producto).includes(suyo)) return false;
  return lado.papel !== 'guarnicion' || !conFecula(lado) || !conFecula(plato);
}
