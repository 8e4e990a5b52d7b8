export { CARPETA_FOTOS, hazFoto } from './camara';
export { cargarFotos, leerFoto } from './cargar';
