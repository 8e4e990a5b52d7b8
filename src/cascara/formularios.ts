// What the pieces of a form do when they are touched. It comes with the other areas: the first screen holds no form.

import type { Area } from './area';
import { conmutar } from './pagina';
import { cambiarSigno, contar, decirFicheros, elegirOpcion } from './piezas';

export const formularios: Area = {
  nombre: 'formularios',
  acciones: {
    'cambiar-signo': cambiarSigno,
    conmutar: ({ b }) => conmutar(b),
    contar,
    'elegir-opcion': elegirOpcion,
  },
  cambios: [{ campo: '.campo input[type="file"]', al: decirFicheros }],
};
