export { plantas, plantasPorAbonar, plantasQueUrgen, riegoDe, textoRiego } from './estado';
