// What a payslip comes to: the gross, what is deducted of it, and the net that they leave.

import { type Centimos, centimos } from '../../tipos/dinero';
import { desglose, type Etiquetada, etiquetadas, type Fila } from './filas';

// How each is written, in the compact text. Some payslips have no word in Spanish, but in Catalan.
export const A_PAGAR = 'A(?:PERCIBIR|PERCEBRE|PAGAR|COBRAR)';
const NETO = new RegExp(
  `(?:LIQUIDO?|NETO|IMPORTE)?(?:TOTAL)?${A_PAGAR}|IMPORTEDEPAGO|(?:IMPORTE|TOTAL)(?:LIQUIDO|NETO)|(?:LIQUIDO|NETO)(?=:?$)`,
  'g',
);
const DICE_NETO = /LIQUID|NETO/;
const BRUTO =
  /TOTALDEVENGADO|TOTALDEVENGOS|TOTALMERITAT|SALARIOBRUTO(?!ANUAL)|BRUTOTOTAL|TOTAL(?:BRUTO|INTEGRO)/g;
const DEDUCIDO = /TOTALDEDUCCIONE?S|TOTALADEDUC?IR|TOTALDESCUENTOS/g;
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
  /** The gross and what is deducted, side by side, by the net that they leave. */
  juntos: ReadonlyMap<Centimos | null, Totales>;
  /** The same for any net: the rows deducted add up to what some gross is above it. */
  sumados: (neto: Centimos) => Totales | undefined;
}

function balanceDe(filas: readonly Fila[]): Balance {
  const impresos = filas.flatMap(f => f.numeros.flatMap(n => (n.tasa ? [] : [n.cents])));
  const pares = impresos.flatMap((bruto, i): Totales[] =>
    impresos[i + 1] ? [[bruto, impresos[i + 1]!]] : [],
  );
  return {
    juntos: new Map(pares.map(par => [resta(...par), par])),
    sumados: neto =>
      [...new Set(impresos)]
        // Little is withheld beside what is paid: small sums come about by chance.
        .filter(bruto => bruto > neto && bruto < neto * 2)
        .map((bruto): Totales => [bruto, resta(bruto, neto)])
        .find(par => desglose(filas, ...par).deducciones),
  };
}

interface Liquido extends Omit<Etiquetada, 'importes'> {
  cents: Centimos;
  hasta: number;
}

/**
 * Of the amounts behind its label, the net is what some gross leaves; or it stands further off, and the rows add up
 * to what was deducted. It may be owed, and not paid.
 */
function liquidosCon(filas: readonly Fila[], { juntos, sumados }: Balance): Liquido[] {
  const [ganado, deducido] = rotuladosDe(filas);
  if (ganado !== null && deducido !== null && ganado < deducido) return [];
  const cerca = etiquetadas(filas, NETO, 40).flatMap(({ que, en, importes }) => {
    const suyo =
      importes.find((n, i) => i > 1 && importes[i - 2]!.cents - importes[i - 1]!.cents === n.cents) ??
      importes.find(n => n.cents && juntos.has(n.cents)) ??
      (importes.length > 1 ? importes.find(n => n.cents && sumados(n.cents)) : importes.find(n => !n.menos));
    return suyo ? [{ que, en, cents: suyo.cents, hasta: suyo.hasta }] : [];
  });
  if (cerca.some(n => juntos.has(n.cents)) || !filas.some(f => DICE_NETO.test(f.etiqueta))) return cerca;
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
  const neto = liquidosCon(filas, balance)[0]?.cents ?? null;
  const [bruto, deducido] =
    (neto && (balance.juntos.get(neto) ?? balance.sumados(neto))) || rotuladosDe(filas);
  return {
    neto,
    bruto: bruto ?? importeTras(filas, RETRIBUCIONES),
    deducido: deducido ?? importeTras(filas, DEDUCCIONES),
  };
}
