export { CARPETA_RECETAS } from './fotos';
