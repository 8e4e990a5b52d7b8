// The moments in the life of the app in which areas take part.

import { anotar } from '../nucleo/registro';
import type { Area } from './area';

/** The areas that are there, in their order. */
export const AREAS: Area[] = [];

type Momento = 'alArrancar' | 'alVolver' | 'alIrse' | 'alGuardar' | 'alRehacer';

async function avisar(area: Area, momento: Momento) {
  try {
    await area[momento]?.();
  } catch (error) {
    anotar(`${momento}:${area.nombre}`, error);
  }
}

/** No area stops the others, and none is waited for. */
export const llega = (momento: Momento) => {
  for (const area of AREAS) void avisar(area, momento);
};
