import { type Area, S } from '../../cascara';
import { acciones } from './acciones';
import { avisosDePlantas } from './avisos';
import { plantasQueUrgen, resumenPlantas } from './estado';
import { vence } from './vence';

export const plantas: Area = {
  nombre: 'plantas',
  modulos: {
    plantas: {
      icono: 'hoja',
      nombre: 'Plantas',
      de: 'Cuándo toca regar cada una. Aprende tu ritmo en vez de creerse el del catálogo.',
      palabras: 'regar',
      enMapa: () => ({
        destino: 'mod-seres',
        familia: 'casa',
        resumen: resumenPlantas(),
        punto: plantasQueUrgen().some(({ e }) => e.estado === 'urgente') ? 'ambar' : '',
        vacia: !S.plantas.length,
      }),
    },
  },
  acciones,
  vence: [vence],
  avisos: { riego: avisosDePlantas },
};
