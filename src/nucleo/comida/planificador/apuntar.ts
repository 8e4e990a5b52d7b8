// What a run counts as it goes: what the plan takes of the pantry, and what the week has had.

import type { HuecoPlan, Macros, Receta } from '../../tipos/comida';
import { cantidadDe } from '../ingredientes';
import { apuntaMacros } from './acompanar';
import { type CtxPlanificador, suma1 } from './contexto';
import { apuntaComidas } from './equilibrio';
import { apuntaPaquetes } from './puntos';

/* The virtual pantry: what is at home until the big shop, less what the plan uses of it */

export const antesDeLaCompra = ({ hoy, compras }: CtxPlanificador, iso: string): boolean =>
  !!hoy && iso >= hoy && !compras.some(compra => compra >= hoy && compra <= iso);

export function enStock({ stock, tengo }: CtxPlanificador, p: string): number {
  let queda = stock.get(p);
  if (queda === undefined) stock.set(p, (queda = tengo?.(p) ?? 0));
  return queda;
}

export function gastaStock(ctx: CtxPlanificador, receta: Receta, iso: string, factor: number): void {
  if (!ctx.soloConDespensa && !antesDeLaCompra(ctx, iso)) return;
  for (const ingrediente of receta.ingredientes)
    ctx.stock.set(ingrediente.p, Math.max(0, enStock(ctx, ingrediente.p) - cantidadDe(ingrediente, factor)));
}

/** Counts a recipe as cooked this week. */
export function apuntaUso(ctx: CtxPlanificador, receta: Receta, comidas = 1): void {
  ctx.usadas.add(receta.id);
  suma1(ctx.vecesSemana, receta.id);
  suma1(ctx.carnes, receta.carne);
  if (receta.carne === 'roja') ctx.carneRoja++;
  apuntaComidas(ctx, receta, comidas);
}

/** The meals of a cooking that are still to come, this one included. */
export const comidasDe = ({ restantes = 0 }: HuecoPlan, comensales: number): number =>
  1 + Math.floor(restantes / comensales);

/** Counts a dish placed or kept on a date; `factor` is how much of the recipe is cooked. */
export function apunta(
  ctx: CtxPlanificador,
  receta: Receta,
  iso: string,
  factor: number,
  totales: Macros,
  { gasta = true, porcion = 1, comidas = 1 }: { gasta?: boolean; porcion?: number; comidas?: number } = {},
): void {
  apuntaPaquetes(ctx, receta, iso, factor);
  apuntaMacros(totales, receta, porcion);
  if (gasta) gastaStock(ctx, receta, iso, factor);
  ctx.usadasHoy.add(receta.id);
  apuntaUso(ctx, receta, comidas);
}
