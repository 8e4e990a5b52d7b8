// What a document of one account brings that the ledger does not have yet.

import { type Lista, porClave, presentes } from '../../listas';
import type { Movimiento } from '../../tipos/dinero';
import {
  conIgualImporte,
  deSusDias,
  esDeOtra,
  seguidas,
  sueltasDeOtra,
  VENTANA_DUPLICADOS,
  yaContadas,
} from './cotejo';
import { type Apunte, novedades } from './duplicados';
import { type Alias, idDeCuenta, loDiceElBanco } from './origen';

export interface DeQueCuenta {
  /** The account that the document speaks of, if known; movements of others excuse no row. */
  cuenta?: string;
  /** Nobody has said so: it is the likeliest one. */
  supuesta?: boolean;
  alias?: Alias;
  /** The bank tells of one movement in different words: in this account, the same day and amount are the same row. */
  otrasPalabras?: boolean;
  /** The rows are those of a file, which tells all that happened on its days. */
  deFichero?: boolean;
}

/** The new rows that an account has in other words: banks change theirs, and write a PDF otherwise than a table. */
function reescritas<A extends Apunte>(
  entran: readonly A[],
  filas: readonly A[],
  delBanco: readonly Movimiento[],
): A[] {
  const comoVinieron = delBanco.map(m => m.comoVino ?? m);
  const { entran: sinFila } = novedades(filas, deSusDias(comoVinieron, filas), { dias: VENTANA_DUPLICADOS });
  return conIgualImporte(entran, sinFila);
}

export function novedadesDeCuenta<N extends Apunte>(
  existentes: Lista<Movimiento>,
  nuevos: Lista<N>,
  { cuenta, supuesta, alias = new Map(), otrasPalabras, deFichero }: DeQueCuenta = {},
): { entran: N[]; repes: N[] } {
  const id = idDeCuenta(cuenta, alias) ?? '';
  const filas = presentes(nuevos);
  const enteros = presentes(existentes).filter(m => !m.padre);
  const porCuenta = porClave(enteros, m => idDeCuenta(m.cuenta, alias) ?? '');
  const sueltas = porCuenta.get('') ?? [];
  const ajenas = new Set(deFichero ? sueltasDeOtra(filas, sueltas) : []);
  const suyas = id
    ? (porCuenta.get(id) ?? [])
    : // Nobody knows whose it is, but it is of none that tells otherwise of its days.
      [...porCuenta].flatMap(([de, deUna]) => (!de || (deFichero && esDeOtra(filas, deUna)) ? [] : deUna));

  const posibles = [...suyas, ...sueltas.filter(m => !ajenas.has(m))];
  const { entran } = novedades(posibles, filas, { dias: VENTANA_DUPLICADOS });
  // Where day and amount are enough, only what a bank has told of counts: a payslip's income has its row yet to come.
  const delBanco = posibles.filter(loDiceElBanco);
  const cambiaPalabras = otrasPalabras || (deFichero && yaContadas(delBanco, filas) > 0);
  const sabidas = new Set([
    ...(id && cambiaPalabras ? reescritas(entran, filas, delBanco) : []),
    // While nobody has said whose it is, what any account has of it is not new.
    ...(deFichero && (supuesta || !id)
      ? [...porCuenta.values()].flatMap(deUna => seguidas(filas, deUna.filter(loDiceElBanco)))
      : []),
  ]);
  const nuevas = new Set(entran.filter(fila => !sabidas.has(fila)));
  return { entran: [...nuevas], repes: filas.filter(fila => !nuevas.has(fila)) };
}
