// The photographs of the dishes: the user's own, else the recipe's.

import { S } from '../../cascara';
import { esc } from '../../nucleo/formato';
import { ficheroDeFoto } from '../../nucleo/fotos';
import { type Html, html, NADA } from '../../nucleo/html';
import type { Receta } from '../../nucleo/tipos/comida';
import { hayFotos } from '../fotos/servicios';

/** The private folder that holds them. */
export const CARPETA_RECETAS = 'recetas';

/** The file of the user's own photograph of a dish, or nothing. */
export const fotoPropia = (id: string): string =>
  Object.hasOwn(S.fotosRecetas ?? {}, id) ? ficheroDeFoto(S.fotosRecetas[id]) : '';

/** The photograph of a dish; an own one is filled in later, by `cargarFotos`. */
export function fotoReceta({ id, foto }: Pick<Receta, 'id' | 'foto'>, clase: string): Html {
  const propia = hayFotos() ? fotoPropia(id) : '';
  if (propia)
    return html`
      <img class="${esc(clase)}" alt="" data-foto="${esc(propia)}" data-carpeta="${esc(CARPETA_RECETAS)}">
    `;
  return foto ? html`<img class="${esc(clase)}" alt="" loading="lazy" src="${esc(foto)}">` : NADA;
}
