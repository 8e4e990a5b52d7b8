// Training sessions: what they burn, which events are sport, and one session out of several records of it.

export * from './deporte/agenda';
export * from './deporte/fundir';
export * from './deporte/objetivoPeso';
export * from './deporte/sesiones';
