// What other areas may ask of what comes back every few weeks, months or years.

export { botonesRecordatorio } from './caja';
export * from './estado';
