import type { Area } from '../../cascara';
import { acciones, cambiarAntelacion } from './acciones';
import { avisosCumples, avisosRegalo } from './avisos';
import { cumplesProximos, resumenCumples, todosLosCumples } from './estado';
import { renderCumples } from './pantalla';

export const cumples: Area = {
  nombre: 'cumples',
  acciones,
  avisos: { cumples: avisosCumples, regalo: avisosRegalo },
  pantallas: { 'mod-cumples': renderCumples },
  grupos: [{ caja: 'cu-alergias', atributo: 'data-a', varios: true }],
  cambios: [{ campo: '#rg-dias', al: cambiarAntelacion }],
  vecinos: { cumplesProximos, resumenCumples, todosLosCumples },
};
