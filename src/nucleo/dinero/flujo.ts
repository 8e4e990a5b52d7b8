// What comes in, what goes out and what is left, at three depths, down to the movements behind a point. Amounts are
// whole cents from end to end, and a month without data is null.

export { mesesHasta } from '../meses';
export { ladoDe } from './finanzas/catalogo';
export * from './flujo/cruce';
export * from './flujo/detalle';
export * from './flujo/estado';
export * from './flujo/series';
export * from './flujo/superSerie';
export * from './flujo/vistas';
