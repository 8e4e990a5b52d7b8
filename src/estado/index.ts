export * from './alias';
export { CHARLA_ASISTENTE, CLAVE_WEB, hayIlegible, olvidarIlegible } from './almacen';
export * from './carga';
export * from './copias';
export * from './diferencia';
export * from './documento';
export { pareceSano } from './forma';
export * from './migraciones';
