// What other areas may ask of Google's calendar.

export * from './eventos';
export { tarjetaComesFuera } from './hoy';
export { tokenVivo } from './permiso';
export { tarjetaSemanaReal } from './semanaReal';
