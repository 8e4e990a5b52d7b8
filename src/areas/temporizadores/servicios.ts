// What other areas ask of the kitchen timers. Timers are not undone: nothing here records a step.

export { chipTemporizador } from './chip';
export * from './servicios/alarma';
export * from './servicios/cambios';
export * from './servicios/lista';
export * from './servicios/pulsar';
export { vibrar } from './servicios/sonido';
export * from './servicios/tictac';
export * from './servicios/tira';
