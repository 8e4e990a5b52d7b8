// Turns series of numbers into charts as markup. A missing value is a gap, never a zero; axis marks are
// round; colours come from the style sheet. Texts for people arrive escaped and are placed as they are.
export * from './areas';
export * from './barras';
export * from './ejes';
export * from './lineas';
export * from './partes';
export { TOKENS_SERIE, tokenSerie } from './trazo';
