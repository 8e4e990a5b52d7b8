import type { Ingrediente } from '../../tipos/comida';

export const esLibre = (p: string): boolean => p.startsWith('libre:');

/**
 * How much of its product an ingredient takes. One that is only text ("200 g de pollo") has no product to
 * measure it by: the whole line is one piece, or none when there is nothing to buy.
 */
export const cantidadDe = ({ p, c }: Ingrediente, factor = 1): number =>
  (esLibre(p) ? Math.sign(c) : c) * factor;
/** Something to buy that is only text. */
export const sinCatalogo = ({ p, c }: Ingrediente): boolean => esLibre(p) && c > 0;
