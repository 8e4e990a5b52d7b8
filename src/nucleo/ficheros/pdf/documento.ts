// The text of a PDF, line by line: a means to find dates, concepts and amounts, not a faithful copy of its pages.

import { type Fuentes, lineasDe } from './contenido';
import { DemasiadoGrande, descodificar, type Resto, sePuede, TOPE_INFLADO } from './filtros';
import { leeCMap, type MapaGlifos } from './glifos';
import { aLatin1, type ObjetoSuelto, objetosDeObjStm, objetosSueltos } from './objetos';

export interface TextoPdf {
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

const nada = (aviso: string): TextoPdf => ({ texto: '', paginas: 0, aviso });

/** The most codes that the glyph maps of one file hold together. */
const CODIGOS = 2_000_000;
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

const conMemoria = <C, T>(f: (clave: C) => T): ((clave: C) => T) => {
  const vistos = new Map<C, T>();
  return clave => {
    if (!vistos.has(clave)) vistos.set(clave, f(clave));
    return vistos.get(clave) as T;
  };
};

const referencia = (texto: string, clave: string): number | null => {
  const numero = new RegExp(`/${clave}\\s+(\\d+)\\s+\\d+\\s+R`).exec(texto)?.[1];
  return numero ? Number(numero) : null;
};

interface Pagina {
  num: number;
  contenidos: number[];
  fuentes: Fuentes;
}

function buscaPaginas(
  objs: Map<number, ObjetoSuelto>,
  dentro: Map<number, { texto: string }>,
  plano: Map<number, Uint8Array>,
): Pagina[] {
  const buscaObjeto = (numero: number) => dentro.get(numero)?.texto || objs.get(numero)?.texto || '';

  let codigos = CODIGOS;
  // Some programs give every font the same map of all codes.
  const glifosDe = conMemoria((cmap: string): MapaGlifos => {
    const glifos = leeCMap(cmap, Math.min(1_000_000, codigos));
    codigos -= glifos.mapa.size;
    return glifos;
  });
  const cmapDeFuente = conMemoria((fuente: number): MapaGlifos | null => {
    const datos = plano.get(referencia(buscaObjeto(fuente), 'ToUnicode') ?? -1);
    return datos ? glifosDe(aLatin1(datos)) : null;
  });
  const fuentesDe = (diccionario: string): Fuentes => {
    const fuentes = new Map<string, MapaGlifos>();
    for (const [, nombre, numero] of diccionario.matchAll(/\/([^\s/]+)\s+(\d+)\s+\d+\s+R/g)) {
      const glifos = cmapDeFuente(Number(numero));
      if (glifos) fuentes.set(nombre!, glifos);
    }
    return fuentes;
  };
  const enLinea = (texto: string): Fuentes | null => {
    const inicio = /\/Font\s*<</.exec(texto);
    const fin = inicio ? texto.indexOf('>>', inicio.index) : -1;
    return fin < 0 ? null : fuentesDe(texto.slice(inicio!.index + inicio![0].length, fin));
  };
  /** Some banks keep the font dictionary in an object of its own. */
  const fuentesAparte = conMemoria((numero: number): Fuentes | null => {
    const texto = buscaObjeto(numero);
    const inicio = texto.indexOf('<<');
    const fin = texto.indexOf('>>', inicio);
    return inicio < 0 || fin < 0 ? null : fuentesDe(texto.slice(inicio + 2, fin));
  });
  const aparte = (texto: string): Fuentes | null => {
    const numero = referencia(texto, 'Font');
    return numero === null ? null : fuentesAparte(numero);
  };
  const recursos = conMemoria((numero: number) => {
    const texto = buscaObjeto(numero);
    return { enLinea: enLinea(texto), aparte: aparte(texto) };
  });
  const fuentesDePagina = (pagina: string): Fuentes => {
    const numero = referencia(pagina, 'Resources');
    const comunes = numero === null ? null : recursos(numero);
    return enLinea(pagina) ?? comunes?.enLinea ?? aparte(pagina) ?? comunes?.aparte ?? new Map();
  };

  const numeros = (lista: string) =>
    Array.from(lista.matchAll(/(\d+)\s+\d+\s+R/g), ([, numero]) => Number(numero));
  const contenidosDe = (pagina: string): number[] => {
    const lista = /\/Contents\s*\[([^\]]*)/.exec(pagina)?.[1];
    if (lista !== undefined) return numeros(lista);
    const numero = referencia(pagina, 'Contents');
    if (numero === null || plano.has(numero)) return numero === null ? [] : [numero];
    const aparte = /^[^<]*\[([^\]]*)/.exec(buscaObjeto(numero))?.[1];
    return numeros(aparte ?? '');
  };

  const leidos = new Set<number>();
  const paginas: Pagina[] = [];
  for (const { texto } of [...dentro.values(), ...objs.values()]) {
    if (!/\/Type\s*\/Page\b/.test(texto)) continue;
    const contenidos = contenidosDe(texto).filter(
      numero => plano.has(numero) && !leidos.has(numero) && leidos.add(numero),
    );
    if (contenidos.length) paginas.push({ num: contenidos[0]!, contenidos, fuentes: fuentesDePagina(texto) });
  }
  return paginas;
}

async function lee(bytes: Uint8Array): Promise<TextoPdf> {
  const documento = aLatin1(bytes);
  const objs = objetosSueltos(documento, bytes);
  const plano = await descodifica(objs);

  const dentro = new Map<number, { texto: string }>();
  for (const [numero, { texto }] of objs) {
    const datos = texto.includes('/ObjStm') && plano.get(numero);
    if (!datos) continue;
    const suyos = objetosDeObjStm(aLatin1(datos), texto, OBJETOS - dentro.size);
    for (const [n, objeto] of suyos) dentro.set(n, objeto);
  }

  let paginas = buscaPaginas(objs, dentro, plano);
  if (!paginas.length)
    paginas = [...plano]
      .filter(([, datos]) => {
        const texto = aLatin1(datos);
        return /\bBT\b/.test(texto) && /\bT[jJ]\b/.test(texto);
      })
      .map(([num]) => ({ num, contenidos: [num], fuentes: new Map() }));

  const texto = paginas
    .sort((a, b) => a.num - b.num)
    .map(({ contenidos, fuentes }) =>
      lineasDe(contenidos.map(numero => aLatin1(plano.get(numero)!)).join('\n'), fuentes),
    )
    .join('\n');
  if (!texto.trim()) return nada(SIN_TEXTO);
  return { texto, paginas: paginas.length, aviso: /[a-záéíóúñ]{3}/i.test(texto) ? null : ILEGIBLE };
}

/** Never raises: a strange PDF ends in a warning. */
export async function textoDePdf(bytes: Uint8Array): Promise<TextoPdf> {
  if (!aLatin1(bytes.subarray(0, 5)).startsWith('%PDF-')) return nada('Eso no parece un PDF');
  if (!sePuede()) return nada('Este navegador no sabe descomprimir el PDF');
  try {
    return await lee(bytes);
  } catch (error) {
    return nada(error instanceof DemasiadoGrande ? DESMESURADO : SIN_TEXTO);
  }
}
