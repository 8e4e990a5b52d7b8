// The objects of a PDF, found by scanning the whole file: its cross-reference table is not read.

import { filtrosDe } from './filtros';

export interface ObjetoSuelto {
  /** The object's header, up to its stream. */
  texto: string;
  /** The stream, cut at the likeliest end; none for an object without one. */
  datos: Uint8Array | null;
  /** The same stream cut at the other ends it may have. */
  otros: Uint8Array[];
  filtros: string[];
}

/** How far an object's header is read. */
const VENTANA = 3000;

/** How many blanks may stand between the data of a stream and its end. */
const RELLENO = 8;
const esRelleno = (c: number): boolean => c === 10 || c === 13 || c === 32 || c === 9;

const TROZO = 8192;

/** One character per byte. `TextDecoder` will not do: its "latin1" is Windows-1252. */
export function aLatin1(bytes: Uint8Array): string {
  const trozos: string[] = [];
  for (let i = 0; i < bytes.length; i += TROZO)
    trozos.push(String.fromCharCode.apply(null, bytes.subarray(i, i + TROZO) as unknown as number[]));
  return trozos.join('');
}

const esBlanco = (c: number): boolean => c === 32 || (c >= 9 && c <= 13) || c === 0xa0;
const esCifra = (c: number): boolean => c >= 48 && c <= 57;

/** Where the "12 0 " that ends at `fin` begins, or -1. */
function inicioDeObjeto(texto: string, desde: number, fin: number): number {
  let i = fin;
  for (let vuelta = 0; vuelta < 2; vuelta++) {
    const trasBlancos = i;
    while (i > desde && esBlanco(texto.charCodeAt(i - 1))) i--;
    const trasCifras = i;
    while (i > desde && esCifra(texto.charCodeAt(i - 1))) i--;
    if (trasBlancos === trasCifras || trasCifras === i) return -1;
  }
  return i;
}

/** Where the data begins after the first "stream" of the window and its line end, or null. */
function inicioDeStream(ventana: string): { palabra: number; datos: number } | null {
  for (let i = ventana.indexOf('stream'); i >= 0; i = ventana.indexOf('stream', i + 6)) {
    const salto = ventana.startsWith('\r\n', i + 6) ? 2 : ventana[i + 6] === '\n' ? 1 : 0;
    if (salto && !ventana.endsWith('end', i)) return { palabra: i, datos: i + 6 + salto };
  }
  return null;
}

/** Looks for a word from ever later positions without reading anything twice. */
function buscador(texto: string, palabra: string): (desde: number) => number {
  let visto = texto.indexOf(palabra);
  return desde => {
    if (visto >= 0 && visto < desde) visto = texto.indexOf(palabra, desde);
    return visto;
  };
}

export function objetosSueltos(texto: string, bytes: Uint8Array): Map<number, ObjetoSuelto> {
  const objs = new Map<number, ObjetoSuelto>();
  const finDeStream = buscador(texto, 'endstream');
  // Objects written inside the stream of others share its bytes: a file of nothing else would cost its square.
  let porLeer = 2 * bytes.length;
  let desde = 0;
  for (let obj = texto.indexOf('obj'); obj >= 0; obj = texto.indexOf('obj', obj + 3)) {
    if (/\w/.test(texto[obj + 3] ?? '')) continue;
    const inicio = inicioDeObjeto(texto, desde, obj);
    if (inicio < 0) continue;
    desde = obj + 3;

    const numero = Number.parseInt(texto.slice(inicio, inicio + 20), 10);
    const ventana = texto.slice(inicio, inicio + VENTANA);
    const fin = ventana.indexOf('endobj');
    const propio = fin < 0 ? ventana : ventana.slice(0, fin);
    const stream = inicioDeStream(propio);
    if (!stream) {
      objs.set(numero, { texto: propio, datos: null, otros: [], filtros: [] });
      continue;
    }
    const cabecera = propio.slice(0, stream.palabra);
    const principio = inicio + stream.datos;
    const final = finDeStream(principio);
    if (final < 0 || final - principio > porLeer) continue;
    porLeer -= final - principio;

    // The data may end in bytes that look like blanks, and the decompressor refuses anything after its end.
    const largo = /\/Length\s+(\d+)(?!\d|\s+\d+\s+R)/.exec(cabecera)?.[1];
    const declarado = largo ? principio + Number(largo) : final;
    let recortado = final;
    while (recortado > principio && esRelleno(texto.charCodeAt(recortado - 1))) recortado--;
    const finales = new Set([declarado <= final ? declarado : final, final, recortado]);
    for (let entre = final - 1; entre > recortado && entre >= final - RELLENO; entre--) finales.add(entre);
    const [datos, ...otros] = [...finales].map(hasta => bytes.subarray(principio, hasta));
    objs.set(numero, { texto: cabecera, datos: datos!, otros, filtros: filtrosDe(cabecera) });
  }
  return objs;
}

/** The objects packed in a stream: number → text. Its own header says where the first one begins. */
export function objetosDeObjStm(
  texto: string,
  cabecera: string,
  tope = Number.POSITIVE_INFINITY,
): Map<number, { texto: string }> {
  const dentro = new Map<number, { texto: string }>();
  const primero = Number(/\/First\s+(\d+)/.exec(cabecera)?.[1] ?? Number.NaN);
  const indice = texto.slice(0, primero);
  if (Number.isNaN(primero) || !/^[\d\s]+$/.test(indice)) return dentro;
  const cuantos = Math.min(tope, Number(/\/N\s+(\d+)/.exec(cabecera)?.[1] ?? tope));

  // Objects that overlap would cost far more than the stream holds.
  let porLeer = 4 * texto.length;
  const pares = indice.matchAll(/(?<!\d)(\d+)\s+(\d+)/g);
  let par = pares.next().value;
  for (let n = 0; par && n < cuantos; n++) {
    const siguiente = pares.next().value;
    const objeto = texto.slice(primero + Number(par[2]), siguiente && primero + Number(siguiente[2]));
    porLeer -= objeto.length;
    if (porLeer < 0) break;
    dentro.set(Number(par[1]), { texto: objeto });
    par = siguiente;
  }
  return dentro;
}
