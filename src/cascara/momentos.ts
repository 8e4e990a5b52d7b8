// The moments in the life of the app in which areas take part.

import { anotar } from '../nucleo/registro';
import type { Area } from './area';

const MOMENTOS = ['alArrancar', 'alVolver', 'alIrse', 'alGuardar', 'alRehacer'] as const;
type Momento = (typeof MOMENTOS)[number];

const pasos: Record<Momento, (() => Promise<void>)[]> = {
  alArrancar: [],
  alVolver: [],
  alIrse: [],
  alGuardar: [],
  alRehacer: [],
};

export function apuntarMomentos(area: Area) {
  for (const momento of MOMENTOS) {
    const paso = area[momento];
    if (!paso) continue;
    pasos[momento].push(async () => {
      try {
        await paso();
      } catch (error) {
        anotar(`${momento}:${area.nombre}`, error);
      }
    });
  }
}

/** No step stops the others, and none is waited for. */
export const llega = (momento: Momento) => {
  for (const paso of pasos[momento]) void paso();
};
