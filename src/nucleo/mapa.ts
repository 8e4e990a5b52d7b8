// Records as JSON knows them: what comes from outside may be anything.

export type Mapa = Record<string, unknown>;
/** A list is one, too. */
export const esObjeto = (x: unknown): x is Mapa => typeof x === 'object' && x !== null;
export const esMapa = (x: unknown): x is Mapa => esObjeto(x) && !Array.isArray(x);
