export { CARPETA_FOTOS, hazFoto } from './camara';
export { cargarFotos, hayFotos, leerFoto } from './cargar';
