// What other areas may ask of Google's calendar.

export * from './eventos';
export { tarjetaComesFuera } from './hoy';
export { olvidarPermisoLargo, tokenVivo } from './permiso';
export { tarjetaSemanaReal } from './semanaReal';
export { sincronizarCalendario } from './sincro';
