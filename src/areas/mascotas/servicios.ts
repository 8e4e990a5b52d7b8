export { sanidadDeMascotas, textoSanidad, tipoDeLaMascota } from './estado';
