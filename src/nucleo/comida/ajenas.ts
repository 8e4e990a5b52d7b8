import type { Plan, Receta } from '../tipos/comida';
import { CATALOGO_HUECOS } from './huecos';

/** The dishes of the plan that somebody else of the home cooks by a recipe of their own: nothing but the name is known. */
export function recetasAjenas(plan: Plan): Map<string, Receta> {
  const ajenas = new Map<string, Receta>();
  for (const dia of Object.values(plan))
    for (const hueco of Object.values(dia))
      if (hueco?.r && hueco.nombre)
        ajenas.set(hueco.r, {
          id: hueco.r,
          nombre: hueco.nombre,
          ajena: true,
          minutos: 0,
          equipo: [],
          ingredientes: [],
          momento: [...CATALOGO_HUECOS],
          nutricion: { kcal: 0, prot: 0, carb: 0, gras: 0 },
        });
  return ajenas;
}
