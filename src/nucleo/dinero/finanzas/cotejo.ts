// Whose rows are these? Two lists are of one account when most of what both tell of the same days is the same, and of two
// when it is not. Of other days, whom they pay says which is the likeliest.

import { porClave, porFecha } from '../../listas';
import { mesDeISO } from '../../meses';
import type { Movimiento } from '../../tipos/dinero';
import { type Apunte, importeYHuella, novedades } from './duplicados';
import { loDiceElBanco } from './origen';

type Guardado = Apunte & Partial<Movimiento>;

/** A charge may show on one day and be booked some days later. */
export const VENTANA_DUPLICADOS = 3;

/** This many equal rows are no coincidence. Fewer may be the shops and fees that the people of one home share. */
export const BASTAN = 3;
/** Nor are this many one after another that only share day and amount. */
const SEGUIDAS = 4;

/** The rows of a list between the first and the last day of another, save for the months that the other lacks. */
export function deSusDias<A extends Apunte>(lista: readonly A[], otra: readonly Apunte[]): A[] {
  const dias = otra.map(m => m.fecha).sort();
  const meses = new Set(dias.map(mesDeISO));
  return lista.filter(m => m.fecha >= dias[0]! && m.fecha <= dias.at(-1)! && meses.has(mesDeISO(m.fecha)));
}

const diaEImporte = (m: Apunte): string => `${m.fecha}|${m.cents}`;

/** The rows that another list has by day and amount, one for one: a bank may tell of them in other words. */
export function conIgualImporte<A extends Apunte>(filas: readonly A[], otras: readonly Guardado[]): A[] {
  const libres = porClave(
    otras.map(m => m.comoVino ?? m),
    diaEImporte,
  );
  return filas.filter(fila => libres.get(diaEImporte(fila))?.shift());
}

function cotejar(filas: readonly Apunte[], otras: readonly Guardado[]) {
  const comunes = deSusDias(filas, otras);
  const repes = novedades(otras, comunes, { dias: VENTANA_DUPLICADOS }).repes.length;
  return { comunes: comunes.length, iguales: Math.max(repes, conIgualImporte(comunes, otras).length) };
}

/** How many of some rows another list has, where that is most of what they tell of its days. */
export function yaContadas(filas: readonly Apunte[], otras: readonly Guardado[]): number {
  const { comunes, iguales } = cotejar(filas, otras);
  return iguales * 2 > comunes && iguales >= Math.min(BASTAN, comunes) ? iguales : 0;
}

/** Whether the other list has enough of these rows, or all of them, to be of the same account. */
export const esDeLaMisma = (filas: readonly Apunte[], otras: readonly Guardado[]): boolean =>
  yaContadas(filas, otras) >= Math.max(1, Math.min(BASTAN, filas.length));

/**
 * Whether both cover the same days and mostly differ. Then they are of two accounts: a file tells all that happened on
 * its days.
 */
export function esDeOtra(filas: readonly Apunte[], otras: readonly Guardado[]): boolean {
  const { comunes, iguales } = cotejar(filas, otras);
  const menos = Math.min(comunes, deSusDias(otras, filas).length);
  return menos > 0 && iguales * 2 <= menos;
}

/** The rows that an account has too, by day and amount, where enough of them follow one another. */
export function seguidas<A extends Apunte>(filas: readonly A[], suyos: readonly Movimiento[]): A[] {
  const enOrden = [...filas].sort(porFecha);
  const estan = new Set(conIgualImporte(enOrden, suyos));
  let faltan = 0;
  const tandas = porClave(enOrden, fila => (estan.has(fila) ? faltan : ++faltan));
  return [...tandas.values()]
    .map(tanda => tanda.filter(fila => estan.has(fila)))
    .filter(({ length }) => length >= SEGUIDAS)
    .flat();
}

/** How many of these payments another list has too, on any day. */
export function conocidos(filas: readonly Apunte[], otras: readonly Apunte[]): number {
  const suyos = new Set(otras.map(importeYHuella));
  return new Set(filas.map(importeYHuella).filter(pago => suyos.has(pago))).size;
}

/** The stored rows without an account that are not of this file's: it differs from them all, or from those of a month. */
export function sueltasDeOtra(filas: readonly Apunte[], guardados: readonly Movimiento[]): Movimiento[] {
  const sueltas = guardados.filter(m => !m.cuenta && !m.padre && loDiceElBanco(m));
  const meses = new Set(filas.map(m => mesDeISO(m.fecha)));
  const ninguna = esDeOtra(filas, sueltas);
  return [...porClave(sueltas, m => mesDeISO(m.fecha))].flatMap(([mes, suyas]) =>
    meses.has(mes) && (ninguna || esDeOtra(filas, suyas)) ? suyas : [],
  );
}
