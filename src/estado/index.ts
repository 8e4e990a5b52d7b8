export * from './alias';
export * from './carga';
export * from './copias';
export * from './documento';
export * from './migraciones';
