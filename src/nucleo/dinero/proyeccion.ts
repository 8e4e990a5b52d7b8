// What the household would own in some years if it went on as now, and what changes that.

export * from './proyeccion/banda';
export * from './proyeccion/escenario';
export * from './proyeccion/partida';
export * from './proyeccion/proyectar';
export * from './proyeccion/supuestos';
