// What other areas ask of the photographs, which only the phone app takes.

export { CARPETA_FOTOS, hazFoto } from './camara';
export { cargarFotos, hayFotos, leerFoto } from './cargar';
export { borrarFotoFuera, fotoDeFuera, olvidarFotoFuera, pintaFotoFuera } from './fuera';
