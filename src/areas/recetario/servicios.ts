export { hojaReceta } from './ficha';
export { CARPETA_RECETAS } from './fotos';
