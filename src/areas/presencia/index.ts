import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { renderPresencia } from './pantalla';
import { sincronizarPresencia } from './redes';

export const presencia: Area = {
  nombre: 'presencia',
  modulos: {
    presencia: {
      icono: 'casa',
      nombre: 'Avisos al llegar a casa',
      de: 'Te dice qué toca al conectarte al wifi de casa. Necesita permisos aparte.',
      alCambiar: sincronizarPresencia,
    },
  },
  acciones,
  pantallas: { 'aj-presencia': renderPresencia },
  alArrancar: sincronizarPresencia,
};
