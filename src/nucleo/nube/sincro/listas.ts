// Lists joined entry by entry, where it can be told which is which.

import { esMapa, type Mapa } from '../../mapa';
import { comoConjunto } from '../ambos';
import { claveCompra, comoSeLlamaban, idDe, nombreDe, porNombre } from '../fusion/entradas';
import { estable } from '../huella';
import { AUSENTE, iguales, type Ruta } from './valores';

type Lista = readonly unknown[];
/** The entries of a list by who they are. */
type Indice = Map<string, unknown>;
/** `donde` tells the entry in the log, which may be sent to somebody: its id or its day, and no word of it. */
type Une = (base: unknown, local: unknown, remoto: unknown, donde: string) => unknown;

const esDia = (x: unknown): x is string => typeof x === 'string' && /^\d{4}-\d\d/.test(x);
const diaDe = (uno: unknown): unknown => (esMapa(uno) ? (uno.fecha ?? uno.iso) : uno);

const idsDe = (lista: Lista): string[] => lista.map(uno => idDe(Object(uno))).filter(Boolean);

/**
 * Nothing when some entry has no name of its own, or the id of another. Twins without an id are numbered. `sueltas`: an
 * entry without a name stands for itself, by all that it holds.
 */
function indexar(lista: Lista, esCompra: boolean, sueltas: boolean): Indice | null {
  const nombre = (uno: Mapa) => idDe(uno) || (esCompra ? claveCompra(uno) : nombreDe(uno));
  const indice = porNombre(lista, uno => (esMapa(uno) && nombre(uno)) || (sueltas ? estable(uno) : ''));
  const ids = idsDe(lista);
  return indice.size === lista.length && new Set(ids).size === ids.length ? indice : null;
}

function porEntradas(base: Indice, local: Indice, remoto: Indice, une: Une): unknown[] {
  const de = (indice: Indice, clave: string) => (indice.has(clave) ? indice.get(clave) : AUSENTE);
  return [...new Map([...local, ...remoto])]
    .map(([clave, uno]) => {
      const donde = String(Object(uno).id ?? diaDe(uno) ?? '');
      return une(de(base, clave), de(local, clave), de(remoto, clave), donde);
    })
    .filter(uno => uno !== AUSENTE);
}

const esConjunto = (lista: Lista): boolean =>
  lista.every(uno => typeof uno !== 'object' || uno === null) && new Set(lista).size === lista.length;

const vaPorDia = (lista: Lista, signo: number): boolean =>
  lista.every((uno, i) => {
    const [antes, dia] = [diaDe(lista[i - 1]), diaDe(uno)];
    return esDia(dia) && (!i || dia === antes || dia > String(antes) === signo > 0);
  });

/** What both kept by day, oldest or newest first, stays so. */
function enSuOrden(lista: unknown[], local: Lista, remoto: Lista): unknown[] {
  const [suben, bajan] = [1, -1].map(signo => vaPorDia(local, signo) && vaPorDia(remoto, signo));
  if (suben === bajan) return lista;
  const signo = suben ? 1 : -1;
  return lista.sort((a, b) => {
    const [uno, otro] = [String(diaDe(a)), String(diaDe(b))];
    return uno === otro ? 0 : uno > otro ? signo : -signo;
  });
}

/** Nothing when the list is one whole: the steps of a recipe, the usual week. */
export function fusionarListas(
  base: Lista,
  local: Lista,
  remoto: Lista,
  ruta: Ruta,
  une: Une,
): unknown[] | null {
  const esCompra = ruta.length === 1 && ruta[0] === 'compra';
  // One old record without an id must not make one whole of a list that goes by ids.
  const sueltas = esCompra || [base, local, remoto].some(lista => idsDe(lista).length > 0);
  const [b, l, r] = [base, local, remoto].map(lista => indexar(lista, esCompra, sueltas));
  if (b && l && r) {
    const eraEsa = (uno: unknown, clave: string) => iguales(uno, b.get(clave));
    const [aqui, alli] = [l, r].map(suyo => comoSeLlamaban(suyo, b.keys(), eraEsa)) as [Indice, Indice];
    return enSuOrden(porEntradas(b, aqui, alli, une), local, remoto);
  }
  if ([base, local, remoto].every(esConjunto))
    return enSuOrden(comoConjunto(base, local, remoto), local, remoto);
  return null;
}
