// What other areas ask of the body's readings.

export * from './datos';
