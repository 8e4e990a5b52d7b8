import type { Area } from '../../cascara';
import { avisarArranqueCorrecto } from './version';

/** What the start needs of it; the notices themselves come with `resto.ts`. */
export const avisos: Area = {
  nombre: 'avisos',
  vecinos: { avisarArranqueCorrecto },
};
