import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { avisosDePlantas } from './avisos';
import { plantasQueUrgen, resumenPlantas } from './estado';
import { renderPlantas } from './lista';

export const plantas: Area = {
  nombre: 'plantas',
  acciones,
  avisos: { riego: avisosDePlantas },
  vecinos: { plantasQueUrgen, renderPlantas, resumenPlantas },
};
