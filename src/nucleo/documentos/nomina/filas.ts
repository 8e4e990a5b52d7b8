// A payslip is rows: words, and the numbers behind them. Each program prints these in an order of its own, so what a
// row comes to is told by the others: a price times its hours, a rate of a base, what adds up to the total.

import { suma } from '../../dinero/finanzas/importes';
import { MESES } from '../../fechas';
import { type Centimos, type ClaseConcepto, centimos } from '../../tipos/dinero';
import {
  type CodigoYNombre,
  claseDe,
  codigoYNombre,
  importesDe,
  llevaPuntos,
  signoDeTasa,
  valorDe,
} from './compacto';

interface Numero {
  texto: string;
  cents: Centimos;
  hasta: number;
  /** Printed with its percent sign. */
  tasa: boolean;
  /** Printed with a minus: beside others without one, it gives back. */
  menos: boolean;
}

export interface Fila {
  /** The compact words, and where they begin. */
  etiqueta: string;
  desde: number;
  numeros: Numero[];
}

/** What may stand between two numbers of one row. */
const MISMA_FILA = /^(?:[^A-Z]*|[\d/.,\-A-Z]{0,3}|€?EUR(?:OS)?)$/;

export function filasDe(compacto: string): Fila[] {
  const filas: Fila[] = [];
  let fin = 0;
  for (const { texto, desde, hasta } of importesDe(compacto, llevaPuntos(compacto))) {
    const escrita = compacto.slice(fin, desde).replace(/\|$/, '');
    const etiqueta = escrita.replace(/-$/, '');
    const signo = signoDeTasa(compacto.slice(hasta, hasta + 3));
    const numero = {
      texto,
      cents: valorDe(texto),
      hasta,
      tasa: signo !== '',
      menos: etiqueta !== escrita || /^-(?!\d[\d.]*,)/.test(compacto.slice(hasta, hasta + 12)),
    };
    // "MEI" is as short as a unit.
    if (filas.length && MISMA_FILA.test(etiqueta) && claseDe(etiqueta) === 'retribucion')
      filas.at(-1)!.numeros.push(numero);
    else filas.push({ etiqueta, desde: fin, numeros: [numero] });
    fin = hasta + signo.length;
  }
  return filas;
}

const MES = MESES.map(m => m.slice(0, 3).toUpperCase()).join('|');
/** Totals, headings, days and what the year has come to are no concepts. */
const NO_CONCEPTO = new RegExp(
  `^(?:RETRIBUCIONES|DEDUCCIONES|DEVENGOS|TOTAL|LIQUIDO|IMPORTE|BASE|TIPO|DATOS|PAG|REFERENCIA|EUROS|CODIGO|CONCEPTO|CUANTIA|CANTIDAD|UNIDADES|(?:DE)?(?:${MES})[A-Z]{0,7}\\d)|ACUMULAD`,
);
const NOMBRE_MAXIMO = 45;
/** How near its amount the tax is named. */
const CERCA = 30;

function conceptoEn(etiqueta: string): CodigoYNombre | null {
  const hallado = codigoYNombre(etiqueta);
  return hallado && hallado.nombre.length <= NOMBRE_MAXIMO && !NO_CONCEPTO.test(hallado.nombre)
    ? hallado
    : null;
}

export interface Etiquetada {
  /** The label, and where it stands. */
  que: string;
  en: number;
  /** The amounts behind it, rates aside. */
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
    return suya ? [{ que: suya[0], en: desde + suya.index, importes }] : [];
  });

export interface Linea extends CodigoYNombre {
  clase: ClaseConcepto;
  numeros: Numero[];
  /** What it earns or withholds; null when that may be any of its numbers. */
  importe: Numero | null;
}

/** "30" and "1.353,60" were drawn as one: nobody earns ten times the gross. */
const sinCeldaDelante = (numero: Numero, bruto: Centimos | null): Numero =>
  bruto && numero.cents > bruto * 10
    ? sinCeldaDelante({ ...numero, cents: centimos(Number(String(numero.cents).slice(1))) }, bruto)
    : numero;

/** A row without a code may be a deduction too; what was earned is told from any other text by its code. */
function lineaDe({ etiqueta, numeros: escritos }: Fila, bruto: Centimos | null): Linea[] {
  const numeros = escritos.map(n => sinCeldaDelante(n, bruto));
  if (numeros.every(n => n.tasa)) return [];
  const escrita = etiqueta.replace(/^.*\|/, '').replace(/\($/, '');
  const concepto = conceptoEn(escrita);
  if (concepto) return [{ ...concepto, clase: claseDe(concepto.nombre), numeros, importe: null }];
  if (/^[^A-Z]*BASE|TOTAL(?!ES)[^\d,]*$|ACUMULAD/.test(escrita)) return [];
  const nombre = escrita.slice(-NOMBRE_MAXIMO);
  return [{ codigo: '', nombre, clase: claseDe(nombre), numeros, importe: null }];
}

const esGanancia = (l: Linea): boolean => l.clase === 'retribucion';
const conSigno = ({ importe }: Linea): number => (importe?.menos ? -importe.cents : (importe?.cents ?? 0));

/** What the rows of some kinds come to; null without any, or when one of them is in doubt. */
export function sumaDe(lineas: readonly Linea[], ...clases: ClaseConcepto[]): Centimos | null {
  const suyas = lineas.filter(l => clases.includes(l.clase));
  return suyas.length && suyas.every(l => l.importe) ? centimos(Math.abs(suma(suyas, conSigno))) : null;
}

/** Nobody is withheld 60 %: a 100,00 before the gross is an amount and its base. */
const TASA_MAXIMA = 6000;
/** Of less, any rate would give some amount. */
const BASE_MINIMA = 10_000;

type Lectura = (linea: Linea) => Numero | null | undefined;
const primera: Lectura = l => l.numeros.find(n => !n.tasa);
const ultima: Lectura = l => l.numeros.findLast(n => !n.tasa);

/** The number that is a rate of an amount that is printed, to the cent; or the only one. */
function segura(filas: readonly Fila[]): Lectura {
  const impresos = filas.flatMap(f => f.numeros.flatMap(n => (n.tasa ? [] : [n.cents])));
  const bases = [...new Set(impresos)].filter(cents => cents >= BASE_MINIMA);
  return ({ numeros }) => {
    const tasas = numeros.slice(0, 4).filter(n => n.cents < TASA_MAXIMA);
    const importes = numeros.slice(0, 4).filter(n => !n.tasa);
    const esDe = (x: Numero, tasa: Numero) =>
      x !== tasa && bases.some(base => Math.abs((base * tasa.cents) / 10_000 - x.cents) <= 1);
    return (
      importes.find(x => x.cents && tasas.some(tasa => esDe(x, tasa))) ??
      (importes.every(n => n.cents === importes[0]!.cents) ? importes[0] : null)
    );
  };
}

/** The rows, one after another, that add up to what is deducted; at least one of them says that it is. */
function tramoQueSuma(lineas: readonly Linea[], deducido: Centimos): Linea[] | undefined {
  const desde = new Map([[0, 0]]);
  let van = 0;
  for (const [i, linea] of lineas.entries()) {
    van += conSigno(linea);
    const inicio = desde.get(van - deducido) ?? desde.get(van + deducido);
    if (inicio !== undefined) {
      // A tax of 0,00 may come last.
      const sigue = lineas.findIndex((l, j) => j > i && l.importe?.cents !== 0);
      const tramo = lineas.slice(inicio, sigue < 0 ? undefined : sigue);
      if (!tramo.every(esGanancia)) return tramo;
    }
    desde.set(van, i + 1);
  }
  return undefined;
}

/** Deductions stand side by side with what was earned, or below it: then words that say nothing are among them. */
const deduccionesDe = (lineas: readonly Linea[], deducido: Centimos): Linea[] | undefined =>
  tramoQueSuma(
    lineas.filter(l => !esGanancia(l)),
    deducido,
  ) ??
  // With a rate, and no tax, it is a contribution.
  tramoQueSuma(lineas, deducido)?.map(l =>
    esGanancia(l) ? { ...l, clase: l.numeros.length > 1 ? 'ss' : 'otra' } : l,
  );

/** A page may be printed twice. */
const sinRepetir = (lineas: readonly Linea[]): Linea[] => [
  ...new Map(lineas.map(l => [[l.codigo, l.nombre, ...l.numeros.map(n => n.texto)].join('|'), l])).values(),
];

interface Desglose {
  /** The rows that have a code. */
  conceptos: Linea[];
  /** The deductions, when they make up their total; some have no code. */
  deducciones: Linea[] | null;
  /** The first tax without a code. */
  irpfSuelto: Linea | undefined;
}

/** Each document has its columns in one order: what adds up to the totals tells it. */
export function desglose(
  filas: readonly Fila[],
  bruto: Centimos | null,
  deducido: Centimos | null,
): Desglose {
  const lineas = sinRepetir(filas.flatMap(f => lineaDe(f, bruto)));
  const lecturas = [segura(filas), primera, ultima].map(lee =>
    lineas.map(l => ({ ...l, importe: lee(l) ?? null })),
  );
  const deducciones = (deducido && lecturas.map(ls => deduccionesDe(ls, deducido)).find(Boolean)) || null;
  const restadas = new Set(deducciones?.map(l => l.numeros));
  const otras = lecturas.map(ls => ls.filter(l => l.codigo && !restadas.has(l.numeros)));
  const suyas = otras.find(ls => sumaDe(ls, 'retribucion') === bruto) ?? otras[0]!;
  return {
    conceptos: [...suyas, ...(deducciones ?? []).filter(l => l.codigo)].sort(
      (a, b) => a.numeros[0]!.hasta - b.numeros[0]!.hasta,
    ),
    deducciones,
    irpfSuelto: lecturas[0]!.find(l => !l.codigo && claseDe(l.nombre.slice(-CERCA)) === 'irpf'),
  };
}
