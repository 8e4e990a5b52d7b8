// What other areas may ask of the account and the shared house.

export { crearHogar, unirseAHogar } from './casa';
export { conLoDeCasa, ponHogar, viveEnOtra } from './hogar';
export { pasar } from './pasada';
export { borrarPerfil } from './pasada/perfil';
export { olvidarCuenta } from './salida';
export { estadoCuenta, haySesion, tokenActual } from './sesion';
export { SinSesion } from './sesion/config';
export { boteSinSitio, tarjetaCuenta } from './tarjeta';
export { enTurno } from './turno';
