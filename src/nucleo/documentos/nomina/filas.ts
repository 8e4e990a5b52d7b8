// A payslip is rows: words, and the numbers behind them. Each program prints these in an order of its own, so what a
// row comes to is told by the others: a price times its hours, a rate of a base, what adds up to the total.

import { suma } from '../../dinero/finanzas/importes';
import { MESES } from '../../fechas';
import { type Centimos, type ClaseConcepto, centimos } from '../../tipos/dinero';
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

interface Numero {
  texto: string;
  cents: Centimos;
  hasta: number;
  /** Where its line has its end. */
  columna: number;
  /** Printed with its percent sign. */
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
const MISMA_FILA = /^(?:[^A-Z]*|[\d/.,\-A-Z]{0,3}|€?EUR(?:OS)?|S(?:\/|OBRE)(?:BASE)?)$/;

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
    const signo = signoDeTasa(compacto.slice(hasta, hasta + 3));
    const numero = {
      texto,
      cents: valorDe(texto),
      hasta,
      columna: columnas[hasta - 1]!,
      tasa: signo !== '',
      menos: etiqueta !== escrita || /^-(?!-|\d[\d.]*,)/.test(compacto.slice(hasta, hasta + 12)),
    };
    // "MEI" is as short as a unit.
    if (filas.length && MISMA_FILA.test(etiqueta) && claseDe(etiqueta) === 'retribucion')
      filas.at(-1)!.numeros.push(numero);
    else {
      const suya = etiqueta.slice(Math.max(0, lineas[desde]! - fin));
      filas.push({
        etiqueta,
        nombre: /[A-Z]{3}/.test(suya) ? suya : etiqueta,
        desde: fin,
        numeros: [numero],
      });
    }
    fin = hasta + signo.length;
  }
  return filas;
}

export const MES = MESES.map(m => m.slice(0, 3).toUpperCase()).join('|');
/** Totals, headings, days and what the year has come to are no concepts. */
const NO_CONCEPTO = new RegExp(
  `^(?:RETRIBUCIONES|DEDUCCIONES|DEVENGOS|TOTAL|LIQUIDO|IMPORTE|BASE|TIPO|DATOS|PAG|REFERENCIA|EUROS|CODIGO|CONCEPTO|CUANTIA|CANTIDAD|UNIDADES|DIAS?$|(?:DE)?(?:${MES})[A-Z]{0,7}\\d)|ACUMULAD`,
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
function lineaDe({ nombre: suyo, numeros: escritos }: Fila, bruto: Centimos | null): Linea[] {
  const numeros = escritos.map(n => sinCeldaDelante(n, bruto));
  if (numeros.every(n => n.tasa)) return [];
  const escrita = suyo.replace(/(?:\|[\d.,%]*)+$/, '').replace(/^.*\|/, '');
  const concepto = conceptoEn(escrita);
  if (concepto) return [{ ...concepto, clase: claseDe(concepto.nombre), numeros, importe: null }];
  if (/^[^A-Z]*BASE|TOTAL(?!ES)[^\d,]*$|ACUMULAD/.test(escrita)) return [];
  const nombre = escrita.slice(-NOMBRE_MAXIMO);
  return [{ codigo: '', entero: '', nombre, clase: claseDe(nombre), numeros, importe: null }];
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

/** Which of its numbers a row comes to: none when it is in doubt, and undefined when the row is no part of it. */
type Lectura = (linea: Linea) => Numero | null | undefined;
const ultima: Lectura = l => l.numeros.findLast(n => !n.tasa);

/** The number that is a rate of an amount that is printed, to the cent. */
function porTasa(filas: readonly Fila[]): (linea: Linea) => Numero | undefined {
  const impresos = filas.flatMap(f => f.numeros.flatMap(n => (n.tasa ? [] : [n.cents])));
  const bases = [...new Set(impresos)].filter(cents => cents >= BASE_MINIMA);
  return ({ numeros }) => {
    const tasas = numeros.slice(0, 4).filter(n => n.cents < TASA_MAXIMA);
    const importes = numeros.slice(0, 4).filter(n => !n.tasa);
    const esDe = (x: Numero, tasa: Numero) =>
      x !== tasa && bases.some(base => Math.abs((base * tasa.cents) / 10_000 - x.cents) <= 1);
    return importes.find(x => tasas.some(tasa => (x.cents || !tasa.cents) && esDe(x, tasa)));
  };
}

const unica: Lectura = ({ numeros }) => {
  const importes = numeros.slice(0, 4).filter(n => !n.tasa);
  return (importes.every(n => n.cents === importes[0]!.cents) && importes[0]) || null;
};

/** How far apart the ends of two amounts of one column may be. */
const MISMA_COLUMNA = 2;

/** The columns of a table in which that total stands. */
const columnasCon = (filas: readonly Fila[], total: Centimos): Lectura[] =>
  filas
    .flatMap(f => f.numeros.filter(n => n.cents === total))
    .map(suyo => l => l.numeros.find(n => Math.abs(n.columna - suyo.columna) <= MISMA_COLUMNA));

/** The rows, one after another, that add up to a total, and of which `sonEsas` says that they may be those. */
function tramoQueSuma(
  lineas: readonly Linea[],
  total: Centimos,
  sonEsas: (tramo: Linea[]) => boolean,
): Linea[] | undefined {
  const desde = new Map([[0, 0]]);
  let van = 0;
  for (const [i, linea] of lineas.entries()) {
    van += conSigno(linea);
    const inicio = desde.get(van - total) ?? desde.get(van + total);
    if (inicio !== undefined) {
      // A tax of 0,00 may come last.
      const sigue = lineas.findIndex((l, j) => j > i && l.importe?.cents !== 0);
      const tramo = lineas.slice(inicio, sigue < 0 ? undefined : sigue);
      if (sonEsas(tramo)) return tramo;
    }
    desde.set(van, i + 1);
  }
  return undefined;
}

/** The very total may be a row, too. */
const algunaResta = (tramo: Linea[]): boolean => tramo.some(l => !esGanancia(l) && l.clase !== 'otra');

/** Deductions stand side by side with what was earned, or below it: then words that say nothing are among them. */
const deduccionesDe = (lineas: readonly Linea[], deducido: Centimos): Linea[] | undefined =>
  tramoQueSuma(
    lineas.filter(l => !esGanancia(l)),
    deducido,
    algunaResta,
  ) ?? tramoQueSuma(lineas, deducido, algunaResta);

/** A page may be printed twice. */
const sinRepetir = (lineas: readonly Linea[]): Linea[] => [
  ...new Map(lineas.map(l => [[l.codigo, l.nombre, ...l.numeros.map(n => n.texto)].join('|'), l])).values(),
];

/** Codes of one length have nothing of another cell in front. */
const conSuCodigo = (lineas: Linea[]): Linea[] =>
  lineas.length > 1 && new Set(lineas.map(l => l.entero.length)).size === 1
    ? lineas.map(l => ({ ...l, codigo: l.entero }))
    : lineas;

interface Desglose {
  /** The rows that have a code. */
  conceptos: Linea[];
  /** The deductions, when they make up their total; some have no code. */
  deducciones: Linea[] | undefined;
  /** What makes up the gross, with a code or without. */
  ganado: Linea[];
  /** The first tax without a code. */
  irpfSuelto: Linea | undefined;
}

/** Each document has its columns in one order: what adds up to the totals tells it. */
export function desglose(
  filas: readonly Fila[],
  bruto: Centimos | null,
  deducido: Centimos | null,
): Desglose {
  // A row that holds all three is that of the totals.
  const totales = [bruto, deducido, bruto! - deducido!];
  const sueltas = filas.filter(f => !totales.every(total => f.numeros.some(n => n.cents === total)));
  const lineas = sinRepetir(sueltas.flatMap(f => lineaDe(f, bruto)));
  const deTasa = porTasa(filas);
  const segura: Lectura = l => deTasa(l) ?? unica(l);
  const leidas = (lee: Lectura): Linea[] =>
    lineas.flatMap(l => {
      const importe = lee(l);
      return importe === undefined ? [] : [{ ...l, importe }];
    });
  const sobre = (total: Centimos): Linea[][] => [...columnasCon(filas, total), segura, ultima].map(leidas);

  const restado = deducido
    ? sobre(deducido)
        .map(ls => deduccionesDe(ls, deducido))
        .find(Boolean)
    : undefined;
  const hayIrpf = restado?.some(l => l.clase === 'irpf');
  const deducciones = restado?.map((l): Linea => {
    // At a rate, and no tax, it is a contribution; while the tax is not known, any of them may be it.
    const aTasa = esGanancia(l) ? l.numeros.length > 1 : l.clase === 'otra' && deTasa(l);
    if (aTasa) return hayIrpf ? { ...l, clase: 'ss' } : { ...l, clase: 'otra', importe: null };
    return esGanancia(l) ? { ...l, clase: 'otra' } : l;
  });

  // What is known not to be deducted was earned, whatever its name.
  const restadas = new Set(deducciones?.map(l => l.numeros));
  const noRestadas = (ls: readonly Linea[]): Linea[] =>
    ls.filter(l => !restadas.has(l.numeros)).map(l => (deducciones ? { ...l, clase: 'retribucion' } : l));
  const ganados = (bruto === null ? [] : sobre(bruto)).flatMap(ls => {
    const tramo = tramoQueSuma(noRestadas(ls).filter(esGanancia), bruto!, () => true);
    return tramo ? [tramo] : [];
  });
  // The very total may be a row, too.
  const ganado = ganados.find(ls => ls.some(l => l.codigo)) ?? ganados[0] ?? [];
  // When some of it may be missing, nobody is told half.
  const suyas = [
    ...(bruto === null ? noRestadas(leidas(segura)).filter(esGanancia) : ganado),
    ...noRestadas(leidas(segura)).filter(l => !esGanancia(l)),
    ...(deducciones ?? []),
  ].filter(l => l.codigo);
  return {
    conceptos: conSuCodigo(suyas).sort((a, b) => a.numeros[0]!.hasta - b.numeros[0]!.hasta),
    deducciones,
    ganado,
    irpfSuelto: leidas(segura).find(l => !l.codigo && claseDe(l.nombre.slice(-CERCA)) === 'irpf'),
  };
}
