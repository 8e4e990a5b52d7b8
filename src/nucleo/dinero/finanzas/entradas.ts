// What a document of one account brings that the ledger does not have yet.

import { type Lista, porClave, porFecha, presentes } from '../../listas';
import { mesDeISO } from '../../meses';
import type { Movimiento } from '../../tipos/dinero';
import { novedades } from './duplicados';
import { type Alias, idDeCuenta, loDiceElBanco } from './origen';

type Apunte = Pick<Movimiento, 'fecha' | 'cents' | 'concepto'>;

/** A charge may show on one day and be booked some days later. */
export const VENTANA_DUPLICADOS = 3;

const diaEImporte = (m: Apunte): string => `${m.fecha}|${m.cents}`;

export interface DeQueCuenta {
  /** The account that the document speaks of, if known; movements of others excuse no row. */
  cuenta?: string;
  /** Nobody has said so: it is the likeliest one. */
  supuesta?: boolean;
  alias?: Alias;
  /**
   * The bank tells of one movement in different words: in this account, the same day and amount are the same row,
   * one for one.
   */
  otrasPalabras?: boolean;
  /** The rows are those of a file, which tells all that happened on its days. */
  deFichero?: boolean;
}

/** Those of a list that fall between the first and the last day of another, save for the months that it lacks. */
function deSusDias<A extends Apunte>(lista: readonly A[], otra: readonly Apunte[]): A[] {
  const dias = otra.map(m => m.fecha).sort();
  const meses = new Set(dias.map(mesDeISO));
  return lista.filter(m => m.fecha >= dias[0]! && m.fecha <= dias.at(-1)! && meses.has(mesDeISO(m.fecha)));
}

/** The rows that have one of the same day and amount, one for one. */
function conIgual<A extends Apunte>(filas: readonly A[], otras: readonly Apunte[]): A[] {
  const libres = porClave(otras, diaEImporte);
  return filas.filter(fila => libres.get(diaEImporte(fila))?.shift());
}

type Guardado = Apunte & Partial<Movimiento>;

/** How many of some rows another list has, told alike or of the same day and amount. */
const cuantasEstan = (filas: readonly Apunte[], guardados: readonly Guardado[]): number =>
  Math.max(
    novedades(guardados, filas, { dias: VENTANA_DUPLICADOS }).repes.length,
    conIgual(
      filas,
      guardados.map(m => m.comoVino ?? m),
    ).length,
  );

/** How many rows of a file are stored, where that is most of what it tells of the days of both. */
export function yaContadas(filas: readonly Apunte[], guardados: readonly Guardado[]): number {
  const comunes = deSusDias(filas, guardados);
  const n = cuantasEstan(comunes, guardados);
  return n * 2 > comunes.length ? n : 0;
}

const BASTAN = 3;
/** Whether both tell of the same days, and of other things: what two accounts pay alike is chance. */
export function esDeOtra(filas: readonly Apunte[], guardados: readonly Guardado[]): boolean {
  const comunes = deSusDias(filas, guardados);
  const menos = Math.min(comunes.length, deSusDias(guardados, filas).length);
  return menos >= BASTAN && cuantasEstan(comunes, guardados) * 2 <= menos;
}

/**
 * The stored rows without an account that are of another one than a file, which tells otherwise of their days. Each month
 * is seen by itself, for they may be of several.
 */
export function sueltasDeOtra(filas: readonly Apunte[], guardados: readonly Movimiento[]): Movimiento[] {
  const sueltas = guardados.filter(m => !m.cuenta && !m.padre && loDiceElBanco(m));
  const meses = new Set(filas.map(m => mesDeISO(m.fecha)));
  const enConjunto = esDeOtra(filas, sueltas);
  return [...porClave(sueltas, m => mesDeISO(m.fecha))].flatMap(([mes, suyas]) =>
    meses.has(mes) && (enConjunto ? !yaContadas(filas, suyas) : esDeOtra(filas, suyas)) ? suyas : [],
  );
}

/**
 * The rows that an account has in other words: banks change theirs, and write a PDF otherwise than a table. In a file that
 * repeats most of what is stored of its days, a new row of the day and amount of one that it lacks is that one.
 */
function reescritas<N extends Apunte>(guardados: readonly Movimiento[], filas: N[], entran: N[]): Set<N> {
  const delBanco = guardados.filter(m => loDiceElBanco(m) && m.cuenta).map(m => m.comoVino ?? m);
  const deEsosDias = deSusDias(delBanco, filas);
  const { entran: sinFila, repes } = novedades(filas, deEsosDias, { dias: VENTANA_DUPLICADOS });
  const iguales = conIgual(entran, sinFila);
  const vistas = repes.length + iguales.length;
  if (vistas * 2 <= deEsosDias.length) return new Set();
  // A single small one may be another coffee.
  return new Set(iguales.filter(({ cents }) => vistas > 1 || Math.abs(cents) >= 10_000));
}

const SEGUIDAS = 4;
/** The rows that an account has too, by day and amount: so many in a row are no chance. */
function seguidas<A extends Apunte>(filas: readonly A[], suyos: readonly Movimiento[]): A[] {
  const enOrden = [...filas].sort(porFecha);
  const estan = new Set(
    conIgual(
      enOrden,
      suyos.map(m => m.comoVino ?? m),
    ),
  );
  let faltan = 0;
  const tandas = porClave(enOrden, fila => (estan.has(fila) ? faltan : ++faltan));
  return [...tandas.values()]
    .map(tanda => tanda.filter(fila => estan.has(fila)))
    .filter(({ length }) => length >= SEGUIDAS)
    .flat();
}

export function novedadesDeCuenta<N extends Apunte>(
  existentes: Lista<Movimiento>,
  nuevos: Lista<N>,
  { cuenta, supuesta, alias = new Map(), otrasPalabras, deFichero }: DeQueCuenta = {},
): { entran: N[]; repes: N[] } {
  const id = idDeCuenta(cuenta, alias);
  const filas = presentes(nuevos);
  const enteros = presentes(existentes).filter(
    m => !m.padre && (!id || !m.cuenta || idDeCuenta(m.cuenta, alias) === id),
  );
  // Of a file of which nobody has said whose it is, the rows tell of which accounts it is not.
  const deCuentas = deFichero && !id ? enteros.filter(m => m.cuenta) : [];
  const ajenas = new Set([
    ...[...porClave(deCuentas, m => idDeCuenta(m.cuenta, alias)).values()].flatMap(suyos =>
      esDeOtra(filas, suyos) ? suyos : [],
    ),
    ...(deFichero ? sueltasDeOtra(filas, enteros) : []),
  ]);
  const posibles = enteros.filter(m => !ajenas.has(m));
  if (!id || !otrasPalabras) {
    const { entran } = novedades(posibles, filas, { dias: VENTANA_DUPLICADOS });
    const sabidas = new Set(deFichero && id ? reescritas(posibles, filas, entran) : []);
    // While nobody has said whose it is, what any account has of it is not new.
    if (deFichero && (supuesta || !id)) {
      const delBanco = presentes(existentes).filter(m => !m.padre && loDiceElBanco(m));
      for (const [, suyos] of porClave(delBanco, m => idDeCuenta(m.cuenta, alias)))
        for (const fila of seguidas(filas, suyos)) sabidas.add(fila);
    }
    const nuevas = new Set(entran.filter(fila => !sabidas.has(fila)));
    return { entran: [...nuevas], repes: filas.filter(fila => !nuevas.has(fila)) };
  }

  const [deLaCuenta, delResto] = [posibles.filter(m => m.cuenta && !m.provisional), new Set(posibles)];
  const porDia = porClave(deLaCuenta, m => diaEImporte(m.comoVino ?? m));
  const repetidas = new Set(
    filas.filter(fila => {
      const igual = porDia.get(diaEImporte(fila))?.shift();
      if (igual) delResto.delete(igual);
      return igual;
    }),
  );
  const { entran } = novedades(
    [...delResto],
    filas.filter(fila => !repetidas.has(fila)),
    { dias: VENTANA_DUPLICADOS },
  );
  const nuevas = new Set(entran);
  return { entran, repes: filas.filter(fila => !nuevas.has(fila)) };
}
