// What other areas may ask of Google's calendar.

export * from './eventos';
export { tarjetaComesFuera } from './hoy';
export { sincronizarCalendario } from './pasada';
export { olvidarPermisoLargo, tokenVivo } from './permiso';
export { tarjetaSemanaReal } from './semanaReal';
