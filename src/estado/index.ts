export * from './alias';
export {
  CHARLA_ASISTENTE,
  CLAVE_LEJOS,
  type DeOtra,
  hayIlegible,
  loDeOtraLejos,
  olvidarIlegible,
} from './almacen';
export * from './carga';
export * from './copias';
export * from './diferencia';
export * from './documento';
export { pareceSano } from './forma';
export { fotoDe } from './foto';
export * from './migraciones';
export { textoConCalma } from './texto';
