import type { Equipo, Receta } from '../tipos/comida';

/** What recipes ask for when nothing is cooked: no appliance, always there. */
export const SIN_FUEGO = 'crudo';

/** Whether the kitchen has an appliance: the user's word, else the catalogue's. */
export function equipoDe(
  id: string,
  catalogo: readonly Equipo[],
  propio: Record<string, boolean> | null | undefined,
): boolean {
  if (id === SIN_FUEGO) return true;
  if (propio && Object.hasOwn(propio, id)) return !!propio[id];
  return !!catalogo.find(equipo => equipo.id === id)?.tiene;
}

/** Whether a dish travels well in a lunchbox. */
export const viajaBien = (receta: Receta): boolean =>
  !!receta.sobras || !!receta.etiquetas?.includes('tupper');
