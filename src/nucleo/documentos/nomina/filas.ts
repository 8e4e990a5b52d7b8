// A payslip is rows: words, and the numbers behind them.

import { MESES } from '../../fechas';
import type { Centimos } from '../../tipos/dinero';
import {
  type CodigoYNombre,
  claseDe,
  codigoYNombre,
  compactar,
  importesDe,
  llevaPuntos,
  signoDeTasa,
  sitiosDe,
  valorDe,
} from './compacto';

export interface Numero {
  texto: string;
  cents: Centimos;
  hasta: number;
  /** Where its line has its end. */
  columna: number;
  /** Printed as a percentage. */
  tasa: boolean;
  /** Printed with a minus: beside others without one, it gives back. */
  menos: boolean;
}

export interface Fila {
  /** The compact words, and where they begin. */
  etiqueta: string;
  /** Those on the line of its amounts, if any: headings may stand above them. */
  nombre: string;
  desde: number;
  numeros: Numero[];
}

/** What may stand between two numbers of one row. */
const MISMA_FILA = /^(?:[^A-Z]*|[\d/.,\-A-Z]{0,3}|€?EUR(?:OS)?|S(?:\/|OBRE)(?:BASE)?|\(BASE)$/;

/** "% IRPF 15,10": a rate may be named before it, too. */
const ROTULO_DE_TASA = /(?<!\d)(?:%|TIPO)(?:DE)?(?:RETENCION)?I\.?R\.?P\.?F\.?:?$/;

/** "1,250.00" is no amount that we know, nor is then what stands around it. */
const A_LA_INGLESA = /\d,\d{3}\.\d\d(?!\d)/;

/** A few payslips: who brings a whole company's waits for no more. */
const NUMEROS = 500;

export function filasDe(texto: string): Fila[] {
  if (A_LA_INGLESA.test(texto)) return [];
  const compacto = compactar(texto);
  const { columnas, lineas } = sitiosDe(texto);
  const filas: Fila[] = [];
  let fin = 0;
  for (const { texto, desde, hasta } of importesDe(compacto, llevaPuntos(compacto)).slice(0, NUMEROS)) {
    const escrita = compacto.slice(fin, desde).replace(/\|$/, '');
    const etiqueta = escrita.replace(/-$/, '');
    const puedeSerTasa = texto.length < 7;
    const signo = puedeSerTasa ? signoDeTasa(compacto.slice(hasta, hasta + 3)) : '';
    const numero = {
      texto,
      cents: valorDe(texto),
      hasta,
      columna: columnas[hasta - 1]!,
      tasa: signo !== '' || (puedeSerTasa && ROTULO_DE_TASA.test(etiqueta)),
      menos: etiqueta !== escrita || /^-(?!-|\d[\d.]*,)/.test(compacto.slice(hasta, hasta + 12)),
    };
    // "MEI" is as short as a unit.
    if (filas.length && MISMA_FILA.test(etiqueta) && claseDe(etiqueta) === 'retribucion')
      filas.at(-1)!.numeros.push(numero);
    else {
      const suya = etiqueta.slice(Math.max(0, lineas[desde]! - fin));
      filas.push({
        etiqueta,
        nombre: /(?:[A-Z]\.?){3}/.test(suya) ? suya : etiqueta,
        desde: fin,
        numeros: [numero],
      });
    }
    fin = hasta + signo.length;
  }
  return filas;
}

export const MES = MESES.map(m => m.slice(0, 3).toUpperCase()).join('|');
/** Totals, headings and days are no concepts. */
const NO_CONCEPTO = new RegExp(
  `^(?:RETRIBUCIONES|DEDUCCIONES|DEVENGOS|TOTAL|LIQUIDO|IMPORTE|BASE|TIPO|DATOS|PAG|REFERENCIA|EUROS|CODIGO|CONCEPTO|CUANTIA|CANTIDAD|UNIDADES|DIAS?$|(?:DE)?(?:${MES})[A-Z]{0,7}\\d)`,
);
export const NOMBRE_MAXIMO = 45;

export function conceptoEn(etiqueta: string): CodigoYNombre | null {
  const hallado = codigoYNombre(etiqueta);
  return hallado && hallado.nombre.length <= NOMBRE_MAXIMO && !NO_CONCEPTO.test(hallado.nombre)
    ? hallado
    : null;
}

export interface Etiquetada {
  /** The label, and where it stands. */
  que: string;
  en: number;
  /** The words between it and its amounts, rates aside. */
  detras: string;
  importes: Numero[];
}

/** The rows with a label near their amount. One that heads other rows, with their codes and names, is passed over. */
export const etiquetadas = (filas: readonly Fila[], etiquetas: RegExp, alcance: number): Etiquetada[] =>
  filas.flatMap(({ etiqueta, desde, numeros }) => {
    const importes = numeros.filter(n => !n.tasa);
    if (!importes.length) return [];
    const suya = [...etiqueta.matchAll(etiquetas)].find(({ 0: que, index }) => {
      const fin = index + que.length;
      return importes[0]!.hasta - desde - fin <= alcance && !conceptoEn(etiqueta.slice(fin));
    });
    if (!suya) return [];
    const { 0: que, index } = suya;
    return [{ que, en: desde + index, detras: etiqueta.slice(index + que.length), importes }];
  });
