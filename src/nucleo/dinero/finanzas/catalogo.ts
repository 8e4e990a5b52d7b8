import type { Lista } from '../../listas';
import { type Categoria, type Centimos, centimos, type Movimiento, type SubPlana } from '../../tipos/dinero';

export type Subs = ReadonlyMap<string, SubPlana>;
export type Lado = 'entra' | 'sale';

/** Where a movement goes whose subcategory the catalogue lacks: it is still money and is always shown. */
export const SIN_CAT = {
  id: 'otros',
  padre: 'otros',
  nombre: 'Sin clasificar',
  padreNombre: 'Sin clasificar',
  icono: 'info',
} as const;

/** Where the one charge for a month of a card goes, when its purchases count. */
export const LIQUIDACION = 'liquidacion-tarjeta';

export const subcategorias = (cats: Lista<Categoria>): SubPlana[] =>
  (cats ?? []).flatMap(padre =>
    (padre.sub ?? []).map(sub =>
      // Built for each computation, and ten times faster than a spread.
      Object.assign({}, sub, {
        padre: padre.id,
        padreNombre: padre.nombre,
        icono: padre.icono,
        signo: padre.signo ?? '-',
        traspaso: Boolean(padre.traspaso),
        interno: Boolean(padre.interno),
      }),
    ),
  );

/** The flat catalogue by subcategory id. Build it once for each computation. */
export const mapaSubs = (cats: Lista<Categoria>): Subs => new Map(subcategorias(cats).map(s => [s.id, s]));

export const subDe = (mv: Movimiento, subs: Subs | null | undefined): SubPlana | undefined =>
  mv.sub ? subs?.get(mv.sub) : undefined;

/** Under what a movement is grouped: its subcategory with its parent, or that of what is not known. */
export const padreDe = (mv: Movimiento, subs: Subs): SubPlana | typeof SIN_CAT => subDe(mv, subs) ?? SIN_CAT;

export const esInterno = (mv: Movimiento, subs: Subs): boolean => Boolean(subDe(mv, subs)?.interno);

/** A capture that never reached the bank counts nowhere. */
export const haCaducado = (mv: Movimiento): boolean => Boolean(mv.provisional && mv.caducada);

/**
 * The one rule that says on which side of the books a movement falls. A known subcategory decides, whatever
 * the amount's sign: a refund of groceries is spending with a negative weight, not income.
 */
export function ladoDe(mv: Movimiento | null | undefined, subs?: Subs | null): Lado | null {
  if (mv?.cents == null || haCaducado(mv)) return null;
  const sub = subDe(mv, subs);
  if (sub) {
    if (sub.traspaso || sub.interno) return null;
    return sub.signo === '+' ? 'entra' : 'sale';
  }
  return mv.cents > 0 ? 'entra' : mv.cents < 0 ? 'sale' : null;
}

/** The amount seen from its side; summed with its sign, so that refunds subtract. */
export const centsDeLado = (mv: Movimiento, lado: Lado | null): Centimos =>
  centimos(lado === 'sale' ? 0 - (mv.cents ?? 0) : (mv.cents ?? 0));
