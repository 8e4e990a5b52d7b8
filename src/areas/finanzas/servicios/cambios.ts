// What writes the ledger on behalf of several screens. Save for `cambiar`, undo, saving and repainting are the caller's.

import { mutar, S } from '../../../cascara';
import {
  aprender,
  conceptoDeLaApp,
  firmaCorta,
  type ParejaInterna,
  parejasInternas,
} from '../../../nucleo/dinero/finanzas';
import type { Movimiento } from '../../../nucleo/tipos/dinero';
import { catsGasto, estaIgnorado, movimientosTodos } from './libro';
import { mientrasNoCambie } from './memoria';

/** One undoable change of the ledger, and of all that shows its figures. */
export const cambiar = <T>(etiqueta: string, fn: () => T): T =>
  mutar(etiqueta, ['fin'], ['hoy', 'mod-finanzas', 'todo', 'cabecera'], fn);

/** Files a movement where a person said. The next ones of the same shop will follow, if the concept names one. */
export function ponerCategoriaAMano(m: Movimiento | undefined, sub: string | undefined): boolean {
  if (!m || !sub) return false;
  if (!conceptoDeLaApp(m)) S.fin.reglas = aprender(S.fin.reglas, m.concepto, sub);
  ficha(m, sub);
  return true;
}

/** Files a movement by a decision about it alone: nothing is learned. */
export function ficha(m: Movimiento, sub: string) {
  m.sub = sub;
  m.subManual = true;
  delete m.sinCat;
}

/** The key under which two movements are known to be no pair. */
export const claveDePar = (a: { id: string }, b: { id: string }): string => `par:${firmaCorta([a.id, b.id])}`;

/** Neither was filed by a person, and nobody said that they are no pair. */
export const emparejables = (a: Movimiento, b: Movimiento): boolean =>
  !a.subManual && !b.subManual && !estaIgnorado(claveDePar(a, b));

/**
 * Marks the transfers between two accounts of the user that came in with different files, and says how many. Only
 * between accounts that are both known: a salary and a rent of one amount would otherwise cancel out.
 */
export function emparejarInternos(): number {
  const pares = mientrasNoCambie<ParejaInterna[]>('emparejar', () =>
    parejasInternas(
      movimientosTodos().filter(m => m.cuenta),
      catsGasto(),
    ).filter(({ sale, entra }) => emparejables(sale, entra)),
  );
  for (const { sale, entra } of pares) {
    for (const m of [sale, entra]) {
      m.sub = 'entre-cuentas';
      delete m.sinCat;
    }
    sale.parAuto = entra.id;
    entra.parAuto = sale.id;
  }
  return pares.length;
}
