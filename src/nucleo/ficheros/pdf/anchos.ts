// How wide the letters of a font are, in thousandths of their height: where a string ends is written nowhere.

import { helvetica } from './letra';

type BuscaObjeto = (numero: number) => string;
type Ancho = (codigo: number) => number;

const COURIER = 600;
/** Of a font that does not say it. */
const HABITUAL = 1000;
/** How many codes the ranges of one font may name. */
const CODIGOS = 65_536;

const numeros = (texto: string): number[] => (texto.match(/-?[\d.]+/g) ?? []).map(Number);

/** An array, which may hold others. Looking for the end of one that has none would cost the square of its length. */
const LISTA = String.raw`\[([^[\]]*(?:\[[^\]]*\][^[\]]*)*)`;

/** What the array of that name holds, written there or in an object of its own. */
function lista(texto: string, clave: string, buscaObjeto: BuscaObjeto): string | undefined {
  const [, aqui, aparte] = new RegExp(`/${clave}\\s*(?:${LISTA}|(\\d+)\\s+\\d+\\s+R)`).exec(texto) ?? [];
  return aparte ? new RegExp(LISTA).exec(buscaObjeto(Number(aparte)))?.[1] : aqui;
}

/** Of a font with codes of one byte. */
function deSimple(fuente: string, buscaObjeto: BuscaObjeto): Ancho {
  const suyos = lista(fuente, 'Widths', buscaObjeto);
  if (!suyos) {
    const fijo = /\/BaseFont\s*\/\S*Courier/.test(fuente);
    return codigo => (fijo ? COURIER : (helvetica.anchos[codigo] ?? 0));
  }
  const primero = Number(/\/FirstChar\s+(\d+)/.exec(fuente)?.[1] ?? 0);
  // One drawn letter by letter may measure in units of its own.
  const unidad = Number(/\/FontMatrix\s*\[\s*([\d.]+)/.exec(fuente)?.[1] ?? 0.001) * 1000;
  const anchos = numeros(suyos).map(ancho => ancho * unidad);
  return codigo => anchos[codigo - primero] ?? 0;
}

/** Of one with longer codes: "first [one width each]" or "first last width". */
function deCompuesta(fuente: string, buscaObjeto: BuscaObjeto): Ancho {
  const hija = buscaObjeto(Number.parseInt(lista(fuente, 'DescendantFonts', buscaObjeto) ?? '', 10));
  const habitual = Number(/\/DW\s+(\d+)/.exec(hija)?.[1] ?? HABITUAL);
  const anchos = new Map<number, number>();
  const tramos = lista(hija, 'W', buscaObjeto) ?? '';
  let quedan = CODIGOS;
  for (const [, primero, suyos, ultimo, ancho] of tramos.matchAll(
    /(?<!\d)(\d+)\s*(?:\[([^\]]*)\]|\s(\d+)\s+([\d.]+))/g,
  )) {
    const desde = Number(primero);
    const cuantos = Math.min(quedan, Math.max(0, Number(ultimo ?? 0) - desde + 1));
    quedan -= cuantos;
    const uno = suyos ? numeros(suyos) : Array<number>(cuantos).fill(Number(ancho));
    for (const [i, suyo] of uno.entries()) anchos.set(desde + i, suyo);
  }
  return codigo => anchos.get(codigo) ?? habitual;
}

/** Only a page that is laid out asks for them. */
export function anchosDe(fuente: string, simple: boolean, buscaObjeto: BuscaObjeto): Ancho {
  let suyos: Ancho | null = null;
  return codigo => {
    suyos ??= (simple ? deSimple : deCompuesta)(fuente, buscaObjeto);
    return suyos(codigo);
  };
}
