// What other areas may ask of the encrypted copy.

export { sincroActiva } from './contexto';
export { ficheroDeLaNube } from './disco';
export { estadoSincro } from './tarjeta';
