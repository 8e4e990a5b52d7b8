export { plantasPorAbonar, plantasQueUrgen, textoRiego } from './estado';
