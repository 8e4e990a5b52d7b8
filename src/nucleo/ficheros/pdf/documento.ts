// The text of a PDF, line by line: a means to find dates, concepts and amounts, not a faithful copy of its pages.

import { DemasiadoGrande, descodificar, type Resto, sePuede, TOPE_INFLADO } from './filtros';
import { aLatin1, type ObjetoSuelto, objetosDeObjStm, objetosSueltos } from './objetos';
import { buscaPaginas } from './paginas';
import { Pluma } from './pluma';
import { lectorDeTexto, type Objetos } from './recursos';

interface TextoPdf {
  texto: string;
  /** How many content streams were read. */
  paginas: number;
  /** For the user; null when the text is readable. */
  aviso: string | null;
}

const SIN_TEXTO = 'No he encontrado texto dentro del PDF. Si es un escaneo o una foto, no hay nada que leer.';
const ILEGIBLE = 'He leído el PDF pero su texto no es legible: la tipografía no trae el mapa de caracteres.';
const DESMESURADO =
  'Este PDF se descomprime en más de 64 MB de datos, así que no lo he leído: o está roto o no es un extracto. Prueba con el fichero que te descarga el banco.';

const PROTEGIDO =
  'Este PDF está protegido y no puedo leerlo. Ábrelo, imprímelo como PDF y elige esa copia, o descarga el extracto en Excel o CSV.';

const nada = (aviso: string): TextoPdf => ({ texto: '', paginas: 0, aviso });

/** The most objects that one file may have packed. */
const OBJETOS = 1_000_000;

/** Pictures hold no text, and inflating them would take longer than everything else. */
const ES_IMAGEN = /\/Subtype\s*\/Image\b/;

async function descodifica(objs: Map<number, ObjetoSuelto>): Promise<Map<number, Uint8Array>> {
  const plano = new Map<number, Uint8Array>();
  const resto: Resto = { queda: TOPE_INFLADO };
  for (const [numero, { texto, datos, otros, filtros }] of objs) {
    if (!datos || ES_IMAGEN.test(texto)) continue;
    if (!filtros.length) {
      plano.set(numero, datos);
      continue;
    }
    for (const candidato of [datos, ...otros]) {
      const bien = await descodificar(candidato, filtros, resto);
      if (!bien) continue;
      plano.set(numero, bien);
      break;
    }
  }
  return plano;
}

const PALABRA = /[a-záéíóúñ]{3}/i;

async function lee(bytes: Uint8Array, comoSeVe: boolean): Promise<TextoPdf> {
  const documento = aLatin1(bytes);
  if (/\/Encrypt\s+\d+\s+\d+\s+R/.test(documento)) return nada(PROTEGIDO);
  const objs = objetosSueltos(documento, bytes);
  const plano = await descodifica(objs);

  const dentro = new Map<number, string>();
  for (const [numero, { texto }] of objs) {
    const datos = texto.includes('/ObjStm') && plano.get(numero);
    if (!datos) continue;
    const contenidos = objetosDeObjStm(aLatin1(datos), texto, OBJETOS - dentro.size);
    for (const [n, objeto] of contenidos) dentro.set(n, objeto.texto);
  }
  const objetos: Objetos = {
    todos: [...dentro, ...Array.from(objs, ([numero, { texto }]): [number, string] => [numero, texto])],
    buscaObjeto: numero => dentro.get(numero) || objs.get(numero)?.texto || '',
    plano,
  };
  let paginas = buscaPaginas(objetos);
  if (!paginas.length)
    paginas = [...plano]
      .filter(([, datos]) => {
        const texto = aLatin1(datos);
        return /\bBT\b/.test(texto) && /\bT[jJ]\b/.test(texto);
      })
      .sort(([a], [b]) => a - b)
      .map(([numero]) => ({ texto: '', contenidos: [numero] }));

  const leeTexto = lectorDeTexto(objetos);
  const dibujado = () => paginas.map(p => leeTexto(p.texto, p.contenidos)).join('\n');
  const visto = () => {
    const hojas = paginas.map(p => {
      const pluma = new Pluma();
      leeTexto(p.texto, p.contenidos, pluma);
      return pluma.hoja();
    });
    return hojas.join('\n');
  };
  const texto = comoSeVe ? visto() : dibujado();
  if (!texto.trim()) return nada(SIN_TEXTO);
  // Some programs draw every letter by itself.
  const entero = comoSeVe || PALABRA.test(texto) ? texto : visto();
  return PALABRA.test(entero)
    ? { texto: entero, paginas: paginas.length, aviso: null }
    : { texto, paginas: paginas.length, aviso: ILEGIBLE };
}

/**
 * Never raises: a strange PDF ends in a warning. `comoSeVe`: line by line and from left to right, and not in the order
 * in which it was drawn, with blanks between the cells as wide as on the page.
 */
export async function textoDePdf(bytes: Uint8Array, { comoSeVe = false } = {}): Promise<TextoPdf> {
  if (!aLatin1(bytes.subarray(0, 5)).startsWith('%PDF-')) return nada('Eso no parece un PDF');
  if (!sePuede()) return nada('Este navegador no sabe descomprimir el PDF');
  try {
    return await lee(bytes, comoSeVe);
  } catch (error) {
    return nada(error instanceof DemasiadoGrande ? DESMESURADO : SIN_TEXTO);
  }
}
