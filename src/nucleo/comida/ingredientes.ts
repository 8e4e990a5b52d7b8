export * from './ingredientes/cantidad';
export * from './ingredientes/enlace';
export { alergenosDeLinea, UNIDADES } from './ingredientes/linea';
