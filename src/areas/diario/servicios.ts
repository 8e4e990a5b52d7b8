export { montarPDF } from './pdf';
export { tarjetaDiario } from './tarjeta';
