// Records as JSON knows them: what comes from outside may be anything.

export type Mapa = Record<string, unknown>;
export const esMapa = (x: unknown): x is Mapa => typeof x === 'object' && x !== null && !Array.isArray(x);
