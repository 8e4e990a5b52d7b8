export { resumenSuministros, textoSuministro, tipoDe, veredictosSuministros } from './estado';
export { renderSuministros } from './pantalla';
