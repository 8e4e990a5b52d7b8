// What the rest of the app, and the other areas of money, ask of the ledger and its screens. It runs nothing when
// loaded. Formats of amounts stand in nucleo/formato, names of months in nucleo/dinero/finanzas.

export * from './servicios/agenda';
export * from './servicios/cambios';
export * from './servicios/cierre';
export * from './servicios/colchon';
export * from './servicios/cuentas';
export * from './servicios/disponible';
export * from './servicios/documentos';
export * from './servicios/filas';
export * from './servicios/libro';
export * from './servicios/marco';
export * from './servicios/meses';
export * from './servicios/neto';
export * from './servicios/series';
export * from './servicios/traspasos';
