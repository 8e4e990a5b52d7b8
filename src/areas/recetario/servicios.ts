export { hojaReceta } from './ficha';
