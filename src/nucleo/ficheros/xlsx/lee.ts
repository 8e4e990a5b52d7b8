// Reads a workbook into rows of texts. Each cell goes where its reference says: empty ones are not written.

import { deXml } from '../referencias';
import { entradasDeZip, esZip } from '../zip';
import { estilosDeFecha, fechaDeSerie } from './estilos';
import { etiquetas } from './xml';

export interface Hoja {
  nombre: string;
  filas: string[][];
}

export interface Libro {
  hojas: Hoja[];
  /** Empty when at least one sheet was read. */
  aviso: string;
}

const HOJA = /^xl\/worksheets\/[^/]*?(\d*)\.xml$/;
const LIBRO = 'xl/workbook.xml';
const TEXTOS = 'xl/sharedstrings.xml';
const ESTILOS = 'xl/styles.xml';
/** Some programs write the names of the parts with backslashes, or in letters of their own choice. */
const llano = (nombre: string) => nombre.replaceAll('\\', '/').toLowerCase();

/** Days from the first one of 1900 to that of 1904, from which workbooks made on a Mac may count. */
const DESDE_1904 = 1462;

/** The letters of a part. Without a mark at its start it is UTF-8. */
function texto(datos: Uint8Array | undefined): string {
  const [uno, dos] = datos ?? [];
  const enDos = uno === 0xff && dos === 0xfe ? 'utf-16le' : uno === 0xfe && dos === 0xff ? 'utf-16be' : '';
  return new TextDecoder(enDos || 'utf-8').decode(datos);
}

const FILAS_MAXIMAS = 1_048_576;
/** XFD. */
const COLUMNAS_MAXIMAS = 16_384;
/** Hundreds of thousands of movements take less. */
const TOPE_PARTES = 128 * 1024 * 1024;
/** In the whole workbook, holes included. */
const CELDAS_MAXIMAS = 10_000_000;

export function columnaDe(referencia: string): number {
  let columna = 0;
  for (const letra of /^[a-z]*/i.exec(referencia)![0].toUpperCase())
    columna = columna * 26 + letra.charCodeAt(0) - 64;
  return columna - 1;
}

/** Part of a text, on its own: a long slice would keep the whole sheet in memory for as long as one cell lives. */
const copia = (xml: string, desde: number, hasta: number): string =>
  hasta - desde < 13 ? xml.slice(desde, hasta) : [xml[desde], xml.slice(desde + 1, hasta)].join('');

function textosCompartidos(xml: string): string[] {
  const textos: string[] = [];
  const e = etiquetas(xml);
  let texto = '';
  let desde = 0;
  while (e.siguiente()) {
    if (e.nombre === 't') {
      if (e.cierra) texto += deXml(copia(xml, desde, e.inicio));
      else desde = e.fin;
    } else if (e.nombre === 'si') {
      if (e.cierra || e.vacia) textos.push(texto);
      texto = '';
    }
  }
  return textos;
}

/** The names of the sheets, and what has to be added to the serial numbers of days. */
function leeLibro(xml: string): { nombres: string[]; desfase: number } {
  const nombres: string[] = [];
  let desfase = 0;
  const e = etiquetas(xml);
  while (e.siguiente()) {
    if (e.cierra) continue;
    if (e.nombre === 'sheet') nombres.push(deXml(e.atributo('name') ?? ''));
    else if (e.nombre === 'workbookPr' && /^(?:1|true)$/.test(e.atributo('date1904') ?? ''))
      desfase = DESDE_1904;
  }
  return { nombres, desfase };
}

interface Tablas {
  textos: string[];
  fechas: Set<number>;
  /** Added to each serial number. */
  desfase: number;
  /** Cells that the workbook may still have. */
  quedan: number;
  /** Letters that its cells may still have: thousands of them can share one huge text. */
  letras: number;
}

function leeFilas(xml: string, tablas: Tablas): string[][] {
  const filas: string[][] = [];
  let fila: string[] | null = null;
  let numero = 0;
  let columna = -1;
  let tipo: string | null = null;
  let estilo: string | null = null;
  let valor: string | null = null;
  let desde = 0;
  const e = etiquetas(xml);

  const gasta = (celdas: number) => {
    tablas.quedan -= celdas;
    if (tablas.quedan < 0) throw new Error('demasiadas celdas');
  };

  const abreFila = () => {
    const r = e.atributo('r');
    numero = r && /^[1-9]\d*$/.test(r) ? Number(r) : filas.length + 1;
    fila = numero <= FILAS_MAXIMAS ? [] : null;
    columna = -1;
  };
  const cierraFila = () => {
    if (!fila) return;
    gasta(Math.max(1, numero - filas.length));
    while (filas.length < numero - 1) filas.push([]);
    filas[numero - 1] = fila;
    fila = null;
  };

  const abreCelda = () => {
    const r = e.atributo('r');
    if (r === null) columna++;
    else if (/^[A-Z]+\d+$/.test(r)) columna = columnaDe(r);
    else columna = COLUMNAS_MAXIMAS;
    tipo = e.atributo('t');
    estilo = e.atributo('s');
    valor = null;
  };
  const textoDeCelda = (): string => {
    if (valor === null) return '';
    if (tipo === 's') {
      const texto = (valor && tablas.textos[Number(valor)]) ?? '';
      tablas.letras -= texto.length;
      if (tablas.letras < 0) throw new Error('demasiado texto');
      return texto;
    }
    if (tipo === 'inlineStr') return valor;
    const esFecha = tipo !== 'str' && tipo !== 'e' && estilo !== null && tablas.fechas.has(Number(estilo));
    const dia = esFecha && Number(valor) > 0 && fechaDeSerie(Number(valor) + tablas.desfase);
    return dia || deXml(valor);
  };
  const cierraCelda = () => {
    if (!fila || columna >= COLUMNAS_MAXIMAS) return;
    gasta(Math.max(0, columna + 1 - fila.length));
    while (fila.length < columna) fila.push('');
    fila[columna] = textoDeCelda();
  };

  while (e.siguiente()) {
    if (e.nombre === 'row') {
      if (!e.cierra) abreFila();
      if (e.cierra || e.vacia) cierraFila();
    } else if (!fila) {
      // Outside the table.
    } else if (e.nombre === 'c') {
      if (!e.cierra) abreCelda();
      if (e.cierra || e.vacia) cierraCelda();
    } else if (e.nombre === 'v' || e.nombre === 't') {
      const enLinea = e.nombre === 't';
      if (!e.cierra) desde = e.fin;
      else if (enLinea === (tipo === 'inlineStr'))
        valor = enLinea
          ? (valor ?? '') + deXml(copia(xml, desde, e.inicio))
          : (valor ?? copia(xml, desde, e.inicio));
    }
  }
  return filas;
}

async function abre(bytes: Uint8Array): Promise<Libro> {
  const deseada = (nombre: string) =>
    [LIBRO, TEXTOS, ESTILOS].includes(llano(nombre)) || HOJA.test(llano(nombre));
  const contenido = await entradasDeZip(bytes, { filtro: deseada, topeJunto: TOPE_PARTES });
  const partes = new Map(contenido.entradas.splice(0).map(({ nombre, datos }) => [llano(nombre), datos]));
  const hojasDelLibro = [...partes.keys()].filter(nombre => HOJA.test(nombre));
  /** Each part is read once, and let go of. */
  const lee = (nombre: string) => {
    const xml = texto(partes.get(nombre));
    partes.delete(nombre);
    return xml;
  };

  const { nombres, desfase } = leeLibro(lee(LIBRO));
  const tablas: Tablas = {
    textos: textosCompartidos(lee(TEXTOS)),
    fechas: estilosDeFecha(lee(ESTILOS)),
    desfase,
    quedan: CELDAS_MAXIMAS,
    letras: TOPE_PARTES,
  };
  const numeroDe = (nombre: string) => Number(HOJA.exec(nombre)?.[1]);
  const hojas = hojasDelLibro
    .sort((a, b) => numeroDe(a) - numeroDe(b))
    .map((parte, i) => ({ nombre: nombres[i] ?? `Hoja ${i + 1}`, filas: leeFilas(lee(parte), tablas) }));
  const sinHojas = contenido.saltadas.length
    ? 'está dañado o no es un Excel'
    : 'El Excel no trae ninguna hoja';
  return { hojas, aviso: hojas.length ? '' : sinHojas };
}

export async function leerXlsx(bytes: Uint8Array): Promise<Libro> {
  if (!esZip(bytes)) return { hojas: [], aviso: 'Eso no parece un Excel' };
  return abre(bytes).catch(() => ({ hojas: [], aviso: 'No he podido abrir el Excel' }));
}

/** Rows as text separated by tabs, for the reader of bank tables. */
export const aTabulado = (filas: readonly (readonly unknown[])[]): string =>
  filas
    .map(fila => Array.from(fila, celda => String(celda ?? '').replace(/[\t\n\r]+/g, ' ')).join('\t'))
    .join('\n');
