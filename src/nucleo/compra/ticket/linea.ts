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

export const NUM = /-?\d{1,3}(?:\.\d{3})*(?:[.,]\d{1,3})?(?!\d)/g;
/** Amounts have two decimals; telephone numbers and percentages have none. */
export const esImporte = (numero: string): boolean => /[.,]\d\d$/.test(numero);

const NO_ES_PRODUCTO = new RegExp(
  `^(?:${[
    'TOTAL|SUB\\W?TOTAL|ENTREGA|EFECTIVO|CAMBIO|TARJETA|VISA|MASTERCARD|CONTACTLESS|IVA|BASE|CUOTA|TIPO',
    'ARTICULOS|DESCRIPCION|P\\.?\\s?UNIT|IMPORTE|IMP\\.|FACTURA|N\\.?\\s?FACTURA|TICKET|[CN]\\.?I\\.?F',
    'TELEFONO|GRACIAS|ATENCION|HORARIO|AUTORIZACION|COMERCIO|TERMINAL|OPERACION|PARKING|SUPERMERCADOS',
    'MERCADONA|ALCAMPO|AUCHAN|SUPECO|CARREFOUR|LIDL|ALDI|EROSKI|CONSUM|AVDA|CALLE|C/|PLAZA|POLIGONO',
    'DEVOLUCION|€|\\d{1,2}\\s*%',
    '(?:TARJ|AUT|DIA|N\\.?C|AID|ARC|NUM|[A-ZÑ]\\s+IVA)(?![A-ZÑ0-9_])',
    'S\\.?A\\.?$',
  ].join('|')})`,
);
/** Headers, footers, payment and tax lines, addresses. */
export const nuncaEsProducto = (limpio: string): boolean => NO_ES_PRODUCTO.test(limpio);

const ES_DESCUENTO = palabras('DTO|AHORRO|PROMOCION|CUPON|3X2|2X1');

/** "0,684 kg x 2,49"; some shops leave out the mark where "€/kg" follows. */
const PESADO =
  /(\d+(?:[.,]\d+)?)\s*(kilos?|kg|gramos?|g|litros?|ml|l)\s*(?:[x*]\s*(\d+(?:[.,]\d+)?)|(\d+(?:[.,]\d+)?)(?=\s*€\s*\/\s*[kl]))/i;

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
  `(?<![\\p{L}\\p{N}])(?:eur|x|${UNIDAD}(?:/\\s*${UNIDAD})?)(?![\\p{L}\\p{N}])|[€*×]`,
  'giu',
);

const describe = (texto: string): string =>
  texto
    .replace(NUM, ' ')
    .replace(SIGNOS, ' ')
    .replace(/\s[/.,;:-]+(?=\s|$)/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();

const letras = (texto: string): number => texto.match(/[A-ZÁÉÍÓÚÜÑ]/gi)?.length ?? 0;

/** "1,20 X 3" or "3 X 1,20" before the amount that it makes: how many, and what each costs. */
function multiplicado(antes: string, importe: number): Pick<LineaTicket, 'cantidad' | 'precioUnidad'> | null {
  const [, a = '', b = ''] = /([\d.,]+)\s*[x*×]\s*([\d.,]+)[\s€]*$/i.exec(antes) ?? [];
  for (const [veces, precio] of [
    [b, a],
    [a, b],
  ] as const) {
    const precioUnidad = esImporte(precio) ? aCents(precio) : null;
    if (precioUnidad === null || !/^[1-9]\d{0,2}$/.test(veces)) continue;
    if (Math.abs(precioUnidad * Number(veces) - Math.abs(importe)) <= 2)
      return { cantidad: Number(veces), precioUnidad };
  }
  return null;
}

/** An item of the receipt, or null. A weighed line may lack its name: it can be on the line above. */
export function leerLinea(linea: string | null | undefined): LineaTicket | null {
  const texto = (linea ?? '').normalize('NFC').replace(/\s+/g, ' ').trim();
  const limpio = limpia(texto);
  if (texto.length < 3 || nuncaEsProducto(limpio)) return null;

  const numeros = [...texto.matchAll(NUM)];
  const ultimo = numeros.findLast(([numero]) => esImporte(numero));
  const importe = aCents(ultimo?.[0]);
  if (!ultimo || importe === null) return null;

  const pesado = PESADO.exec(texto);
  const descripcion = describe(pesado ? texto.replace(pesado[0], ' ') : texto.slice(0, ultimo.index));
  const conNombre = letras(descripcion) >= 3;
  if (!conNombre && !pesado) return null;

  const descuento = importe < 0 || limpio.includes('DESCUENTO') || ES_DESCUENTO(limpio);
  const cents = centimos(Math.abs(importe) * (descuento ? -1 : 1) + 0);
  if (pesado) {
    const [, cuanto, unidad, conMarca, precio = conMarca] = pesado;
    return {
      descripcion: conNombre ? descripcion : '',
      texto,
      cents,
      descuento,
      ...aUnidad(cuanto!, unidad!),
      precioUnidad: aCents(precio),
      pesado: true,
    };
  }

  const cantidad = Number(/^(\d{1,3}) (?=\D)/.exec(texto)?.[1] ?? 1);
  // A number inside the name is a unit price only if the sum agrees.
  const antes = numeros.slice(0, numeros.indexOf(ultimo));
  const precio = antes.length >= 2 ? aCents(antes.at(-1)?.[0]) : null;
  const cuadra = precio !== null && cantidad > 0 && Math.abs(precio * cantidad - Math.abs(importe)) <= 2;
  return {
    descripcion,
    texto,
    cents,
    descuento,
    cantidad,
    precioUnidad: cuadra ? precio : null,
    ...multiplicado(texto.slice(0, ultimo.index), importe),
    unidad: 'ud',
    pesado: false,
  };
}
