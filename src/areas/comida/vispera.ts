// What tomorrow's menu asks for this evening.

import { receta, S } from '../../cascara';
import { HUECOS } from '../../nucleo/comida/planificador';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';

export interface DeManana {
  h: HuecoId;
  r: Receta;
}

const platosDe = (iso: string, sirve: (celda: HuecoPlan, plato: Receta) => boolean): DeManana[] =>
  HUECOS.flatMap(h => {
    const celda = S.plan[iso]?.[h];
    const r = celda?.comido ? undefined : receta(celda?.r);
    return celda && r && sirve(celda, r) ? { h, r } : [];
  });

/** The dishes of a date that need something done the evening before. */
export const visperaDe = (iso: string): DeManana[] =>
  platosDe(iso, ({ sobras, fuera }, { vispera }) => !!vispera && !sobras && !fuera);
export const visperaParaManana = (): DeManana[] => visperaDe(sumaDias(hoyISO(), 1));
/** The frozen portions to take out tonight. */
export const sacarParaManana = (): DeManana[] =>
  platosDe(sumaDias(hoyISO(), 1), ({ congelada }) => !!congelada);
