// A table exported by a bank or pasted by the user, row by row.

import { pagadorDe } from '../../dinero/finanzas/concepto';
import { suma } from '../../dinero/finanzas/importes';
import { vanSinSigno } from '../../dinero/finanzas/tarjetas';
import { porFecha } from '../../listas';
import { type Centimos, centimos, type FotoSaldo } from '../../tipos/dinero';
import {
  aCentsTxt,
  aISOFecha,
  esDivisa,
  esSaldo,
  finalDeTarjeta,
  lectorDeFechas,
  OTRA_MONEDA,
} from './celdas';
import {
  buscaCabecera,
  ES_COMERCIO,
  ES_DE_FUERA,
  ES_DETALLE,
  ES_NOTA,
  ES_SIGNO,
  proponerColumnas,
} from './columnas';
import { leerCuadrado, saldoCuadrado } from './cuadrado';
import { esDia, lectorDeDias } from './filas';
import { cuentaEn, leerExtractoPdf, pareceExtractoPdf } from './listado';
import type { ColumnaExtracto, Columnas, Leido, MovimientoLeido } from './tipos';

const SEPARADORES = [';', ',', '\t', '|'];

/** A separator between quotes is text. */
export function partirLinea(linea: string, sep: string): string[] {
  if (!linea.includes('"')) return linea.split(sep).map(celda => celda.trim());
  const celdas: string[] = [];
  let celda = '';
  let entreComillas = false;
  for (let i = 0; i < linea.length; i++) {
    const c = linea[i]!;
    if (c === '"') {
      // Only one that opens a cell groups it: the inches of a screen are text.
      if (entreComillas && linea[i + 1] === '"') celda += linea[i++];
      else if (entreComillas || !celda) entreComillas = !entreComillas;
      else celda += c;
    } else if (c === sep && !entreComillas) {
      celdas.push(celda.trim());
      celda = '';
    } else if (celda || c.trim()) {
      // Without the blanks before it: asking a long cell at each quote whether it holds anything would take minutes.
      celda += c;
    }
  }
  celdas.push(celda.trim());
  return celdas;
}

const lineasConAlgo = (texto: string): string[] => texto.split(/\r?\n/).filter(linea => linea.trim());

/** How many cells most lines have; the larger count when two are as frequent. */
function moda(cuentas: readonly number[]): { celdas: number; lineas: number } {
  const veces = new Map<number, number>();
  for (const n of cuentas) veces.set(n, (veces.get(n) ?? 0) + 1);
  const [celdas = 0, lineas = 0] = [...veces].sort((a, b) => b[1] - a[1] || b[0] - a[0])[0] ?? [];
  return { celdas, lineas };
}

/** A day, and maybe its hour: "02/01/2026, 10:20 h", "2026-01-02T10:20:30+01:00". */
const SOLO_FECHA = /^[\d/.-]{6,10}(?:(?:,? |T)\d\d?(?:[:.]\d\d)+(?:\.\d+)?(?: ?\w{0,4}|[+-][\d:]{4,5}))?$/;
const conFechaEImporte = (celdas: readonly string[]): boolean =>
  celdas.some(celda => SOLO_FECHA.test(celda) && aISOFecha(celda)) &&
  celdas.some(celda => !SOLO_FECHA.test(celda) && importeDeCelda(celda) !== null);

/** Under the right one most lines have a day and an amount; a concept may hold more commas than the table has cells. */
const separadorDeLineas = (lineas: readonly string[]): string => {
  let mejor = { sep: ';', filas: 0, nota: 0 };
  for (const sep of SEPARADORES) {
    const partidas = lineas.slice(0, 40).map(linea => partirLinea(linea, sep));
    const { celdas, lineas: iguales } = moda(partidas.slice(0, 20).map(partida => partida.length));
    const filas = partidas.filter(conFechaEImporte).length;
    const nota = celdas < 2 ? 0 : celdas * iguales;
    if (filas > mejor.filas || (filas === mejor.filas && nota > mejor.nota)) mejor = { sep, filas, nota };
  }
  return mejor.sep;
};

export const separadorDe = (texto: string): string => separadorDeLineas(lineasConAlgo(texto));

/** "-45,20EUR": banks write the currency with or without a blank. */
const importeDeCelda = (celda: string): Centimos | null => aCentsTxt(celda.replace(/^EUR|EUR$/i, ''));

type Fila = readonly string[];
const celdaDe = (fila: Fila, clave: ColumnaExtracto, cols: Columnas): string => fila[cols[clave] ?? -1] ?? '';

function importeDeFila(fila: Fila, cols: Columnas): Centimos | null {
  const de = (clave: ColumnaExtracto) => importeDeCelda(celdaDe(fila, clave, cols));
  const importe = cols.importe === undefined ? null : de('importe');
  if (importe !== null) return importe;
  // A column of money out subtracts even when its cells are written positive.
  const debe = de('debe');
  if (debe) return -Math.abs(debe) as Centimos;
  const haber = de('haber');
  return haber ? (Math.abs(haber) as Centimos) : null;
}

/** How a code, or a word, beside an amount without a sign says that it went. */
const CODIGO_SALE = /^(?:-|1|d|debe|cargo)$/i;
const PALABRA_SALE = /^(?:debe|cargo|adeudo|gasto|salida|d[eé]bito|debit)$/i;

/** Some banks list what they sent back, or never charged, and say so in a column of its own. */
const NO_PASO = /^(?:revert|declin|fail|cancel|rechaz|fallid|anulad)/i;

/** Dollars are no euros: such a row is told of as one that could not be read. */
function enOtraMoneda(cabecera: Fila, cols: Columnas): (fila: Fila) => boolean {
  const { importe, debe, haber, concepto } = cols;
  // "Importe (USD)"
  const titulos = [importe, debe, haber].map(i => /\b[A-Z]{3}(?=\)?$)/.exec(cabecera[i ?? -1] ?? '')?.[0]);
  if (titulos.some(esDivisa)) return () => true;
  // Beside two amounts it is the money of the other one.
  const hayOtro = cabecera.some(celda => /^import/i.test(celda) && ES_DE_FUERA.test(celda));
  const [enMoneda = -1] = hayOtro ? [] : indices(cabecera, /^(?:currency|divisa|moneda)$/i);
  // Amounts without a heading have their currency beside them.
  const alLado = importe === undefined || cabecera[importe] ? [] : [importe - 1, importe + 1];
  return fila =>
    OTRA_MONEDA.test(fila[enMoneda] ?? '') || alLado.some(i => i !== concepto && esDivisa(fila[i]));
}

const inventada = (filas: readonly string[][]): string[] =>
  Array.from(
    { length: Math.max(0, ...filas.slice(0, 5).map(fila => fila.length)) },
    (_, i) => `columna ${i + 1}`,
  );

const indices = (cabecera: Fila, titulo: RegExp): number[] =>
  cabecera.flatMap((celda, i) => (titulo.test(celda) ? i : []));

/** A list of purchases tells only where they were, or who holds the card. */
function sonCompras(cabecera: Fila, cols: Columnas): boolean {
  const [donde = -1, ...mas] = indices(cabecera, ES_DETALLE);
  const soloDonde = ES_COMERCIO.test(cabecera[donde] ?? '') && !mas.length;
  const conTitular = cabecera.some(celda => /^(?:titular de la tarjeta|card member)$/i.test(celda));
  return (soloDonde || conTitular) && cols.saldo === undefined && cols.importe !== undefined;
}

/** Whose movements they are, as it stands above them or beside each: an account only tells it of what its card paid. */
function tarjetaEn(
  encima: readonly string[],
  cabecera: Fila,
  cuerpo: readonly Fila[],
  cols: Columnas,
): string {
  const [enTarjeta = -1] = indices(cabecera, /^(?:n\S* ?(?:de )?)?tarjeta$/i);
  const suyas = cuerpo
    .filter(fila => celdaDe(fila, 'fecha', cols))
    .map(fila => finalDeTarjeta(`tarjeta ${fila[enTarjeta] ?? ''}`));
  return finalDeTarjeta(encima.join('\n')) || (suyas.every(Boolean) && suyas[0]) || '';
}

/** Tells the rows whose amount has the other sign than it is printed with. */
function alReves(cabecera: Fila, cuerpo: readonly Fila[], cols: Columnas): (fila: Fila) => boolean {
  const [enSigno = -1] = indices(cabecera, ES_SIGNO);
  const importe = (fila: Fila): Centimos => importeDeFila(fila, cols) ?? centimos(0);
  const sinSigno = !cuerpo.some(fila => importe(fila) < 0);
  const diceQueSale = (fila: Fila): boolean =>
    CODIGO_SALE.test(fila[enSigno] ?? '') || (sinSigno && fila.some(celda => PALABRA_SALE.test(celda)));
  if (cuerpo.some(diceQueSale)) return fila => importe(fila) > 0 && diceQueSale(fila);
  // Most lists print purchases plain, with a minus what came back.
  const lisas =
    sonCompras(cabecera, cols) &&
    vanSinSigno(cuerpo.map(fila => ({ concepto: celdaDe(fila, 'concepto', cols), cents: importe(fila) })));
  return () => lisas;
}

/** Some banks say it in a sentence, in which every shop would look alike. */
const EN_UNA_FRASE =
  /^(?:card transaction of [\d.,]+ [A-Z]{3} issued by|sent money to|received money from) (?=\S)/i;

/** The concept of a row, with whom it was where another column tells it. */
function lectorDeConceptos(cabecera: Fila, cols: Columnas): (fila: Fila) => string {
  const aparte = (titulo: RegExp) => indices(cabecera, titulo).filter(i => i !== cols.concepto);
  const [enDetalle, enNota] = [aparte(ES_DETALLE), aparte(ES_NOTA)];
  const [enTipo = -1] = indices(cabecera, /^(?:tipo|type)$/i);
  return fila => {
    const concepto = celdaDe(fila, 'concepto', cols).replace(EN_UNA_FRASE, '');
    const donde = pagadorDe(concepto) ? enDetalle : [...enDetalle, ...enNota];
    const quien = donde.map(i => fila[i] ?? '').find(pagadorDe) ?? '';
    const dicho = (concepto.includes(quien) ? concepto : `${concepto} ${quien}`).trim();
    return dicho || fila[enTipo] || '(sin concepto)';
  };
}

/** How the rows under those headings are read. It gives null for what the bank has not charged. */
function lectorDeFilas(texto: string, cabecera: Fila, cuerpo: readonly Fila[], cols: Columnas) {
  const [enEstado = -1] = indices(cabecera, /^(?:state|status|estado)$/i);
  const esAjena = enOtraMoneda(cabecera, cols);
  const [enComision = -1] = indices(cabecera, /^(?:fee|comisi[oó]n)$/i);
  // What is left of a payment has its fee taken off.
  const esNeto = /^neto?$/i.test(celdaDe(cabecera, 'importe', cols));
  const vaAlReves = alReves(cabecera, cuerpo, cols);
  const conceptoDe = lectorDeConceptos(cabecera, cols);
  // A line of text begins with its day too, and its commas are those of its amounts.
  const diaDe = (fila: Fila): string => SOLO_FECHA.exec(celdaDe(fila, 'fecha', cols))?.[0] ?? '';
  const conLetras = lectorDeDias(texto);
  const aFecha = lectorDeFechas(cuerpo.map(diaDe));

  return (fila: Fila) => {
    if (NO_PASO.test(fila[enEstado] ?? '')) return null;
    const concepto = conceptoDe(fila);
    const leido = esSaldo(concepto) || esAjena(fila) ? null : importeDeFila(fila, cols);
    const importe = leido && vaAlReves(fila) ? -leido : leido;
    const comision = esNeto ? 0 : (importeDeCelda(fila[enComision] ?? '') ?? 0);
    return {
      fecha: aFecha(diaDe(fila)) ?? (conLetras(celdaDe(fila, 'fecha', cols)) || null),
      concepto,
      cents: importe === null ? null : ((importe - Math.abs(comision)) as Centimos),
    };
  };
}

interface OpcionesLectura {
  /** Imposed by the user; they also mean that the text is a table. */
  columnas?: Columnas | null;
  sep?: string | null;
}

/** Where no heading names them, the day is the first column of days, and the concept what differs from row to row. */
function conLoQueFalta({ fecha, concepto, ...otras }: Columnas, cuerpo: readonly Fila[]): Columnas {
  const ocupadas = new Set([fecha, concepto, ...Object.values(otras)]);
  const laPrimera = (valores: (celdas: string[]) => number): number | undefined => {
    const i = (cuerpo[0] ?? []).findIndex(
      (_, k) => !ocupadas.has(k) && valores(cuerpo.map(fila => fila[k] ?? '')) * 2 > cuerpo.length,
    );
    ocupadas.add(i);
    return i < 0 ? undefined : i;
  };
  const dia = fecha ?? laPrimera(celdas => celdas.filter(c => esDia(c) || aISOFecha(c)).length);
  const dicho = concepto ?? laPrimera(celdas => new Set(celdas.filter(c => /\p{L}{2}/u.test(c))).size);
  return {
    ...(dia !== undefined && { fecha: dia }),
    ...(dicho !== undefined && { concepto: dicho }),
    ...otras,
  };
}

/** The rows of a table, and how they are read under the given columns or the likeliest ones. */
function abrirTabla(texto: string, { columnas, sep }: OpcionesLectura) {
  const lineas = lineasConAlgo(texto);
  const separador = sep ?? separadorDeLineas(lineas);
  const filas = lineas.map(linea => partirLinea(linea, separador));
  const enCabecera = buscaCabecera(filas);
  const cabecera = filas[enCabecera] ?? [];
  const cuerpo = filas.slice(enCabecera + 1);
  const cols = columnas ?? conLoQueFalta(proponerColumnas(cabecera), cuerpo);
  const leeFila = lectorDeFilas(texto, cabecera, cuerpo, cols);
  return { encima: lineas.slice(0, Math.max(0, enCabecera)), cabecera, cuerpo, cols, separador, leeFila };
}

function leerListado(texto: string): Leido | null {
  const leido = pareceExtractoPdf(texto) ? leerExtractoPdf(texto) : null;
  const cuadrado = leerCuadrado(texto);
  if (!leido || !cuadrado) return leido ?? cuadrado;
  // Where they tell of all rows, the balances are the surer ones. They also know what went without a minus.
  const faltan = leido.movimientos.length > cuadrado.movimientos.length;
  return faltan && leido.movimientos.some(m => m.cents < 0) ? leido : cuadrado;
}

export function leer(
  texto: string | null | undefined,
  { columnas = null, sep = null }: OpcionesLectura = {},
): Leido {
  const entero = texto ?? '';
  const listado = columnas ? null : leerListado(entero);
  if (listado) return listado;

  const { encima, cabecera, cuerpo, cols, separador, leeFila } = abrirTabla(entero, { columnas, sep });
  const movimientos: MovimientoLeido[] = [];
  const descartadas: string[] = [];
  for (const fila of cuerpo) {
    const leida = leeFila(fila);
    if (!leida) continue;
    const { fecha, concepto, cents } = leida;
    if (fecha && cents) movimientos.push({ fecha, concepto, cents });
    else if (fecha || fila.join('').trim().length > 3) descartadas.push(fila.join(' ').trim());
  }
  movimientos.sort(porFecha);
  const cuenta = cuentaEn(encima.join('\n'));
  const tarjeta = !cuenta && cols.saldo === undefined && tarjetaEn(encima, cabecera, cuerpo, cols);
  return {
    movimientos,
    descartadas,
    ...(cuenta && { cuenta }),
    ...(tarjeta && { tarjeta }),
    ...(sonCompras(cabecera, cols) && { compras: true }),
    cabecera: cabecera.length ? cabecera : inventada(cuerpo),
    cols,
    sep: separador,
    desde: movimientos[0]?.fecha ?? null,
    hasta: movimientos.at(-1)?.fecha ?? null,
  };
}

/**
 * What an account held after the newest movement of a text that was read so, be that listed first or last; null unless
 * all that moved leads there. Of today more may come: what counts is how yesterday ended.
 */
export function saldoFinal(
  texto: string,
  { cols, sep }: Pick<Leido, 'cols' | 'sep'>,
  hoy: string,
): FotoSaldo | null {
  if (!sep) return saldoCuadrado(texto, hoy);
  const { cuerpo, leeFila } = abrirTabla(texto, { columnas: cols, sep });
  const filas = cuerpo.flatMap(fila => {
    const { fecha, cents } = leeFila(fila) ?? {};
    return fecha && fecha < hoy && cents
      ? { fecha, cents, saldo: importeDeCelda(celdaDe(fila, 'saldo', cols)) }
      : [];
  });
  const [vieja, nueva] = [...filas.slice(0, 1), ...filas.slice(-1)].sort(porFecha);
  if (!vieja || !nueva || vieja.saldo === null || nueva.saldo === null) return null;
  const movido = suma(filas, fila => fila.cents) - vieja.cents;
  return vieja.saldo + movido === nueva.saldo ? { iso: nueva.fecha, cents: nueva.saldo } : null;
}
