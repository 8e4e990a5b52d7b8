export { textoSuministro, veredictosSuministros } from './estado';
export { renderSuministros } from './pantalla';
