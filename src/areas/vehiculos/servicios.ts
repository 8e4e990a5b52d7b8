export { resumenCoche, textoVence, vehiculos, venceDelCoche } from './estado';
export { renderCoche } from './pantalla';
