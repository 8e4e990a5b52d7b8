// Lists joined entry by entry, where it can be told which is which.

import { esMapa, type Mapa } from '../../mapa';
import { compara } from '../../orden';
import { fusionarConjunto } from '../ambos';
import { claveCompra, comoSeLlamaban, idDe, nombreDe, porNombre } from '../fusion/entradas';
import { estable } from '../huella';
import { AUSENTE, iguales, type Ruta } from './valores';

type Lista = readonly unknown[];
/** The entries of a list by who they are. */
type Indice = Map<string, unknown>;
/** `donde` tells the entry in the log, which may be sent to somebody: its id or its day, and no word of it. */
type Une = (base: unknown, local: unknown, remoto: unknown, donde: string) => unknown;

const esDia = (x: unknown): x is string => typeof x === 'string' && /^\d{4}-\d\d/.test(x);
const diaDe = (entrada: unknown): unknown => (esMapa(entrada) ? (entrada.fecha ?? entrada.iso) : entrada);

const idsDe = (lista: Lista): string[] => lista.map(entrada => idDe(Object(entrada))).filter(Boolean);

/**
 * Nothing when some entry has no name of its own, or the id of another. Twins without an id are numbered. `sueltas`: an
 * entry without a name stands for itself, by all that it holds.
 */
function indexar(lista: Lista, esCompra: boolean, sueltas: boolean): Indice | null {
  const nombre = (entrada: Mapa) => idDe(entrada) || (esCompra ? claveCompra(entrada) : nombreDe(entrada));
  const indice = porNombre(
    lista,
    entrada => (esMapa(entrada) && nombre(entrada)) || (sueltas ? estable(entrada) : ''),
  );
  const ids = idsDe(lista);
  return indice.size === lista.length && new Set(ids).size === ids.length ? indice : null;
}

function fusionarListaPorId(base: Indice, local: Indice, remoto: Indice, une: Une): unknown[] {
  const de = (indice: Indice, clave: string) => (indice.has(clave) ? indice.get(clave) : AUSENTE);
  return [...new Map([...local, ...remoto])]
    .map(([clave, entrada]) => {
      const donde = String(Object(entrada).id ?? diaDe(entrada) ?? '');
      return une(de(base, clave), de(local, clave), de(remoto, clave), donde);
    })
    .filter(junta => junta !== AUSENTE);
}

const esConjunto = (lista: Lista): boolean =>
  lista.every(valor => typeof valor !== 'object' || valor === null) && new Set(lista).size === lista.length;

/** `signo`: 1 with the oldest first, -1 with the newest. */
const porDia = (signo: number) => (a: unknown, b: unknown) =>
  signo * compara(String(diaDe(a)), String(diaDe(b)));
const vaPorDia = (lista: Lista, signo: number): boolean =>
  lista.every((entrada, i) => esDia(diaDe(entrada)) && (!i || porDia(signo)(lista[i - 1], entrada) <= 0));

/** What both kept by day, oldest or newest first, stays so. */
function enSuOrden(lista: unknown[], local: Lista, remoto: Lista): unknown[] {
  const signos = [1, -1].filter(signo => vaPorDia(local, signo) && vaPorDia(remoto, signo));
  return signos.length === 1 ? lista.sort(porDia(signos[0]!)) : lista;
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
  // A single old record without an id must not keep the others, which have one, from being joined one by one.
  const sueltas = esCompra || [base, local, remoto].some(lista => idsDe(lista).length > 0);
  const [antes, aqui, alli] = [base, local, remoto].map(lista => indexar(lista, esCompra, sueltas));
  if (antes && aqui && alli) {
    const eraEsa = (entrada: unknown, clave: string) => iguales(entrada, antes.get(clave));
    const comoAntes = (indice: Indice) => comoSeLlamaban(indice, antes.keys(), eraEsa);
    return enSuOrden(fusionarListaPorId(antes, comoAntes(aqui), comoAntes(alli), une), local, remoto);
  }
  if ([base, local, remoto].every(esConjunto))
    return enSuOrden(fusionarConjunto(base, local, remoto), local, remoto);
  return null;
}
