// Reading what a provider or a model wrote, whatever shape it has.

import { esObjeto } from '../mapa';

/** What stands at the end of that way; undefined where it breaks off. */
export const en = (x: unknown, ...camino: readonly (string | number)[]): unknown =>
  camino.reduce<unknown>((valor, paso) => (esObjeto(valor) ? valor[paso] : undefined), x);

export const listaDe = (x: unknown): readonly unknown[] => (Array.isArray(x) ? x : []);

/** Texts and figures as text; anything else is none. */
export const textoDe = (x: unknown): string =>
  typeof x === 'string' ? x : typeof x === 'number' ? String(x) : '';

export const cuentaDe = (x: unknown): number => (typeof x === 'number' && x > 0 ? x : 0);

/** The texts of a list of parts; those of another kind (what a model thought) are left out. */
export const textosDe = (partes: unknown, tipo?: string): string[] =>
  listaDe(partes)
    .filter(parte => !tipo || en(parte, 'type') === tipo)
    .map(parte => textoDe(en(parte, 'text')));
