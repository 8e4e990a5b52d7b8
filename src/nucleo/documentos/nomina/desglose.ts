// What each row of a payslip comes to. Each program prints its numbers in an order of its own, so the others tell it: a
// rate of a base, what adds up to the total.

import { suma } from '../../dinero/finanzas/importes';
import { porClave } from '../../listas';
import { type Centimos, type ClaseConcepto, centimos } from '../../tipos/dinero';
import { type CodigoYNombre, claseDe, codigoYNombre } from './compacto';
import { conceptoEn, type Fila, NOMBRE_MAXIMO, type Numero } from './filas';

/** How near its amount the tax is named. */
const CERCA = 30;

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
  if (/^[^A-Z]*BASE|NETOANTES|TOTAL(?!ES)[^\d,]*$/.test(escrita)) return [];
  const nombre = escrita.slice(-NOMBRE_MAXIMO);
  const entero = codigoYNombre(escrita)?.entero ?? '';
  return [{ codigo: '', entero, nombre, clase: claseDe(nombre), numeros, importe: null }];
}

const esGanancia = (l: Linea): boolean => l.clase === 'retribucion';
export const conSigno = ({ importe }: Linea): number =>
  importe?.menos ? -importe.cents : (importe?.cents ?? 0);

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

/** The amounts of which another may be a part. */
const basesDe = (filas: readonly Fila[]): Centimos[] => {
  const impresos = filas.flatMap(f => f.numeros.flatMap(n => (n.tasa ? [] : [n.cents])));
  return [...new Set(impresos)].filter(cents => cents >= BASE_MINIMA);
};

/** The number that is a rate of an amount that is printed, to the cent. */
function porTasa(filas: readonly Fila[]): (linea: Linea) => Numero | undefined {
  const bases = basesDe(filas);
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
  sonEsas: (tramo: Linea[]) => boolean = () => true,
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

/**
 * Deductions stand side by side with what was earned, from which their names or rates tell them; or below it: then
 * words that say nothing are among them.
 */
function deduccionesDe(lineas: readonly Linea[], deducido: Centimos): Linea[] | undefined {
  const porNombre = lineas.filter(l => !esGanancia(l));
  const porTasa = lineas.filter(l => !esGanancia(l) || l.numeros.some(n => n.tasa));
  return [porNombre, porTasa, lineas].map(ls => tramoQueSuma(ls, deducido, algunaResta)).find(Boolean);
}

/** A page may be printed twice, with more or fewer numbers behind the amount of a row. */
function sinRepetir(lineas: readonly Linea[]): Linea[] {
  const nombrada = (l: Linea) => `${l.codigo}|${l.nombre}`;
  const iguales = porClave(lineas, nombrada);
  const repite = (l: Linea, otra: Linea) =>
    (l.codigo !== '' || l.numeros.length === otra.numeros.length) &&
    l.numeros.every((n, i) => {
      const { texto, menos } = otra.numeros[i] ?? n;
      return n.texto === texto && n.menos === menos;
    });
  return lineas.filter(l => iguales.get(nombrada(l))!.find(otra => repite(l, otra)) === l);
}

/** Where some have no code, nobody is told half. */
const siTodasTienenCodigo = (lineas: Linea[]): Linea[] => (lineas.every(l => l.entero) ? lineas : []);

/** Codes of one length have nothing of another cell in front. */
const conSuCodigo = (lineas: Linea[]): Linea[] =>
  lineas.length > 1 && new Set(lineas.map(l => l.entero.length)).size === 1
    ? lineas.map(l => ({ ...l, codigo: l.entero }))
    : lineas;

/** What workers pay in of one base, in parts of 10,000, whatever it is called; the last ones change with the year. */
const CUOTAS = [470, 155, 160, 10, 12, 13, 15, 17, 18, 20];

/** The rows that are such parts of one base, which need not be printed: of three at least, the largest tells it. */
function cuotasEn(tramo: readonly Linea[]): readonly Linea[] {
  const deLaBaseDe = (mayor: Linea) =>
    tramo.filter(({ clase, importe }) =>
      CUOTAS.some(
        parte =>
          clase !== 'irpf' &&
          clase !== 'mutualidad' &&
          mayor.importe &&
          importe &&
          Math.abs((mayor.importe.cents * parte) / CUOTAS[0]! - importe.cents) <= 1,
      ),
    );
  return tramo.map(deLaBaseDe).find(cuotas => cuotas.length > 2) ?? [];
}

/** All that workers pay in comes to so much of its base, a little more or less with the year. */
const CUOTA_ENTERA = 0.065;

/** What each of the rows that make up the deductions is. */
function comoDeducciones(tramo: readonly Linea[], deTasa: Lectura): Linea[] {
  const hayIrpf = tramo.some(l => l.clase === 'irpf');
  const cuotas = cuotasEn(tramo);
  return tramo.map(l => {
    if (cuotas.includes(l)) return { ...l, clase: 'ss' };
    // At a rate, and no tax, it is a contribution; while the tax is not known, any of them may be it.
    const aTasa = esGanancia(l)
      ? l.numeros.some(
          n =>
            n !== l.importe &&
            (n.cents < TASA_MAXIMA || Math.abs((l.importe?.cents ?? 0) / n.cents - CUOTA_ENTERA) < 0.0016),
        )
      : l.clase === 'otra' && deTasa(l);
    if (aTasa) return hayIrpf ? { ...l, clase: 'ss' } : { ...l, clase: 'otra', importe: null };
    return esGanancia(l) ? { ...l, clase: 'otra' } : l;
  });
}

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
  const lineas = sueltas.flatMap(f => lineaDe(f, bruto));
  const deTasa = porTasa(filas);
  const segura: Lectura = l => deTasa(l) ?? unica(l);
  const leidas = (lee: Lectura): Linea[] =>
    sinRepetir(
      lineas.flatMap(l => {
        const importe = lee(l);
        return importe === undefined ? [] : [{ ...l, importe }];
      }),
    );
  const sobre = (total: Centimos): Linea[][] => [...columnasCon(filas, total), segura, ultima].map(leidas);

  const restado =
    deducido &&
    sobre(deducido)
      .map(ls => deduccionesDe(ls, deducido))
      .find(Boolean);
  const deducciones = restado ? comoDeducciones(restado, deTasa) : undefined;

  // What is known not to be deducted was earned, whatever its name.
  const restadas = new Set(deducciones?.map(l => l.numeros));
  const noRestadas = (ls: readonly Linea[]): Linea[] =>
    ls.filter(l => !restadas.has(l.numeros)).map(l => (deducciones ? { ...l, clase: 'retribucion' } : l));
  const ganados = (bruto === null ? [] : sobre(bruto))
    .map(ls => tramoQueSuma(noRestadas(ls).filter(esGanancia), bruto!))
    .filter(tramo => tramo !== undefined);
  // The very total may be a row, too.
  const ganado = ganados.find(ls => ls.some(l => l.codigo)) ?? ganados[0] ?? [];
  const suyas = [
    ...(bruto === null ? noRestadas(leidas(segura)).filter(esGanancia) : siTodasTienenCodigo(ganado)),
    ...noRestadas(leidas(segura)).filter(l => !esGanancia(l)),
    ...siTodasTienenCodigo(deducciones ?? []),
  ].filter(l => l.codigo);
  return {
    conceptos: conSuCodigo(suyas).sort((a, b) => a.numeros[0]!.hasta - b.numeros[0]!.hasta),
    deducciones,
    ganado,
    irpfSuelto: leidas(segura).find(l => !l.codigo && claseDe(l.nombre.slice(-CERCA)) === 'irpf'),
  };
}
