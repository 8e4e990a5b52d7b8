import { difDias } from '../../fechas';
import { palabras } from '../../palabras';
import type { CuentaTicket, LineaTicket, Ticket } from '../../tipos/compra';
import { type Centimos, centimos } from '../../tipos/dinero';
import {
  aCents,
  cuentaQueCuadra,
  describe,
  importeDe,
  leerLinea,
  limpia,
  nuncaEsProducto,
  repara,
} from './linea';

/** Any receipt may speak of the consumer, of bread of the day or of the last day to change something. */
const TIENDA =
  /MERCADONA|ALCAMPO|AUCHAN|CARREFOUR|LIDL|EROSKI|AHORRAMAS|HIPERCOR|HIPERDINO|CAPRABO|COVIRAN|(?<![A-ZÑ0-9_])(?:CONSUM|ALDI|LUPA|GADIS|FROIZ|BON ?PREU|(?<!(?:EL|AL|UN|BUEN|CADA|POR|ULTIMO|MISMO) )DIA(?!\W*\d\d?[/.-]))(?![A-ZÑ0-9_])/;

const PISTAS = [
  /TOTAL\s*\(?€|TOTAL\s+A\s+PAGAR|IMPORTE\s+TOTAL/,
  /IVA|I\.V\.A|IGIC|BASE\s+IMPONIBLE/,
  new RegExp(`${TIENDA.source}|(?:SUPER|HIPER)MERCA|(?:FRUT|CARNIC|PESCAD|PANAD)ERIA`),
  /€\/KG|P\.?\s?UNIT|DESCRIPCION/,
];
const esDeOtraCosa = (limpio: string): boolean =>
  /LIQUIDO\s*(?:TOTAL\s*)?A\s*PERCIBIR|SALDO\s+(?:ANTERIOR|FINAL)|EXTRACTO\s+DE/.test(limpio) ||
  ES_ISIN(limpio);
const ES_ISIN = palabras('ISIN');

/** Whether a text looks like a supermarket receipt, and not like a payslip or a statement. */
export function pareceTicket(texto: string | null | undefined): boolean {
  const limpio = limpia(texto);
  const pistas = PISTAS.filter(pista => pista.test(limpio)).length;
  // Small shops print few of them: one is enough where the items add up to the total.
  return !esDeOtraCosa(limpio) && (pistas >= 2 || (pistas === 1 && leerTicket(texto).cuadra === true));
}

const ES_CABECERA = /DESCRIPCION.*(?:P\.?\s*UNIT|IMP|TOTAL)/;
const ES_BLOQUE_IVA =
  /BASE\s*IMPONIBLE|CUOTA|^(?:IVA(?![A-ZÑ0-9_])|IMP\.?\s+%|\d{1,2}\s*%(?!.*-\d)|[A-ZÑ]\s+IVA(?![A-ZÑ0-9_]))/;
const ES_TOTAL = /(?<![A-ZÑ]|SUB\W|AHORRO )TOT(?:AL)?(?![A-ZÑ]|\W+(?:DE )?(?:DESCUENTO|DTO|AHORR))/;

/** The day printed on a line, if such a day exists. */
function fechaDe(linea: string): string | null {
  const [, dia = '', mes = '', ano = ''] = /(\d{1,2})[/.-](\d{1,2})[/.-](\d{2,4})/.exec(linea) ?? [];
  if (ano.length !== 2 && ano.length !== 4) return null;
  const iso = `${ano.padStart(4, '20')}-${mes.padStart(2, '0')}-${dia.padStart(2, '0')}`;
  const fecha = new Date(`${iso}T12:00:00Z`);
  return Number.isFinite(fecha.getTime()) && fecha.toISOString().startsWith(iso) ? iso : null;
}

/** Days after which nobody brings a receipt: an older one was misread. */
const MUY_VIEJO = 180;

/** Store, day and total, and the stretch of lines where the items are. */
function encuadra(lineas: readonly string[], hoy?: string) {
  const creible = (dia: string | null) =>
    dia && (!hoy || (dia <= hoy && difDias(dia, hoy) <= MUY_VIEJO)) ? dia : null;
  let tienda: string | null = null;
  let fecha: string | null = null;
  let total: Centimos | null = null;
  let cabecera = -1;
  let fin = lineas.length;
  let enIva = false;
  let hayArticulos = false;
  lineas.forEach((linea, i) => {
    const limpio = limpia(linea);
    tienda ??= TIENDA.exec(limpio)?.[0].replace('AUCHAN', 'ALCAMPO') ?? null;
    fecha ??= creible(fechaDe(linea));
    hayArticulos ||= (leerLinea(linea)?.cents ?? 0) > 0;
    // A heading below a total: a summary stood above the items, or another receipt begins.
    if (cabecera < 0 && !(total !== null && hayArticulos) && ES_CABECERA.test(limpio)) cabecera = i;
    else if (cabecera >= 0 && ES_BLOQUE_IVA.test(limpio)) enIva = true;
    const importe = !enIva && ES_TOTAL.test(limpio) ? aCents(importeDe(linea)?.[0]) : null;
    if (importe === null) return;
    // The first one counts, unless something is taken off it before paying.
    if (total === null || fin < cabecera || (importe < total && limpio.includes('A PAGAR'))) {
      total = importe;
      fin = i;
    }
  });
  return { tienda, fecha, total, articulos: lineas.slice(cabecera + 1, fin < cabecera ? undefined : fin) };
}

/** The lines against the total: a cent or two a line is rounding, more is a line lost or misread. */
export function cuentaDe(lineas: readonly LineaTicket[], total: Centimos | null): CuentaTicket {
  const vivas = lineas.filter(linea => !linea.quitada);
  const suma = centimos(vivas.reduce((n, { cents }) => n + cents, 0));
  if (total === null) return { total, suma, cuadra: null, diferencia: null };
  const diferencia = centimos(total - suma);
  return { total, suma, cuadra: Math.abs(diferencia) <= Math.max(2, 2 * vivas.length), diferencia };
}

/** What a weighed line is called when nothing names it. */
export const SIN_NOMBRE = '(sin nombre)';

const tieneNombre = (limpio: string): boolean => (limpio.match(/[A-ZÑ]/g)?.length ?? 0) >= 3;

/**
 * The text of a whole receipt, one printed line each. What looked like content and failed is kept apart. With
 * `hoy`, a day that cannot be its own counts as unread.
 */
export function leerTicket(texto: string | null | undefined, { hoy }: { hoy?: string } = {}): Ticket {
  const impresas = (texto ?? '')
    .normalize('NFC')
    .split(/\r?\n/)
    .filter(linea => limpia(linea))
    .map(repara);
  const { tienda, fecha, total, articulos } = encuadra(impresas, hoy);
  const lineas: LineaTicket[] = [];
  const descartadas: string[] = [];
  /** A line without amount: it may name the one below, or say how many those are ("2 x 0,89"). */
  let nombre = '';
  let encima = '';
  for (const impresa of articulos) {
    const linea = leerLinea(impresa);
    if (linea) {
      const { descripcion, texto, cents, precioUnidad } = linea;
      lineas.push({
        ...linea,
        ...(precioUnidad === null && cuentaQueCuadra(encima, cents)),
        ...(!descripcion && {
          descripcion: describe(nombre) || SIN_NOMBRE,
          texto: `${nombre} ${texto}`.trim(),
        }),
      });
      nombre = encima = '';
      continue;
    }
    const entera = impresa.trim();
    // "0,450 kg x 12,00 EUR/kg" below what it weighs.
    const arriba = lineas.at(-1);
    const cuenta = arriba?.precioUnidad === null && cuentaQueCuadra(entera, arriba.cents);
    if (cuenta) {
      Object.assign(arriba, cuenta);
      continue;
    }
    encima = entera;
    const sinCantidad = entera.replace(/^\d{1,3}\s+/, '');
    const limpio = limpia(sinCantidad);
    if (tieneNombre(limpio) && !nuncaEsProducto(limpio) && !importeDe(sinCantidad)) {
      nombre = sinCantidad;
      continue;
    }
    nombre = '';
    const todo = limpia(entera);
    if (/\d/.test(todo) && tieneNombre(todo) && !nuncaEsProducto(todo)) descartadas.push(entera);
  }
  return { lineas, descartadas, tienda, fecha, ...cuentaDe(lineas, total) };
}
