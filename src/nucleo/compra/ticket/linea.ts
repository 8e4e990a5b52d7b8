// One line of a photographed receipt. It relies only on what receipts have in common: a line ends with its
// amount, may begin with a quantity, and what is left without the numbers says what it is.

import { palabras } from '../../palabras';
import { redondeoA } from '../../redondeo';
import type { LineaTicket } from '../../tipos/compra';
import { type Centimos, centimos } from '../../tipos/dinero';

/** In capitals and without accents, save the Ñ. Every keyword is looked for in this form. */
export const limpia = (texto: string | null | undefined): string =>
  (texto ?? '')
    .normalize('NFD')
    .toUpperCase()
    .replace(/N\u0303/g, '\u00D1')
    .replace(/\p{M}/gu, '')
    .trim();

const NUM = /-?\d{1,3}(?:\.\d{3})*(?:[.,]\d{1,3})?(?!\d)/g;
/** Amounts have two decimals; telephone numbers and percentages have none. */
const esImporte = (numero: string): boolean => /[.,]\d\d$/.test(numero);

/** The last amount of a line: neither a size ("CERVEZA 0,33L") nor a day ("08.12.2026"). */
export const importeDe = (linea: string): RegExpExecArray | undefined =>
  [...linea.matchAll(NUM)].findLast(
    ({ 0: numero, index }) =>
      esImporte(numero) &&
      !/^(?:[.,]\d|(?:[ck]?[lg]|ml|gr)(?!\p{L}))/iu.test(linea.slice(index + numero.length)),
  );

const CIFRAS: Record<string, string> = { o: '0', d: '0', i: '1', l: '1', s: '5' };
/** A reader splits amounts ("2, 40") and takes digits for letters ("1,O5", "S,45", "0l/03/2026", "l PAN"). */
export const repara = (linea: string): string =>
  linea
    .replace(/^l(?= )/i, '1')
    .replace(/(?<=\d) ?([.,]) ?(?=[\dO]{2,3}(?!\d|(?!x)\p{L}))/giu, '$1')
    .replace(
      /(?<![\p{L}\d])(?=\S{0,2}\d)[\dODILS]+(?:[.,/](?:[\dO]{2,4}|[\dODS]{2}))+(?!\d|(?!x)\p{L})/giu,
      numero => numero.replace(/\D/g, letra => CIFRAS[letra.toLowerCase()] ?? letra),
    );

/** Payment and tax lines, addresses. */
const NO_ES_PRODUCTO = new RegExp(
  `^(?:${[
    'TOTAL|SUB\\W?TOTAL|ENTREGA|EFECTIVO|CAMBIO|TARJETA|VISA|MASTERCARD|CONTACTLESS|IVA|BASE|CUOTA|TIPO',
    'ARTICULOS|DESCRIPCION|P\\.?\\s?UNIT|IMPORTE|IMP\\.|FACTURA|N\\.?\\s?FACTURA|TICKET|[CN]\\.?I\\.?F',
    'TELEFONO|GRACIAS|ATENCION|HORARIO|AUTORIZACION|COMERCIO|TERMINAL|OPERACION|(?:\\d )?PARKING',
    'AVDA|CALLE|C/|PLAZA|POLIGONO|€|(?:DEVOLUCION|\\d{1,2}\\s*%)(?!.*-\\d)',
    '(?:TARJ|AUT|N\\.?C|AID|ARC|NUM|[A-ZÑ]\\s+IVA)(?![A-ZÑ0-9_])',
    'S\\.?A\\.?$',
  ].join('|')})`,
);
/** With an amount it is the shop's own brand: "AUCHAN LECHE 0,87". */
const ES_LA_TIENDA =
  /^(?:SUPERMERCADOS|MERCADONA|ALCAMPO|AUCHAN|SUPECO|CARREFOUR|LIDL|ALDI|EROSKI|CONSUM|DIA(?![A-ZÑ0-9_]))/;
/** What a line without an amount is when it names nothing that was bought. */
export const nuncaEsProducto = (limpio: string): boolean =>
  NO_ES_PRODUCTO.test(limpio) || ES_LA_TIENDA.test(limpio);

const ES_DESCUENTO = palabras(
  'DTO|(?<!(?:PACK|FORMATO|TAMAÑO) )AHORRO|PROMOCION|CUPON|(?:3X2|2X1)(?![.,]\\d)',
);

/** "0,684 kg x 2,49", not "80G X3"; some shops leave out the mark where "€/kg" follows. */
const PESADO =
  /(\d+(?:[.,]\d+)?)\s*(kilos?|kg|gramos?|g|litros?|ml|l)\s*(?:[x*]\s*(\d+[.,]\d\d)|(\d+(?:[.,]\d+)?)(?=\s*€\s*\/\s*[kl]))/i;

/** Scales weigh to the gram: "0,714". */
const PESO = /(?<![\d.,])\d{1,2}[.,]\d{3}(?![\d.,]|\s*(?:g|m?l)(?!\p{L}))/iu;

/** A printed number. A comma is the decimal mark; without one, a point before three digits groups them. */
export function aNumero(texto: string | null | undefined): number | null {
  const junto = (texto ?? '').replace(/\s/g, '');
  if (!/\d/.test(junto)) return null;
  const agrupado = junto.includes(',') || /\.\d{3}$/.test(junto);
  const valor = Number(agrupado ? junto.replaceAll('.', '').replace(',', '.') : junto);
  return Number.isFinite(valor) ? valor : null;
}

export function aCents(texto: string | null | undefined): Centimos | null {
  const valor = aNumero(texto);
  return valor === null ? null : centimos(redondeoA(valor * 100, 0));
}

/** The weight or volume of a weighed line, in grams or millilitres. */
function aUnidad(cantidad: string, palabra: string): Pick<LineaTicket, 'cantidad' | 'unidad'> {
  const letra = palabra[0]!.toLowerCase();
  // No one buys hundreds of kilos: in kilos and litres the point is a comma misread.
  const enGrande = letra === 'k' || letra === 'l';
  const valor = enGrande ? Number(cantidad.replace(',', '.')) * 1000 : (aNumero(cantidad) ?? 0);
  return { cantidad: redondeoA(valor, 3), unidad: letra === 'k' || letra === 'g' ? 'g' : 'ml' };
}

const UNIDAD = '(?:kg|g|l|ml)';
// Not \b, which would take the L out of "LÍQUIDO".
const SIGNOS = new RegExp(
  `(?<![\\p{L}\\p{N}])(?:eur|x|uds?|${UNIDAD}(?:/\\s*${UNIDAD})?)(?![\\p{L}\\p{N}])|[€*×]`,
  'giu',
);

/** What is left of a line without its numbers: one beer and six are the same thing. */
export const describe = (texto: string): string =>
  texto
    .replace(NUM, ' ')
    .replace(SIGNOS, ' ')
    .replace(/\s[/.,;:-]+(?=\s|$)/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

const letras = (texto: string): number => texto.match(/[A-ZÁÉÍÓÚÜÑ]/gi)?.length ?? 0;

type Cuenta = Pick<LineaTicket, 'cantidad' | 'unidad' | 'precioUnidad' | 'pesado'>;

/**
 * How many or how heavy, and at what price: whichever two numbers of `texto` make the amount. Shops print them before
 * the name, after it, above or below, with a mark or in columns. Scales weigh to the gram.
 */
export function cuentaQueCuadra(texto: string, importe: number): Cuenta | null {
  const numeros = texto.match(NUM) ?? [];
  for (const precio of numeros.filter(esImporte).reverse()) {
    const precioUnidad = aCents(precio);
    const veces = numeros.find(
      n =>
        /^(?:[1-9]\d{0,2}|\d{1,2}[.,]\d{3})$/.test(n) &&
        Math.abs((precioUnidad ?? 0) * Number(n.replace(',', '.')) - Math.abs(importe)) <= 2,
    );
    if (!veces) continue;
    return /^\d+$/.test(veces)
      ? { cantidad: Number(veces), unidad: 'ud', precioUnidad, pesado: false }
      : { ...aUnidad(veces, 'kg'), precioUnidad, pesado: true };
  }
  return null;
}

export interface ComoLeer {
  /** Of what was weighed, one figure alone is its amount. It may as well be the price of a kilo. */
  unaCifraBasta?: boolean;
}

/** An item of the receipt, or null. A weighed line may lack its name: it can be on the line above. */
export function leerLinea(
  linea: string | null | undefined,
  { unaCifraBasta = false }: ComoLeer = {},
): LineaTicket | null {
  const texto = (linea ?? '').normalize('NFC').replace(/\s+/g, ' ').trim();
  const limpio = limpia(texto);
  if (texto.length < 3 || NO_ES_PRODUCTO.test(limpio)) return null;

  const pesado = PESADO.exec(texto);
  // The price of a kilo is no amount: "0,450 kg x 12,00 EUR/kg" weighs the line above.
  const sinPeso = pesado ? texto.replace(pesado[0], ' '.repeat(pesado[0].length)) : texto;
  const ultimo = importeDe(sinPeso);
  const leido = aCents(ultimo?.[0]);
  if (!ultimo || leido === null) return null;
  const fin = ultimo.index + ultimo[0].length;
  const importe = texto[fin] === '-' ? -leido : leido;

  const antes = texto.slice(0, ultimo.index);
  const cuenta = pesado ? null : cuentaQueCuadra(antes, importe);
  const descripcion = describe(pesado ? sinPeso : antes);
  const conNombre = letras(descripcion) >= 3;
  if (!conNombre && !pesado && !cuenta && importe >= 0) return null;

  const descuento = importe < 0 || limpio.includes('DESCUENTO') || ES_DESCUENTO(limpio);
  const cents = centimos(Math.abs(importe) * (descuento ? -1 : 1) + 0);
  const comun = { descripcion: conNombre ? descripcion : '', texto, cents, descuento };
  if (pesado) {
    const [, cuanto, unidad, conMarca, precio = conMarca] = pesado;
    return { ...comun, ...aUnidad(cuanto!, unidad!), precioUnidad: aCents(precio), pesado: true };
  }
  const peso = cuenta || descuento ? null : PESO.exec(antes);
  if (peso) {
    // Its price was misread, or is not there.
    return unaCifraBasta || importeDe(antes)
      ? { ...comun, ...aUnidad(peso[0], 'kg'), precioUnidad: null, pesado: true }
      : null;
  }
  const cantidad = Number(/^([1-9]\d{0,2}) (?=\D)/.exec(texto)?.[1] ?? 1);
  return { ...comun, ...(cuenta ?? { cantidad, unidad: 'ud', precioUnidad: null, pesado: false }) };
}
