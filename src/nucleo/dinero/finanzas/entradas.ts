// What a document of one account brings that the ledger does not have yet.

import { type Lista, porClave, presentes } from '../../listas';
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
  alias?: Alias;
  /**
   * The bank tells of one movement in different words: in this account, the same day and amount are the same row,
   * one for one.
   */
  otrasPalabras?: boolean;
  /** The rows are those of a file, which tells all that happened on its days. */
  deFichero?: boolean;
}

/**
 * The rows that are stored in other words: banks change theirs, and write a PDF otherwise than a table. In a file that
 * repeats most of what is stored of its days, a new row of the day and amount of one that it lacks is that one.
 */
function reescritas<N extends Apunte>(guardados: readonly Movimiento[], filas: N[], entran: N[]): Set<N> {
  const dias = filas.map(fila => fila.fecha).sort();
  const deEsosDias = guardados
    .filter(m => loDiceElBanco(m) && !m.provisional)
    .map(m => m.comoVino ?? m)
    .filter(m => m.fecha >= dias[0]! && m.fecha <= dias.at(-1)!);
  const { entran: sinFila, repes } = novedades(filas, deEsosDias, { dias: VENTANA_DUPLICADOS });
  const libres = porClave(sinFila, diaEImporte);
  const iguales = entran.filter(fila => libres.get(diaEImporte(fila))?.shift());
  const vistas = repes.length + iguales.length;
  return new Set(vistas > 1 && vistas * 2 > deEsosDias.length ? iguales : []);
}

export function novedadesDeCuenta<N extends Apunte>(
  existentes: Lista<Movimiento>,
  nuevos: Lista<N>,
  { cuenta, alias = new Map(), otrasPalabras, deFichero }: DeQueCuenta = {},
): { entran: N[]; repes: N[] } {
  const id = idDeCuenta(cuenta, alias);
  const posibles = presentes(existentes).filter(
    m => !m.padre && (!id || !m.cuenta || idDeCuenta(m.cuenta, alias) === id),
  );
  const filas = presentes(nuevos);
  if (!id || !otrasPalabras) {
    const { entran } = novedades(posibles, filas, { dias: VENTANA_DUPLICADOS });
    const sabidas = deFichero ? reescritas(posibles, filas, entran) : new Set();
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
