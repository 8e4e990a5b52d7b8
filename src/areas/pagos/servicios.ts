// What other areas ask of the card payments that the phone saw.

export { fundirPagos } from './fundir';
export { abrirCapturaPendiente } from './preguntar';
export { conciliarPagos, sincronizarPagos } from './recoger';
export { bloquePagos, estadoPagos } from './tarjeta';
