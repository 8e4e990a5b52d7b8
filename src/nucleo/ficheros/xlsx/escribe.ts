// Writes a workbook. Spreadsheet programs refuse the whole file for one fault, so it is as plain as they allow.

import { armarZip } from './archivo';

export type ValorCelda = number | string | null | undefined;

export interface HojaNueva {
  nombre?: string | null;
  filas: readonly (readonly ValorCelda[] | null | undefined)[];
  /** Column widths, in characters. */
  anchos?: readonly number[];
  /** Whether the first row is the header; it is unless told otherwise. */
  cabecera?: boolean;
}

const DECLARACION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n';
const HOJA_DE_CALCULO = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
const PAQUETE = 'http://schemas.openxmlformats.org/package/2006';
const RELACIONES = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const TIPO = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

const CABECERA = 1;
const NUMERO = 2;

const FORMATO = 'numFmtId="0" fontId="0" fillId="0" borderId="0"';
const ESTILOS = `${DECLARACION}<styleSheet xmlns="${HOJA_DE_CALCULO}"><numFmts count="1"><numFmt numFmtId="164" formatCode="#,##0.00"/></numFmts><fonts count="2"><font><sz val="11"/><name val="Calibri"/></font><font><b/><sz val="11"/><name val="Calibri"/></font></fonts><fills count="2"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill></fills><borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders><cellStyleXfs count="1"><xf ${FORMATO}/></cellStyleXfs><cellXfs count="3"><xf ${FORMATO} xfId="0"/><xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/><xf numFmtId="164" fontId="0" fillId="0" borderId="0" xfId="0" applyNumberFormat="1"/></cellXfs><cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles></styleSheet>`;

// biome-ignore lint/suspicious/noControlCharactersInRegex: bank concepts carry them, and XML admits none.
const PROHIBIDOS = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g;

const escXml = (texto: string): string =>
  texto.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(PROHIBIDOS, '');

function letraCol(columna: number): string {
  let letras = '';
  for (let n = columna + 1; n > 0; n = Math.floor((n - 1) / 26))
    letras = String.fromCharCode(65 + ((n - 1) % 26)) + letras;
  return letras;
}

function celda(valor: ValorCelda, fila: number, columna: number, enCabecera: boolean): string {
  if (valor == null || valor === '') return '';
  const esNumero = Number.isFinite(valor);
  const estilo = enCabecera ? CABECERA : esNumero ? NUMERO : 0;
  const abre = `<c r="${letraCol(columna)}${fila}"${estilo ? ` s="${estilo}"` : ''}`;
  return esNumero
    ? `${abre}><v>${valor}</v></c>`
    : `${abre} t="inlineStr"><is><t xml:space="preserve">${escXml(String(valor))}</t></is></c>`;
}

function hojaXml({ filas, anchos = [], cabecera = true }: HojaNueva): string {
  const columnas = anchos.map(
    (ancho, k) => `<col min="${k + 1}" max="${k + 1}" width="${ancho}" customWidth="1"/>`,
  );
  const cuerpo = filas.map((fila, i) => {
    const celdas = Array.from(fila ?? [], (valor, j) => celda(valor, i + 1, j, cabecera && i === 0)).join('');
    return celdas && `<row r="${i + 1}">${celdas}</row>`;
  });
  return `${DECLARACION}<worksheet xmlns="${HOJA_DE_CALCULO}">${columnas.length ? `<cols>${columnas.join('')}</cols>` : ''}<sheetData>${cuerpo.join('')}</sheetData></worksheet>`;
}

const NOMBRE_MAXIMO = 31;
/** So many letters at most, and no half of an emoji. */
const corta = (texto: string, largo: number): string => texto.slice(0, largo).replace(/[\ud800-\udbff]$/, '');

/** A tab name that spreadsheet programs accept: with an apostrophe at either end they drop the whole tab. */
export const nombreHoja = (texto: string | null | undefined): string =>
  corta((texto || 'Hoja').replace(/[:\\/?*[\]]/g, ' '), NOMBRE_MAXIMO).replace(/^['\s]+|['\s]+$/g, '') ||
  'Hoja';

/** The name, or one made from it that no earlier tab has: case does not tell two tabs apart. */
function nombreLibre(deseado: string, usados: Set<string>): string {
  const libre = (nombre: string) => !usados.has(nombre.toLowerCase());
  let nombre = deseado;
  while (!libre(nombre) && nombre.length < NOMBRE_MAXIMO - 3) nombre = nombreHoja(`${nombre} ${usados.size}`);
  const base = nombre;
  for (let n = 2; !libre(nombre); n++) {
    const cola = ` ${n}`;
    nombre = corta(base, NOMBRE_MAXIMO - cola.length) + cola;
  }
  return nombre;
}

/** The bytes of the workbook, or null when no sheet has rows. */
export function crearXlsx(todas: readonly (HojaNueva | null | undefined)[]): Uint8Array | null {
  const hojas = todas.filter(hoja => !!hoja?.filas?.length) as HojaNueva[];
  if (!hojas.length) return null;
  const usados = new Set<string>();
  const nombres = hojas.map(({ nombre }, i) => {
    const libre = nombreLibre(nombreHoja(nombre || `Hoja ${i + 1}`), usados);
    usados.add(libre.toLowerCase());
    return libre;
  });
  const porHoja = (escribe: (n: number, nombre: string) => string) =>
    nombres.map((nombre, i) => escribe(i + 1, nombre)).join('');

  const partes: [string, string][] = [
    [
      '[Content_Types].xml',
      `<Types xmlns="${PAQUETE}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/><Override PartName="/xl/workbook.xml" ContentType="${TIPO}.sheet.main+xml"/><Override PartName="/xl/styles.xml" ContentType="${TIPO}.styles+xml"/>${porHoja(n => `<Override PartName="/xl/worksheets/sheet${n}.xml" ContentType="${TIPO}.worksheet+xml"/>`)}</Types>`,
    ],
    [
      '_rels/.rels',
      `<Relationships xmlns="${PAQUETE}/relationships"><Relationship Id="rId1" Type="${RELACIONES}/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
    ],
    [
      'xl/workbook.xml',
      `<workbook xmlns="${HOJA_DE_CALCULO}" xmlns:r="${RELACIONES}"><sheets>${porHoja((n, nombre) => `<sheet name="${escXml(nombre).replace(/"/g, '&quot;')}" sheetId="${n}" r:id="rId${n}"/>`)}</sheets></workbook>`,
    ],
    [
      'xl/_rels/workbook.xml.rels',
      `<Relationships xmlns="${PAQUETE}/relationships">${porHoja(n => `<Relationship Id="rId${n}" Type="${RELACIONES}/worksheet" Target="worksheets/sheet${n}.xml"/>`)}<Relationship Id="rId${hojas.length + 1}" Type="${RELACIONES}/styles" Target="styles.xml"/></Relationships>`,
    ],
  ];
  const utf8 = new TextEncoder();
  return armarZip([
    ...partes.map(([nombre, xml]) => ({ nombre, datos: utf8.encode(DECLARACION + xml) })),
    { nombre: 'xl/styles.xml', datos: utf8.encode(ESTILOS) },
    ...hojas.map((hoja, i) => ({
      nombre: `xl/worksheets/sheet${i + 1}.xml`,
      datos: utf8.encode(hojaXml(hoja)),
    })),
  ]);
}
