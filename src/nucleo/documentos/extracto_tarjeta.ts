// The two documents of a credit card: Santander's monthly settlement, a PDF whose figures check one another, and the
// list of its movements so far, a workbook of any bank.

import { suma as sumaCents } from '../dinero/finanzas/importes';
import { vanSinSigno } from '../dinero/finanzas/tarjetas';
import { difDias } from '../fechas';
import { cuantos } from '../formato';
import { elMayor } from '../listas';
import { compara } from '../orden';
import { type Centimos, centimos, type Movimiento } from '../tipos/dinero';
import { aISOFecha, conPunto, enMayusculas, finalDeTarjeta, IMPORTE, importeEn } from './extracto/celdas';
import { ES_DE_FUERA, ES_DETALLE, ES_NOTA } from './extracto/columnas';

export interface MovimientoTarjeta {
  fecha: string;
  concepto: string;
  /** Negative for a purchase. */
  cents: Centimos;
  /** Value date; settlements only. */
  valor?: string;
}

export interface ExtractoTarjeta {
  desde: string;
  hasta: string;
  fechaCargo: string;
  /** What the bank will charge, never positive; null in a listing. */
  importeCents: Centimos | null;
  /** The last four digits, like `contrato`. */
  cuentaCargo: string;
  contrato: string;
  movimientos: MovimientoTarjeta[];
  suma: Centimos;
  /** The charge minus the purchases: the two agree when it is 0. */
  dif: Centimos | null;
  mes: string;
  listado?: true;
  dudas: string[];
}

const TITULOS = ['EXTRACTO DE MOVIMIENTOS', 'PERIODO DE LIQUIDACION', 'IMPORTE A PAGAR'];

export function esExtractoTarjeta(texto: string): boolean {
  const limpio = enMayusculas(texto);
  return TITULOS.every(titulo => limpio.includes(titulo));
}

const aDia = (txt: string | undefined): string => aISOFecha(txt) ?? '';
const ultimasCuatro = (txt: string | undefined): string =>
  /\d{4}$/.exec((txt ?? '').replace(/\s/g, ''))?.[0] ?? '';

const MESES = [
  'ENERO',
  'FEBRERO',
  'MARZO',
  'ABRIL',
  'MAYO',
  'JUNIO',
  'JULIO',
  'AGOSTO',
  'SEPTIEMBRE',
  'OCTUBRE',
  'NOVIEMBRE',
  'DICIEMBRE',
];

/** Printed without its year: it is the one in which the charge follows the period. */
function fechaDeCargo(limpio: string, hasta: string): string {
  const [, dia, palabra] = /FECHA DE CARGO\s+(\d{1,2})\s+DE\s+([A-Z]+)/.exec(limpio) ?? [];
  const mes = MESES.indexOf(palabra ?? '') + 1;
  if (!hasta || !mes) return '';
  const anio = Number(hasta.slice(0, 4)) + (mes < Number(hasta.slice(5, 7)) ? 1 : 0);
  return aDia(`${anio}-${mes}-${dia}`);
}

const COMPRA = new RegExp(`^(\\d\\d-\\d\\d-\\d{4})(\\d\\d-\\d\\d-\\d{4})(.+) (${IMPORTE}) ?€?$`);

/** Some programs draw each cell of a row by itself: day, day, concept and amount on lines of their own. */
const EN_CELDAS = new RegExp(
  `^(\\d\\d-\\d\\d-\\d{4})\\s*\\n\\s*(\\d\\d-\\d\\d-\\d{4})\\s*\\n(.+)\\n(?=\\s*${IMPORTE} ?€?\\s*$)`,
  'gm',
);

function compra(linea: string): MovimientoTarjeta[] {
  const [, operacion, valor, concepto, importe] = COMPRA.exec(linea.replace(/\s+/g, ' ').trim()) ?? [];
  const fecha = aDia(operacion);
  const cents = importeEn(importe);
  if (!fecha || cents === null) return [];
  return [{ fecha, concepto: concepto!.trim(), cents: centimos(0 - cents), valor: aDia(valor) || fecha }];
}

/** What the bank says that it will charge, beside what the purchases add up to. */
export function cuadreDe(
  pagar: Centimos | null,
  suma: Centimos,
): Pick<ExtractoTarjeta, 'importeCents' | 'suma' | 'dif' | 'dudas'> {
  if (pagar === null) return { importeCents: null, suma, dif: null, dudas: [] };
  const importeCents = centimos(0 - Math.abs(pagar));
  const dif = centimos(importeCents - suma);
  const duda = `Las compras suman ${conPunto(Math.abs(suma))} y el extracto dice que te van a cargar ${conPunto(Math.abs(pagar))}. La diferencia suelen ser comisiones o intereses.`;
  return { importeCents, suma, dif, dudas: dif ? [duda] : [] };
}

/** Null for any other text. */
export function leerTarjeta(texto: string): ExtractoTarjeta | null {
  if (!esExtractoTarjeta(texto)) return null;
  const limpio = enMayusculas(texto);
  const dudas: string[] = [];

  const periodo = /PERIODO DE LIQUIDACION\s+(\d\d\/\d\d\/\d{4})\s+A\s+(\d\d\/\d\d\/\d{4})/.exec(limpio);
  const [desde, hasta] = [aDia(periodo?.[1]), aDia(periodo?.[2])];
  if (!desde || !hasta) dudas.push('No he encontrado el periodo que liquida este extracto.');

  // A footnote mark may follow the heading, but no other words: the next figure could be the credit limit.
  const pagar = importeEn(new RegExp(`IMPORTE A PAGAR ?[¹*]? ?\\n? ?(${IMPORTE})`).exec(limpio)?.[1]);
  if (pagar === null) dudas.push('No he encontrado el importe que te van a cargar.');
  const movimientos = texto.replace(EN_CELDAS, '$1$2$3 ').split('\n').flatMap(compra);
  if (!movimientos.length) dudas.push('No he encontrado ninguna compra en este extracto.');
  const cuadre = cuadreDe(
    pagar,
    sumaCents(movimientos, m => m.cents),
  );

  return {
    desde,
    hasta,
    ...cuadre,
    fechaCargo: fechaDeCargo(limpio, hasta),
    cuentaCargo: ultimasCuatro(/CUENTA DE CARGO ?([A-Z\d*][A-Z\d* ]*)/.exec(limpio)?.[1]),
    contrato: ultimasCuatro(/CONTRATO NUMERO\s+(\d[\d ]*)/.exec(limpio)?.[1]),
    movimientos,
    mes: hasta.slice(0, 7),
    dudas: [...dudas, ...cuadre.dudas],
  };
}

/** Whether a bank movement is the charge of a settlement: the same cents, some days around its date. */
export function esSuLiquidacion(
  tj: Pick<ExtractoTarjeta, 'importeCents' | 'fechaCargo' | 'hasta'>,
  mov: Partial<Pick<Movimiento, 'fecha' | 'cents'>>,
  { dias = 5 }: { dias?: number } = {},
): boolean {
  const dia = tj.fechaCargo || tj.hasta;
  if (!tj.importeCents || !mov.fecha || !dia || mov.cents !== tj.importeCents) return false;
  return Math.abs(difDias(dia, mov.fecha.slice(0, 10))) <= dias;
}

// ---------------------------------------------------------------- the listing

type Fila = readonly string[];

export interface CabeceraListado {
  fila: number;
  fecha: number;
  concepto: number;
  importe: number;
  /** -1 without such a column. */
  divisa: number;
}

/** What a card paid is spent, however it is printed: nothing that comes into one is income. */
export const conSignoDeCompras = <M extends { cents: Centimos; concepto: string }>(
  movimientos: readonly M[],
): readonly M[] =>
  vanSinSigno(movimientos) ? movimientos.map(m => ({ ...m, cents: centimos(-m.cents) })) : movimientos;

const FILAS_DE_CABECERA = 40;
const FILAS_DE_TARJETA = 12;

export function cabeceraListado(filas: readonly Fila[]): CabeceraListado | null {
  for (const [fila, celdas] of filas.slice(0, FILAS_DE_CABECERA).entries()) {
    const donde = (patron: RegExp) => celdas.findIndex(celda => patron.test(celda.trim()));
    const valor = donde(/^fecha\s*(?:de\s+)?valor/i);
    // Beside the value date, "fecha" alone is the day of the purchase.
    const compra = donde(valor < 0 ? /^fecha\s*(?:de\s+)?oper/i : /^fecha(?:\s*(?:de\s+)?oper|$)/i);
    const fecha = compra < 0 ? valor : compra;
    // What every row says is the kind of movement, and another column the shop.
    const dichos = (i: number) => 1 + new Set(filas.slice(fila + 1).map(otra => otra[i])).size;
    const conceptos = celdas.flatMap((celda, i) =>
      /^\s*(?:concepto|descripci|detalle)/i.test(celda) ? i : [],
    );
    const concepto = elMayor(conceptos, dichos) ?? -1;
    const importe = celdas.findIndex(celda => /^\s*importe/i.test(celda) && !ES_DE_FUERA.test(celda));
    // A balance belongs to an account, whose movements must not land on the card.
    if (fecha < 0 || concepto < 0 || importe < 0 || donde(/^saldo/i) >= 0) continue;
    const hayOtro = celdas.some(celda => /^\s*importe/i.test(celda) && ES_DE_FUERA.test(celda));
    return { fila, fecha, concepto, importe, divisa: hayOtro ? -1 : donde(/^(?:divisa|moneda)/i) };
  }
  return null;
}

export const esListadoTarjeta = (filas: readonly Fila[]): boolean => cabeceraListado(filas) !== null;

/** The doubt about what was left out, with the first of it. */
export const sinLeer = (lineas: readonly string[]): string[] =>
  lineas.length
    ? [
        `${cuantos(lineas.length, 'línea que no he sabido leer', 'líneas que no he sabido leer')}: ${lineas.slice(0, 2).join(' · ').slice(0, 90)}`,
      ]
    : [];

/** What a card has paid so far, of which nothing is charged yet. */
export function enListado(
  leidos: readonly MovimientoTarjeta[],
  contrato: string,
  dudas: readonly string[],
): ExtractoTarjeta {
  const movimientos = [...conSignoDeCompras(leidos)];
  const dias = movimientos.map(m => m.fecha).sort(compara);
  const hasta = dias.at(-1) ?? '';
  return {
    desde: dias[0] ?? '',
    hasta,
    fechaCargo: '',
    importeCents: null,
    cuentaCargo: '',
    contrato,
    movimientos,
    suma: sumaCents(movimientos, m => m.cents),
    dif: null,
    mes: hasta.slice(0, 7),
    listado: true,
    dudas: movimientos.length ? [...dudas] : [...dudas, 'No he encontrado ninguna compra en este listado.'],
  };
}

/** Null when the rows have no such table. */
export function leerListadoTarjeta(filas: readonly Fila[]): ExtractoTarjeta | null {
  const cabecera = cabeceraListado(filas);
  if (!cabecera) return null;
  const diceDonde = (columna: number) => {
    const titulo = (filas[cabecera.fila]?.[columna] ?? '').trim();
    return ES_DETALLE.test(titulo) || ES_NOTA.test(titulo);
  };
  const leidos: MovimientoTarjeta[] = [];
  const divisas = new Set<string>();
  for (const fila of filas.slice(cabecera.fila + 1)) {
    const celda = (columna: number) => (fila[columna] ?? '').trim();
    const dia = celda(cabecera.fecha);
    const fecha = /^(?:\d{4}-\d\d-\d\d$|\d\d[-/]\d\d[-/]\d{4})/.test(dia) ? aDia(dia) : '';
    const importe = celda(cabecera.importe);
    if (!fecha || !importe) continue;
    const divisa = celda(cabecera.divisa).toUpperCase();
    if (divisa && divisa !== 'EUR' && divisa !== '€') {
      divisas.add(divisa);
      continue;
    }
    const cents = importeEn(importe);
    if (cents) leidos.push({ fecha, concepto: celda(cabecera.concepto).replace(/\s+/g, ' '), cents });
  }
  return enListado(
    leidos,
    finalDeTarjeta(
      filas
        .slice(0, FILAS_DE_TARJETA)
        // A card ends in four digits and no more. Below the headings a concept may tell which card of an account paid.
        .map((fila, i) =>
          fila
            .filter(
              (celda, columna) =>
                !/(?<!\d)\d{5}\s*$/.test(celda) && (i < cabecera.fila || !diceDonde(columna)),
            )
            .join(' '),
        )
        .join('\n'),
    ),
    [...divisas].map(divisa => `Hay movimientos en ${divisa} que he dejado fuera: esto va en euros.`),
  );
}
