// What tomorrow's menu asks for this evening.

import { receta, S } from '../../cascara';
import { HUECOS } from '../../nucleo/comida/planificador';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import type { HuecoId, HuecoPlan, Receta } from '../../nucleo/tipos/comida';
import { esTupper } from './jornada';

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
  platosDe(iso, ({ sobras, fuera, cocinado }, { vispera }) => !!vispera && !sobras && !fuera && !cocinado);
export const visperaParaManana = (): DeManana[] => visperaDe(sumaDias(hoyISO(), 1));
/** The lunchbox of tomorrow, still to be cooked. */
export function tupperParaManana(): DeManana[] {
  const manana = sumaDias(hoyISO(), 1);
  const porHacer = ({ sobras, fuera, cocinado }: HuecoPlan) => !sobras && !fuera && !cocinado;
  return esTupper(manana, 'comida') ? platosDe(manana, porHacer).filter(({ h }) => h === 'comida') : [];
}
/** The frozen portions that are eaten on a date: they come out the evening before. */
export const sacarPara = (iso: string): DeManana[] => platosDe(iso, ({ congelada }) => !!congelada);
export const sacarParaManana = (): DeManana[] => sacarPara(sumaDias(hoyISO(), 1));
