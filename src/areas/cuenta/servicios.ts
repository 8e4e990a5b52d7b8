// What other areas may ask of the account and the shared house.

export { type CopiaCompleta, sumarCopia } from './copia';
export {
  comparte,
  dominios,
  elHogar,
  escalon,
  hayCasa,
  miembros,
  nombreMiembro,
  ponHogar,
  uids,
} from './hogar';
export { conNube, disponible, haySesion, tokenActual } from './sesion';
export { enTurno } from './turno';
