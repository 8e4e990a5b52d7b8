// What Today and the body's screen show of sport.

export { vistaCuerpoHoy } from './cuerpoHoy';
export { tarjetaDeporteHoy } from './hoy';
export { vistaGimnasio } from './rutina';
