export { plantas, plantasPorAbonar, plantasQueUrgen, riegoDe, textoRiego, tipoDeLaPlanta } from './estado';
