// What other areas ask of the cares: what a day holds, the cycle, what travels, and the cards of Today.

export * from './botiquin/estado';
export * from './ciclo/estado';
export { tarjetaCicloHoy } from './ciclo/tarjeta';
export * from './habitos/estado';
export { semanaHabito, tarjetaHabitosHoy, textoSemana } from './habitos/pantalla';
export * from './suplementos/estado';
export { tarjetaSuplHoy } from './suplementos/hoy';
export { tarjetaTratamientosHoy } from './tratamientos/pantalla';
