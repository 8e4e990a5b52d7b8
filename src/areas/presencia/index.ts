import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { renderPresencia } from './pantalla';
import { sincronizarPresencia } from './redes';

export const presencia: Area = {
  nombre: 'presencia',
  acciones,
  pantallas: { 'aj-presencia': renderPresencia },
  alArrancar: sincronizarPresencia,
  vecinos: { sincronizarPresencia },
};
