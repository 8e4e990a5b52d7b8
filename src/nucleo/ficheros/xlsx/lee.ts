// Reads a workbook into rows of texts. Each cell goes where its reference says: empty ones are not written.

import { entradasDeZip, esZip } from '../zip';
import { estilosDeFecha, fechaDeSerie } from './estilos';
import { deXml, etiquetas } from './xml';

export interface Hoja {
  nombre: string;
  filas: string[][];
}

export interface Libro {
  hojas: Hoja[];
  /** Empty when at least one sheet was read. */
  aviso: string;
}

const HOJA = /^xl\/worksheets\/sheet(\d+)\.xml$/;
const LIBRO = 'xl/workbook.xml';
const TEXTOS = 'xl/sharedStrings.xml';
const ESTILOS = 'xl/styles.xml';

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

function nombresDeHojas(xml: string): string[] {
  const nombres: string[] = [];
  const e = etiquetas(xml);
  while (e.siguiente()) if (e.nombre === 'sheet' && !e.cierra) nombres.push(deXml(e.atributo('name') ?? ''));
  return nombres;
}

interface Tablas {
  textos: string[];
  fechas: Set<number>;
  /** Cells that the workbook may still have. */
  quedan: number;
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
    if (tipo === 's') return (valor && tablas.textos[Number(valor)]) ?? '';
    if (tipo === 'inlineStr') return valor;
    const esFecha = tipo !== 'str' && tipo !== 'e' && estilo !== null && tablas.fechas.has(Number(estilo));
    return (esFecha && fechaDeSerie(valor)) || deXml(valor);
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
  const deseada = (nombre: string) => [LIBRO, TEXTOS, ESTILOS].includes(nombre) || HOJA.test(nombre);
  const contenido = await entradasDeZip(bytes, { filtro: deseada, topeJunto: TOPE_PARTES });
  const partes = new Map(contenido.entradas.splice(0).map(({ nombre, datos }) => [nombre, datos]));
  const hojasDelLibro = [...partes.keys()].filter(nombre => HOJA.test(nombre));
  const utf8 = new TextDecoder();
  /** Each part is read once, and let go of. */
  const lee = (nombre: string) => {
    const xml = utf8.decode(partes.get(nombre));
    partes.delete(nombre);
    return xml;
  };

  const tablas: Tablas = {
    textos: textosCompartidos(lee(TEXTOS)),
    fechas: estilosDeFecha(lee(ESTILOS)),
    quedan: CELDAS_MAXIMAS,
  };
  const nombres = nombresDeHojas(lee(LIBRO));
  const numeroDe = (nombre: string) => Number(HOJA.exec(nombre)?.[1]);
  const hojas = hojasDelLibro
    .sort((a, b) => numeroDe(a) - numeroDe(b))
    .map((parte, i) => ({ nombre: nombres[i] ?? `Hoja ${i + 1}`, filas: leeFilas(lee(parte), tablas) }));
  return { hojas, aviso: hojas.length ? '' : 'El Excel no trae ninguna hoja' };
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
