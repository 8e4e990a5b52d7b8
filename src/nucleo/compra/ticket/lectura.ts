import { difDias } from '../../fechas';
import type { CuentaTicket, LineaTicket, Ticket, TicketCasado } from '../../tipos/compra';
import { type Centimos, centimos } from '../../tipos/dinero';
import {
  aCents,
  type ComoLeer,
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

const ES_DE_COMIDA = new RegExp(`${TIENDA.source}|(?:SUPER|HIPER)MERCA|(?:FRUT|CARNIC|PESCAD|PANAD)ERIA`);
const PISTAS = [
  /TOTAL\s*(?:\(?€|COMPRA)|A\s+PAGAR|IMPORTE\s+TOTAL/,
  /IVA|I\.V\.A|IGIC|BASE\s+IMPONIBLE/,
  ES_DE_COMIDA,
  /€\/KG|P\.?\s?UNIT|DESCRIPCION/,
];
/** A payslip, the statement of a bank or of a broker, the bill of a restaurant. */
const ES_DE_OTRA_COSA =
  /LIQUIDO\s*(?:TOTAL\s*)?A\s*PERCIBIR|SALDO\s+(?:ANTERIOR|FINAL)|EXTRACTO\s+DE|(?<![A-ZÑ0-9_])ISIN(?![A-ZÑ0-9_])|RESTAURANTE|COMENSALES|CAMARER[OA]|(?<![A-ZÑ] *)MESA\W+\d/;
/** At the foot of a supermarket's receipt it is only an offer. */
const CARBURANTE = /PLOMO|GASOLEO|GASOLINA|DIESEL/;

/**
 * Whether a text looks like a supermarket receipt. Small shops print one clue, or none: then its items add up to the
 * total, and without any, two of them are known to the household.
 */
export function pareceTicket(
  texto: string | null | undefined,
  { cuadra, casadas = 0 }: Pick<Ticket, 'cuadra'> & Partial<TicketCasado> = leerTicket(texto),
): boolean {
  const limpio = limpia(texto);
  const esGasolinera = casadas < 2 && CARBURANTE.test(limpio) && !ES_DE_COMIDA.test(limpio);
  if (esGasolinera || ES_DE_OTRA_COSA.test(limpio)) return false;
  const pistas = PISTAS.filter(pista => pista.test(limpio)).length;
  return pistas >= 2 || (cuadra === true && (pistas === 1 || casadas >= 2));
}

const ES_CABECERA = /DESCRIPCION.*(?:P\.?\s*UNIT|IMP|TOTAL)/;
const ES_BLOQUE_IVA =
  /BASE\s*IMPONIBLE|CUOTA|^(?:IVA(?![A-ZÑ0-9_])|IMP\.?\s+%|\d{1,2}\s*%(?!.*-\d)|[A-ZÑ]\s+IVA(?![A-ZÑ0-9_]))/;
const ES_TOTAL =
  /(?<![A-ZÑ]|SUB\W|AHORRO )(?:TOT(?:A[LI])?|SUMA|A PAGAR)(?![A-ZÑ]|\W+(?:SIN |(?:DE )?(?:DESCUENTO|DTO|AHORR)))/;

/** The days printed on a line, as far as such days exist. */
const fechasDe = (linea: string): string[] =>
  [...linea.matchAll(/(?<![\p{L}\d/.-])(\d{1,2})[/.-](\d{1,2})[/.-](\d{4}|\d\d)(?![\d/-])/gu)]
    .map(([, dia = '', mes = '', ano = '']) =>
      [ano.padStart(4, '20'), mes.padStart(2, '0'), dia.padStart(2, '0')].join('-'),
    )
    .filter(iso => {
      const fecha = new Date(`${iso}T12:00:00Z`);
      return Number.isFinite(fecha.getTime()) && fecha.toISOString().startsWith(iso);
    });

/** Days after which nobody brings a receipt: an older one was misread. */
const MUY_VIEJO = 180;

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

/** An amount that lost its last figure: "PAN 1,2". */
const CORTADO = /\d[.,]\d$/;

/** The items of a stretch of lines. What looked like content and failed is kept apart. */
function leerArticulos(impresas: readonly string[], como: ComoLeer): Pick<Ticket, 'lineas' | 'descartadas'> {
  const lineas: LineaTicket[] = [];
  const descartadas: string[] = [];
  /** A line without amount: it may name the one below, or say how many those are ("2 x 0,89"). */
  let nombre = '';
  let encima = '';
  for (const impresa of impresas) {
    const linea = leerLinea(impresa, como);
    if (linea) {
      const { descripcion, texto, cents, precioUnidad } = linea;
      const cuenta = precioUnidad === null && cuentaQueCuadra(encima, cents);
      if (cuenta && descartadas.at(-1) === encima) descartadas.pop();
      lineas.push({
        ...linea,
        ...cuenta,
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
    if (tieneNombre(limpio) && !nuncaEsProducto(limpio) && !importeDe(sinCantidad) && !CORTADO.test(limpio)) {
      nombre = sinCantidad;
      continue;
    }
    nombre = '';
    const todo = limpia(entera);
    if (/\d/.test(todo) && tieneNombre(todo) && !nuncaEsProducto(todo)) descartadas.push(entera);
  }
  return { lineas, descartadas };
}

type Leido = Pick<Ticket, 'lineas' | 'descartadas'> & CuentaTicket;

/** The items above a total, against it. A sum before the discounts is printed among them, and is none. */
function leerContra(total: Centimos | null, impresas: readonly string[], como: ComoLeer = {}): Leido {
  const { lineas, descartadas } = leerArticulos(impresas, como);
  const cuenta = cuentaDe(lineas, total);
  let suma = 0;
  const subtotal = lineas.findIndex(({ cents }) => {
    const repite = cents === suma && cents === -(cuenta.diferencia ?? 0);
    suma += cents;
    return repite;
  });
  if (subtotal < 0) return { lineas, descartadas, ...cuenta };
  const articulos = lineas.filter((_, i) => i !== subtotal);
  return { lineas: articulos, descartadas, ...cuentaDe(articulos, total) };
}

/** What was weighed and shows one figure is believed where the total bears it out. */
function leerHasta(impresas: readonly string[], total: Centimos | null): Leido {
  const leido = leerContra(total, impresas);
  if (leido.cuadra !== false) return leido;
  const conPesados = leerContra(total, impresas, { unaCifraBasta: true });
  return conPesados.cuadra ? conPesados : leido;
}

const totalDe = (impresa: string): Centimos | null =>
  ES_TOTAL.test(limpia(impresa)) ? aCents(importeDe(impresa)?.[0]) : null;

/**
 * The items and what was paid. Many lines speak of a total: a summary on top, a toothpaste, the taxes. It is the one
 * that what stands above it adds up to; what is taken off it before paying leaves another one below.
 */
function leerCuenta(impresas: readonly string[]): Leido {
  let desde = 0;
  let mejor: Leido | undefined;
  const falla = ({ total, diferencia }: Leido) => Math.abs((diferencia ?? 0) / (total || 1));
  const totales = impresas.map(totalDe);
  for (const [i, impresa] of impresas.entries()) {
    const limpio = limpia(impresa);
    if (ES_CABECERA.test(limpio)) {
      // Another receipt begins.
      if (mejor?.cuadra) break;
      desde ||= i + 1;
    } else if (desde && ES_BLOQUE_IVA.test(limpio)) break;
    const total = totales[i];
    // Below zero it is only what was taken off a purchase, but for returned goods: "TOTAL -1,50", "TOTAL A DEVOLVER 1,50".
    if (!total || (total < 0 && totales.some(otro => otro && otro > 0 && otro !== -total))) continue;
    const leido = leerHasta(impresas.slice(desde, i), total);
    // "TOTAL BASE" below the total of a receipt that lacks a line.
    const repite = mejor && !leido.cuadra && leido.lineas.length === mejor.lineas.length;
    if (!mejor || (!repite && falla(leido) <= falla(mejor))) mejor = leido;
  }
  return mejor ?? leerHasta(impresas.slice(desde), null);
}

/** The text of a whole receipt, one printed line each. With `hoy`, a day that cannot be its own counts as unread. */
export function leerTicket(texto: string | null | undefined, { hoy }: { hoy?: string } = {}): Ticket {
  const impresas = (texto ?? '')
    .normalize('NFC')
    .split(/\r?\n/)
    .filter(linea => limpia(linea))
    .map(repara);
  const esCreible = (dia: string) => !hoy || (dia <= hoy && difDias(dia, hoy) <= MUY_VIEJO);
  const tienda = impresas.map(linea => TIENDA.exec(limpia(linea))?.[0]).find(Boolean);
  return {
    tienda: tienda?.replace('AUCHAN', 'ALCAMPO') ?? null,
    fecha: impresas.flatMap(fechasDe).find(esCreible) ?? null,
    // The hour beside the day looks like an amount: "20.59".
    ...leerCuenta(impresas.filter(linea => !fechasDe(linea).length)),
  };
}
