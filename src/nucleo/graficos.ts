// Turns series of numbers into charts as markup. A missing value is a gap, never a zero; axis marks are
// round; colours come from the style sheet. Texts for people arrive escaped and are placed as they are.
export * from './graficos/areas';
export * from './graficos/barras';
export * from './graficos/ejes';
export * from './graficos/lineas';
export * from './graficos/partes';
export { TOKENS_SERIE, tokenSerie } from './graficos/trazo';
