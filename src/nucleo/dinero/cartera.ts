export { type Descuadre, descuadre, descuadres, FACTORES_SPLIT, factorSplit } from './cartera/descuadres';
