// What a month still lacks and what in it does not add up. A month with nothing recorded is never ready.

export * from './cierre/capturas';
export { esperadosDe } from './cierre/esperados';
export { cierreDeMes } from './cierre/mes';
export * from './cierre/recordar';
export { cuadreDeSaldos } from './cierre/saldos';
export type * from './cierre/tipos';
