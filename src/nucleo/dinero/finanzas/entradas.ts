// What a document of one account brings that the ledger does not have yet.

import { type Lista, porClave, presentes } from '../../listas';
import type { Movimiento } from '../../tipos/dinero';
import { novedades } from './duplicados';
import { type Alias, idDeCuenta } from './origen';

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
}

export function novedadesDeCuenta<N extends Apunte>(
  existentes: Lista<Movimiento>,
  nuevos: Lista<N>,
  { cuenta, alias = new Map(), otrasPalabras }: DeQueCuenta = {},
): { entran: N[]; repes: N[] } {
  const id = idDeCuenta(cuenta, alias);
  const posibles = presentes(existentes).filter(
    m => !m.padre && (!id || !m.cuenta || idDeCuenta(m.cuenta, alias) === id),
  );
  const filas = presentes(nuevos);
  if (!id || !otrasPalabras) return novedades(posibles, filas, { dias: VENTANA_DUPLICADOS });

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
