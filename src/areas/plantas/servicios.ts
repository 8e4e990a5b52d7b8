export { plantas, riegoDe, textoRiego, tipoDeLaPlanta } from './estado';
