// What other areas may ask of what comes back every few weeks, months or years.

export { filaRecordatorio } from './caja';
export * from './estado';
export { hojaRecordatorio } from './hojas';
