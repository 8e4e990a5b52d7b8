// Lists joined entry by entry, where it can be told which is which.

import { esMapa, type Mapa } from '../../mapa';
import { comoConjunto } from '../ambos';
import { claveCompra } from '../fusion/entradas';
import { AUSENTE, type Ruta } from './valores';

type Lista = readonly unknown[];
/** The entries of a list by who they are. */
type Indice = ReadonlyMap<string, unknown>;
/** `donde` tells the entry in the log, which may be sent to somebody: its id or its day, and no word of it. */
type Une = (base: unknown, local: unknown, remoto: unknown, donde: string) => unknown;

const esDia = (x: unknown): x is string => typeof x === 'string' && /^\d{4}-\d\d/.test(x);
const diaDe = (uno: unknown): unknown => (esMapa(uno) ? (uno.fecha ?? uno.iso) : uno);

/** What was noted on a day is told from the rest by its words: its figures may be corrected. */
const claveDelDia = (uno: Mapa): string | undefined =>
  esDia(diaDe(uno))
    ? JSON.stringify(
        Object.entries(uno)
          .filter(([, valor]) => typeof valor === 'string')
          .sort(),
      )
    : undefined;

/** Nothing when some entry has no name of its own, or the id of another. Twins without an id are numbered. */
function indexar(lista: Lista, ruta: Ruta): Indice | null {
  const claveDe = ruta.length === 1 && ruta[0] === 'compra' ? claveCompra : claveDelDia;
  const indice = new Map<string, unknown>();
  for (const uno of lista) {
    if (!esMapa(uno)) return null;
    const conId = typeof uno.id === 'string' || typeof uno.id === 'number';
    const suya = conId ? String(uno.id) : claveDe(uno);
    if (suya === undefined || (conId && indice.has(suya))) return null;
    let clave = suya;
    for (let vez = 2; indice.has(clave); vez++) clave = `${suya} ${vez}`;
    indice.set(clave, uno);
  }
  return indice;
}

function porEntradas(base: Indice, local: Indice, remoto: Indice, une: Une): unknown[] {
  const de = (indice: Indice, clave: string) => (indice.has(clave) ? indice.get(clave) : AUSENTE);
  return [...new Map([...local, ...remoto])]
    .map(([clave, uno]) => {
      const donde = String((uno as Mapa).id ?? diaDe(uno) ?? '');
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
  const [b, l, r] = [base, local, remoto].map(lista => indexar(lista, ruta));
  if (b && l && r) return enSuOrden(porEntradas(b, l, r, une), local, remoto);
  if ([base, local, remoto].every(esConjunto))
    return enSuOrden(comoConjunto(base, local, remoto), local, remoto);
  return null;
}
