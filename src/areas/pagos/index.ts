import type { Area } from '../../cascara';
import { abrirCapturaPendiente } from './preguntar';
import { conciliarPagos, recogerPagos, sincronizarPagos } from './recoger';
import { acciones, bloquePagos } from './tarjeta';

export const pagos: Area = {
  nombre: 'pagos',
  acciones,
  alArrancar: recogerPagos,
  alVolver: recogerPagos,
  vecinos: { conciliarPagos, sincronizarPagos, abrirCapturaPendiente, bloquePagos },
};
