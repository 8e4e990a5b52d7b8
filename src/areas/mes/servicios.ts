// What other areas may ask of the days: what happens on each, and the sheet that writes an event down.

export * from './dia';
export { hojaEvento } from './evento';
