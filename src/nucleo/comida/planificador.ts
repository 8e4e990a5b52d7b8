/**
 * What the household eats. A planning run starts from a configuration, keeps one mutable context and places
 * the slots date by date; it changes the stored records in place and knows them by identity.
 */
export * from './dieta';
export * from './huecos';
export * from './planificador/acompanar';
export { apunta, apuntaUso } from './planificador/apuntar';
export * from './planificador/cambio';
export * from './planificador/contexto';
export * from './planificador/dia';
export * from './planificador/filtro';
export * from './planificador/puntos';
export * from './planificador/semana';
export * from './planificador/sobras';
