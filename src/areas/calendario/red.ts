// Where the calendar asks, and how long it waits for an answer.

const DE_GOOGLE = 'https://www.googleapis.com/calendar/v3';

export const red = { google: DE_GOOGLE, puente: '', tiempo: 8000 };

/** The app's own bridge, which renews the permission; empty: nothing does. */
export function usarBase(puente: string, google = DE_GOOGLE) {
  Object.assign(red, { puente: puente.replace(/\/$/, ''), google });
}
export function usarTiempo(ms: number) {
  red.tiempo = ms || 8000;
}
