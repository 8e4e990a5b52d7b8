export * from './alias';
export * from './carga';
export * from './copias';
export * from './diferencia';
export * from './documento';
export * from './migraciones';
