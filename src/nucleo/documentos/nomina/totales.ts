// What a payslip comes to: the gross, what is deducted of it, and the net that they leave.

import { type Centimos, centimos } from '../../tipos/dinero';
import { desglose } from './desglose';
import { type Etiquetada, etiquetadas, type Fila } from './filas';

// How each is written, in the compact text. Some payslips have no word in Spanish, but in Catalan.
export const A_PAGAR = 'A(?:PERCIBIR|PERCEBRE|PAGAR|COBRAR)';
const NETO = new RegExp(
  `(?:LIQUIDO?|NETO)?(?:TOTAL)?${A_PAGAR}|IMPORTEDEPAGO|LIQUIDO?(?!A)|NETO(?!ANTES)`,
  'g',
);
const BRUTO =
  /TOTALDEVENGADO|TOTALDEVENGOS|TOTALMERITAT|SALARIOBRUTO(?!ANUAL)|BRUTOTOTAL|TOTAL(?:BRUTO|INTEGRO|HABERES)/g;
const DEDUCIDO = /TOTALDEDUCCIONE?S(?!S\.?S)|TOTALADEDUC?IR|TOTAL(?:RETENCIONESY)?DESCUENTOS/g;
// These two head the columns too: then more words follow.
const RETRIBUCIONES = /RETRIBUCIONES(?![.A-Z])/g;
const DEDUCCIONES = /DEDUCCIONES(?![.A-Z])/g;

export const importeTras = (filas: readonly Fila[], etiquetas: RegExp): Centimos | null =>
  etiquetadas(filas, etiquetas, 20)[0]?.importes[0]?.cents ?? null;

type Totales = [bruto: Centimos | null, deducido: Centimos | null];
export const rotuladosDe = (filas: readonly Fila[]): Totales => [
  importeTras(filas, BRUTO),
  importeTras(filas, DEDUCIDO),
];

export const resta = (bruto: Centimos | null, menos: Centimos | null): Centimos | null =>
  bruto !== null && menos !== null && bruto >= menos ? centimos(bruto - menos) : null;

interface Balance {
  /** The gross and what is deducted, side by side or by their names, by the net that they leave. */
  juntos: ReadonlyMap<Centimos | null, Totales>;
  /** The same for any net, when the rows deducted add up to it; better when that is printed, or only the gross has a name. */
  sumados: (neto: Centimos, comoSea?: boolean) => Totales | undefined;
}

function balanceDe(filas: readonly Fila[]): Balance {
  // What the company pays for one, contributions and all, leaves the gross, as that leaves the net.
  const sinCoste = ({ nombre, numeros }: Fila) => numeros.slice(/^\W*(?:TOTAL)?COSTE/.test(nombre) ? 1 : 0);
  const impresos = filas.flatMap(f => sinCoste(f).flatMap(n => (n.tasa ? [] : [n.cents])));
  // Little is withheld beside what is paid.
  const pares = impresos.flatMap((bruto, i): Totales[] => {
    const menos = impresos[i + 1];
    return menos && menos * 2 < bruto ? [[bruto, menos]] : [];
  });
  const [ganado, deducido] = rotuladosDe(filas);
  const distintos = new Set<number>(impresos);
  // What leaves more than itself of an amount printed before it is deducted. Of several gross amounts, the largest has
  // all rows.
  const brutos = [...new Set(impresos)]
    .filter((menos, i, todos) => !todos.slice(0, i).some(n => n > menos * 2 && distintos.has(n - menos)))
    .sort((a, b) => b - a);
  return {
    juntos: new Map([rotuladosDe(filas), ...pares].map(par => [resta(...par), par])),
    sumados: (neto, comoSea) =>
      brutos
        .filter(bruto => bruto > neto && bruto < neto * 2)
        .map((bruto): Totales => [bruto, resta(bruto, neto)])
        .find(
          ([bruto, menos]) =>
            (comoSea || impresos.includes(menos!) || (bruto === ganado && deducido === null)) &&
            desglose(filas, bruto, menos).deducciones,
        ),
  };
}

interface Liquido extends Omit<Etiquetada, 'importes' | 'detras'> {
  cents: Centimos;
  hasta: number;
}

/**
 * Of the amounts behind its label, the net is what some gross leaves; or it stands further off, and the rows add up
 * to what was deducted. Alone and right behind its label, it needs no proof; but it may be owed, and not paid.
 */
function liquidosCon(filas: readonly Fila[], { juntos, sumados }: Balance): Liquido[] {
  const cerca = etiquetadas(filas, NETO, 40).flatMap(({ que, en, detras, importes }) => {
    const cuadra =
      importes.find(n => sumados(n.cents)) ??
      importes.find((n, i) => i > 1 && importes[i - 2]!.cents - importes[i - 1]!.cents === n.cents) ??
      importes.find(n => n.cents && juntos.has(n.cents)) ??
      (importes.length > 1 ? importes.find(n => sumados(n.cents, true)) : undefined);
    const solo = importes.length === 1 && !importes[0]!.menos && !/[A-Z]{4}/.test(detras);
    const suyo = cuadra ?? (solo ? importes[0] : undefined);
    return suyo ? [{ que, en, cents: suyo.cents, hasta: suyo.hasta, cuadra }] : [];
  });
  // What the year has come to leaves a net, too, but nobody is to be paid that one.
  const aPagar = cerca.filter(n => new RegExp(A_PAGAR).test(n.que));
  if (aPagar.some(n => n.cuadra)) return [...new Set([...aPagar, ...cerca])];
  if (cerca.some(n => n.cuadra)) return cerca;
  const lejos = filas.flatMap(f =>
    f.numeros.flatMap(({ cents, hasta, tasa }) => {
      const par = !tasa && cents && juntos.get(cents);
      return par && desglose(filas, ...par).deducciones ? [{ que: '', en: f.desde, cents, hasta }] : [];
    }),
  );
  return lejos.length ? lejos : cerca;
}

export const liquidosDe = (filas: readonly Fila[]): Liquido[] => liquidosCon(filas, balanceDe(filas));

interface Cuentas {
  neto: Centimos | null;
  bruto: Centimos | null;
  deducido: Centimos | null;
}

export function cuentasDe(filas: readonly Fila[]): Cuentas {
  const balance = balanceDe(filas);
  const liquidos = liquidosCon(filas, balance);
  const neto = liquidos[0]?.cents ?? null;
  const totalesDe = (cents: Centimos): Totales | undefined =>
    balance.sumados(cents) ?? balance.juntos.get(cents) ?? balance.sumados(cents, true);
  const suyos = neto ? totalesDe(neto) : undefined;
  // What was paid in advance is taken off another net, which is no gross.
  const anterior = liquidos.find(n => n.cents === suyos?.[0]);
  const [bruto, deducido] = (anterior ? totalesDe(anterior.cents) : suyos) ?? rotuladosDe(filas);
  return {
    neto,
    bruto: bruto ?? importeTras(filas, RETRIBUCIONES),
    deducido: deducido ?? importeTras(filas, DEDUCCIONES),
  };
}
