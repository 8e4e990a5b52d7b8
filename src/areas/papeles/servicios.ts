export { filaDocumento, hojaAdjunto } from './adjuntos';
export { hojaGarantia } from './hojas';
