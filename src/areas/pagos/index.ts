import type { Area } from '../../cascara';
import { recogerPagos } from './recoger';
import { acciones } from './tarjeta';

export const pagos: Area = {
  nombre: 'pagos',
  acciones,
  alArrancar: recogerPagos,
  alVolver: recogerPagos,
};
