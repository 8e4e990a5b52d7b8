// The cooking session: its day, what it cooks and in which order.
export * from './sesion/dia';
export * from './sesion/menu';
export * from './sesion/ordenar';
export * from './sesion/pasos';
