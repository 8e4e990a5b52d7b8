// The money slice and what is read of it. These change nothing.

import { D, S, unaVezPorPasada } from '../../../cascara';
import { S_VACIO } from '../../../estado';
import {
  aliasDeCuentas,
  haCaducado,
  mapaSubs,
  mesDeISO,
  mesesEntre,
  type Subs,
} from '../../../nucleo/dinero/finanzas';
import { hoyISO } from '../../../nucleo/fechas';
import type { Categoria, ClaseActivo, Cuenta, Fin, Movimiento, SubPlana } from '../../../nucleo/tipos/dinero';

export const fin = (): Fin => S.fin ?? S_VACIO().fin;

function queCuentan(): Movimiento[] {
  const caducados = new Set(
    movimientosTodos()
      .filter(haCaducado)
      .map(m => m.id),
  );
  return movimientosTodos().filter(m => !haCaducado(m) && !(m.padre && caducados.has(m.padre)));
}
/**
 * The movements that count: all but the captures that the bank never confirmed, and their parts. Every figure reads
 * these.
 */
export const movimientos = (): readonly Movimiento[] => unaVezPorPasada('movimientos', queCuentan);
/** All of them: to find one by its id, and for whatever writes the list. */
export const movimientosTodos = (): Movimiento[] => S.fin?.movimientos ?? [];
export const movimientoPorId = (id: string | undefined): Movimiento | undefined =>
  movimientosTodos().find(m => m.id === id);

/** The tree of spending categories. */
export const catsGasto = (): Categoria[] => D.categorias_gasto?.categorias ?? [];
export const clasesActivo = (): ClaseActivo[] => D.categorias_gasto?.clases_patrimonio ?? [];

let planas: { de: Categoria[]; subs: Subs } | undefined;
/** The flat catalogue by subcategory id, built once: rows ask for it one by one. */
export function subsGasto(): Subs {
  const cats = catsGasto();
  if (planas?.de !== cats) planas = { de: cats, subs: mapaSubs(cats) };
  return planas.subs;
}
export const subDe = (id: string | undefined): SubPlana | undefined => (id ? subsGasto().get(id) : undefined);

export const cuentas = (): Cuenta[] => S.fin?.cuentas ?? [];
export const cuentaPorId = (id: string | undefined): Cuenta | undefined => cuentas().find(c => c.id === id);
export const nombreCuenta = (id: string): string => cuentaPorId(id)?.nombre || id;

/** The registered accounts, then those that only movements name. */
export function cuentasConocidas(): Cuenta[] {
  const registradas = cuentas();
  const vistas = new Set(registradas.map(c => c.id));
  // "···5678" is the account that has those digits; a card may go by those of the account that pays it.
  const alias = aliasDeCuentas(registradas.filter(c => c.tipo !== 'credito'));
  const sueltas = new Set(movimientosTodos().flatMap(({ cuenta }) => (cuenta ? [cuenta] : [])));
  return [
    ...registradas,
    ...[...sueltas]
      .filter(id => !vistas.has(id) && !alias.has(id))
      .map(id => ({ id, nombre: id, suelta: true })),
  ];
}

/**
 * From the first to the last month that has a movement, both counted: never on to a month without data, nor beyond
 * this one, where only a wrong date can lie.
 */
export function tramoConDatos(): { meses: number; hasta: string } {
  const este = mesDeISO(hoyISO());
  const meses = movimientos()
    .map(m => mesDeISO(m.fecha))
    .filter(mes => mes && mes <= este);
  if (!meses.length) return { meses: 0, hasta: este };
  const [desde, hasta] = meses.reduce<[string, string]>(
    ([a, b], mes) => [mes < a ? mes : a, mes > b ? mes : b],
    [meses[0]!, meses[0]!],
  );
  return { meses: mesesEntre(desde, hasta) + 1, hasta };
}

/** The alerts given up, by key, with the day. A key names one fact: the alert comes back when its cause changes. */
export const ignorados = (): Record<string, string> => S.fin?.ignorados ?? {};
export const estaIgnorado = (clave: string | undefined): boolean =>
  !!clave && Object.hasOwn(ignorados(), clave) && !!ignorados()[clave];
