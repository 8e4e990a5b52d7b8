import type { Area } from '../../cascara';
import { abrirCapturaPendiente } from './preguntar';
import { conciliarPagos, recogerPagos, sincronizarPagos } from './recoger';
import { acciones, bloquePagos } from './tarjeta';

export const pagos: Area = {
  nombre: 'pagos',
  acciones,
  vecinos: { recogerPagos, conciliarPagos, sincronizarPagos, abrirCapturaPendiente, bloquePagos },
};
