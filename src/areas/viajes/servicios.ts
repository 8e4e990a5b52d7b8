// What other areas may ask of trips and kinds of day. Each file tells what it holds in its first lines.

export { apuntarViaje, ponerModo, quitarViaje } from './menu';
export * from './propuestas';
export * from './zona';
