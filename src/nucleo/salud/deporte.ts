// Training: sessions and what they burn, which events are sport, one session out of several records of it; the gym's
// routine and its sets.

export * from './deporte/agenda';
export * from './deporte/dosis';
export * from './deporte/editarRutina';
export * from './deporte/fundir';
export * from './deporte/objetivoPeso';
export * from './deporte/plantillas';
export * from './deporte/rutina';
export * from './deporte/series';
export * from './deporte/sesiones';
