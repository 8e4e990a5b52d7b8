// The portfolio. Nothing here reads the clock or the network, and what is given is never changed.

export * from './cartera/cotizar';
export * from './cartera/descuadres';
export * from './cartera/divisas';
export {
  conCompra,
  costeMedio,
  lotesVivos,
  unidadesDe,
  unidadesVivas,
  valorSinCompras,
} from './cartera/operaciones';
export { valoresPorMes } from './cartera/porMes';
export * from './cartera/rentabilidad';
export * from './cartera/valor';
