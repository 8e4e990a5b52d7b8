// Running: paces, the plan and its sessions, and what the runs done say.

export * from './carrera/dia';
export * from './carrera/marcas';
export * from './carrera/plan';
export * from './carrera/ritmos';
export * from './carrera/tipos';
export * from './carrera/tramos';
export * from './carrera/veredicto';
