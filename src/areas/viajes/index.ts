import type { Area } from '../../cascara';
import { ajustarZona, fueraHoy, viajeDe } from './zona';

export const viajes: Area = {
  nombre: 'viajes',
  vecinos: { ajustarZona, fueraHoy, viajeDe },
};
