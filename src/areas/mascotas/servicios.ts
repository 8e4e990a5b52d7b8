export { sanidadDeMascotas, textoSanidad } from './estado';
