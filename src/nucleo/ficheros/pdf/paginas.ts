// The pages of a PDF in the order in which one reads them.

import { type Objetos, referencia } from './recursos';

export interface Pagina {
  texto: string;
  /** Its content streams. */
  contenidos: number[];
}

const ES_PAGINA = /\/Type\s*\/Page\b/;
const ES_CATALOGO = /\/Type\s*\/Catalog\b/;

const numeros = (lista: string): number[] =>
  Array.from(lista.matchAll(/(?<!\d)(\d+)\s+\d+\s+R/g), ([, numero]) => Number(numero));

/**
 * The place of each page in the tree: a file made for the web writes its first page last, and a page that was
 * taken out still lies in it. None when part of the tree cannot be read.
 */
function lugares({ todos, buscaObjeto }: Objetos): Map<number, number> {
  const lugar = new Map<number, number>();
  const pila = todos.flatMap(([, texto]) =>
    ES_CATALOGO.test(texto) ? (referencia(texto, 'Pages') ?? []) : [],
  );
  const vistos = new Set<number>();
  while (pila.length) {
    const numero = pila.pop()!;
    if (vistos.has(numero)) continue;
    vistos.add(numero);
    const texto = buscaObjeto(numero);
    if (ES_PAGINA.test(texto)) {
      lugar.set(numero, lugar.size);
      continue;
    }
    const hijos = /\/Kids\s*\[([^[\]]*)\]/.exec(texto)?.[1];
    if (hijos === undefined) return new Map();
    pila.push(...numeros(hijos).reverse());
  }
  return lugar;
}

export function buscaPaginas(objetos: Objetos): Pagina[] {
  const { todos, buscaObjeto, plano } = objetos;
  const contenidosDe = (pagina: string): number[] => {
    const lista = /\/Contents\s*\[([^\]]*)/.exec(pagina)?.[1];
    if (lista !== undefined) return numeros(lista);
    const numero = referencia(pagina, 'Contents');
    if (numero === null || plano.has(numero)) return numero === null ? [] : [numero];
    const aparte = /^[^<]*\[([^\]]*)/.exec(buscaObjeto(numero))?.[1];
    return numeros(aparte ?? '');
  };

  const lugar = lugares(objetos);
  const leidos = new Set<number>();
  const paginas: [number, Pagina][] = [];
  // Those of the tree first: one taken out of it may share its content with the page that took its place.
  const enArbol = todos.toSorted(([a], [b]) => (lugar.get(a) ?? lugar.size) - (lugar.get(b) ?? lugar.size));
  for (const [numero, texto] of enArbol) {
    if (!ES_PAGINA.test(texto)) continue;
    const contenidos = contenidosDe(texto).filter(
      contenido => plano.has(contenido) && !leidos.has(contenido) && leidos.add(contenido),
    );
    if (contenidos.length) paginas.push([numero, { texto, contenidos }]);
  }
  const colgadas = paginas.filter(([numero]) => lugar.has(numero));
  const enOrden = colgadas.length
    ? colgadas.sort(([a], [b]) => lugar.get(a)! - lugar.get(b)!)
    : paginas.sort(([, a], [, b]) => a.contenidos[0]! - b.contenidos[0]!);
  return enOrden.map(([, pagina]) => pagina);
}
