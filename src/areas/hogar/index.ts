import type { Area } from '../../cascara';
import { cifrasDelMes, hayMes, renderElMes, resumenMes } from './mes';

export const hogar: Area = {
  nombre: 'hogar',
  vecinos: { renderElMes, resumenMes, hayMes, cifrasDelMes },
};
