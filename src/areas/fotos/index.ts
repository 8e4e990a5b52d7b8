import type { Area } from '../../cascara';
import { quitarFotoFuera } from './fuera';

export const fotos: Area = {
  nombre: 'fotos',
  acciones: { 'quitar-foto-fuera': quitarFotoFuera },
};
