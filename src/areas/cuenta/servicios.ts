// What other areas may ask of the account and the shared home.

export { crearHogar, unirseAHogar } from './miembros';
export { conLoConocido, conLoDelHogar, olvidarPasosDelHogar, ponHogar, viveEnOtra } from './mudanza';
export { pasar } from './pasada';
export { borrarPerfil } from './pasada/perfil';
export { olvidarCuenta } from './salida';
export { disponible, estadoCuenta, haySesion, tokenActual } from './sesion';
export { SinSesion } from './sesion/config';
export { boteSinSitio, tarjetaCuenta } from './tarjeta';
export { enTurno } from './turno';
