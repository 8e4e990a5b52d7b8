export { sanidadDeMascotas, tareasDeMascotas, textoSanidad, tipoDeLaMascota } from './estado';
export { renderMascotas } from './lista';
