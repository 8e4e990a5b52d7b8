// A payslip's text may come without a single space and with its columns interleaved. Most searches run on
// the compact form, where spaced and unspaced documents read alike.

import { type Centimos, type ClaseConcepto, centimos } from '../../tipos/dinero';
import { aCentsTxt } from '../extracto/celdas';

export const compactar = (texto: unknown): string =>
  String(texto ?? '')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toUpperCase()
    .replace(/\s/g, '');

/** In which column each character of the compact text stands, and where its line begins in it. */
export function sitiosDe(texto: string): { columnas: number[]; lineas: number[] } {
  const columnas: number[] = [];
  const lineas: number[] = [];
  let linea = 0;
  let columna = 0;
  for (const letra of texto) {
    const largo = letra <= ' ' ? 0 : letra <= '~' ? 1 : compactar(letra).length;
    for (let i = 0; i < largo; i++) {
      columnas.push(columna);
      lineas.push(linea);
    }
    columna++;
    if (letra !== '\n') continue;
    columna = 0;
    linea = columnas.length;
  }
  return { columnas, lineas };
}

const marcado = (blancos: string): string => `|${blancos.replace(/^[^\S\n]/, '')}`;

/** What the year has come to, up to the end of its line: what is to be paid, or a day, may stand beside it. */
const ACUMULADO = /(?:acumulad|\bYTD\b).*?(?=(?:l[ií]quido?|neto|total) ?(?:total ?)?a ?p|\d[/-]\d|$)/gim;

/**
 * The text without what the year has come to, ruled lines and the dots that lead to an amount, and with a mark where,
 * without its blanks, other digits would run into one (30 days and 1.353,60 € are no 301.353,60 €) or a year be the code
 * of the first row. Some write the thousands apart, with a blank that does not break.
 */
export const conCortes = (texto: string): string =>
  texto
    .replace(ACUMULADO, acumulado => ' '.repeat(acumulado.length))
    .replace(/^[^\S\n]*[-=_]{6,}$/gm, '')
    .replace(/(?:[._…·][^\S\n]*){4,}/g, puntos => ' '.repeat(puntos.length))
    .replace(/(?<=\d,?)(?![\u00a0\u202f]\d{3},)\s+(?=\d)|(?<=\p{L}) {2,}(?=\d)/gu, marcado)
    .replace(/(?<=(?:de |[/.-])(?:19|20)\d\d|[/.-]\d\d[/.-]\d\d)\s+(?=\p{L})/giu, marcado);

export const sinCortes = (texto: string): string => texto.replaceAll('|', '\n');

export interface Importe {
  texto: string;
  desde: number;
  hasta: number;
}

export const valorDe = (importe: string): Centimos => centimos(Math.abs(aCentsTxt(importe) ?? 0));

/** Whether the document writes its thousands with a point, as a rule: one amount may come from another program. */
export const llevaPuntos = (compacto: string): boolean =>
  (compacto.match(/\d\.\d{3},\d{2}/g) ?? []).length > (compacto.match(/(?<![\d.])\d{4},\d{2}/g) ?? []).length;

/**
 * The amounts of a compact text. Two decimals end one, so two written back to back come apart. Digits in front
 * of it may be another cell's; only where no amount has a thousands point is a run of four read whole. A run of
 * digits is tried from its start alone: from each of them, a long one would take hours. A price may have more decimals.
 */
export function importesDe(compacto: string, conPuntos: boolean): Importe[] {
  return [...compacto.matchAll(/(?:(?<![\d.])|(?<=,\d\d))[\d.]*\d,\d{2}(?!\d{1,4}\|)/g)].map(m => {
    const entero = conPuntos ? null : /(?:^|\.)(\d{4},\d{2})$/.exec(m[0])?.[1];
    const texto = entero ?? /\d{1,3}(?:\.\d{3})*,\d{2}$/.exec(m[0])![0];
    const hasta = m.index + m[0].length;
    return { texto, desde: hasta - texto.length, hasta };
  });
}

/** The percent sign behind a rate, with the parenthesis that may close around it. */
export const signoDeTasa = (detras: string): string => /^\)?%\)?/.exec(detras)?.[0] ?? '';

const PALABRAS = (
  'SUELDO SALARIO BASE COMPLEMENTO DE DESTINO ESPECIFICO PRODUCTIVIDAD TRIENIOS TRIENIO ANTIGUEDAD PAGA ' +
  'EXTRAORDINARIA EXTRA PLUS CONVENIO TRANSPORTE GRATIFICACION HORAS EXTRAS NOCTURNIDAD PELIGROSIDAD INCENTIVO ' +
  'INCENTIVOS DIETAS KILOMETRAJE TELETRABAJO MEJORA VOLUNTARIA ABSORBIBLE GARANTIA PERSONAL GENERAL ' +
  'CONTINGENCIAS COMUNES CUOTA SOLIDARIDAD HASTA ENTRE MAX MECANISMO EQUIDAD INTERGENERACIONAL FORMACION PROF ' +
  'PROFESIONAL Y DESEMPLEO RETENCION ANTICIPO EMBARGO SINDICAL PRESTAMO SEGURO MUFACE MUGEJU ISFAS RGSS ' +
  'R.G.S.S. RGSS. I.R.P.F. IRPF CUOT. SOLIDAR. PENSIONES PLAN APORTACION AJUSTE ATRASOS RESIDENCIA ' +
  'INDEMNIZACION VACACIONES LIQUIDACION FINIQUITO COMISION COMISIONES BONUS VARIABLE GUARDIA GUARDIAS'
).split(' ');
const LARGAS_PRIMERO = [...PALABRAS].sort((a, b) => b.length - a.length);

const palabraEn = (texto: string, i: number): string | undefined =>
  LARGAS_PRIMERO.find(p => texto.startsWith(p, i));

const empiezaPorPalabra = (texto: string, i: number): boolean => (palabraEn(texto, i)?.length ?? 0) >= 3;

/** A compact name with its words apart again, as far as they are known. */
export function legible(compacto: string): string {
  if (/\s/.test(compacto)) return compacto.trim();
  const piezas: string[] = [];
  let suelta = '';
  for (let i = 0; i < compacto.length; ) {
    const palabra = palabraEn(compacto, i);
    if (palabra) {
      piezas.push(suelta, palabra);
      suelta = '';
    } else suelta += compacto[i];
    i += palabra?.length ?? 1;
  }
  return [...piezas, suelta]
    .filter(Boolean)
    .join(' ')
    .replace(/ +([.,%)])/g, '$1')
    .replace(/\( +/g, '(')
    .replace(/ +- +/g, ' - ')
    .trim();
}

/**
 * The first one that matches the compact name decides. "Retenciones" heads them all, and a court may withhold too:
 * alone "retención" is the tax.
 */
const CLASE: [ClaseConcepto, RegExp][] = [
  ['irpf', /I\.?R\.?P\.?F|PERSON?[AE]SFISI(?:CAS|QUES)|(?<!ANTESDE)IMPUESTO/],
  ['mutualidad', /M\.?U\.?F\.?A\.?C\.?E|MUGEJU|ISFAS|MUTUALIDAD/],
  [
    'ss',
    /R\.?G\.?S\.?S|SEG(?:URIDAD|URETAT|\.)?SOC|S\.S\.|(?<![A-Z])SS|OBRERA|CONTIN[GX]ENCI[AE]S|CONT\.?COM|(?<!\w\.)C\.C\.(?!C)|(?<![A-Z])CC(?![A-Z])|COMUNES|DESEMPLEO|DESEMPREGO|(?<![A-Z])ATUR(?![A-Z])|FORM(?:ACION?)?\.?PROF|EQUIDAD|SOLIDARIDAD|CUOT\.?SOLIDAR|COTIZACION|DERECHOSPASIVOS|M\.?E\.?I\.?(?!\w)|(?<!\w)F\.?P\.?(?!\w)|^[^A-Z]*APORTACION(?:DEL)?TRABAJADOR$/,
  ],
  ['otra', /ANTICIPO|EMBARGO|JUDICIAL|[CQ]UOTA|PRESTAMO|SEGURO/],
  ['irpf', /RETENCION(?!ES$)/],
  ['otra', /APORTACION|RETENCION|DEDUCCION|DESCUENTO|DTO\./],
];

export const claseDe = (nombre: string): ClaseConcepto =>
  CLASE.find(([, patron]) => patron.test(nombre))?.[0] ?? 'retribucion';

export interface CodigoYNombre {
  codigo: string;
  /** With all the digits in front of it: another cell's, or its own. */
  entero: string;
  /** Compact. */
  nombre: string;
}

/**
 * The code and the name at the end of a label, which may carry the remains of the row before: in
 * "5310BRGSS.DESEMPLEO", 10B and RGSS.DESEMPLEO.
 */
export function codigoYNombre(etiqueta: string): CodigoYNombre | null {
  const inicios = [...etiqueta.matchAll(/\d(?=[A-Z][A-Z.]{2})/g)].map(({ index }) => {
    const letra = index + 1;
    const conLetra = !empiezaPorPalabra(etiqueta, letra) && empiezaPorPalabra(etiqueta, letra + 1);
    const nombre = conLetra ? letra + 1 : letra;
    return { letra, conLetra, nombre, conocido: empiezaPorPalabra(etiqueta, nombre) };
  });
  const inicio = inicios.find(i => i.conocido) ?? inicios.at(-1);
  if (!inicio) return null;
  const digitos = /\d{0,6}$/.exec(etiqueta.slice(0, inicio.letra))![0];
  const nombre = etiqueta.slice(inicio.nombre);
  if (digitos.length < 2 || nombre.includes(':') || nombre.replace(/[^A-Z]/g, '').length < 3) return null;
  const letra = inicio.conLetra ? etiqueta[inicio.letra]! : '';
  const codigo = (!letra && /0[1-9]\d$/.exec(digitos)?.[0]) || digitos.slice(-2) + letra;
  return { codigo, entero: digitos + letra, nombre };
}
