export * from './documento';
