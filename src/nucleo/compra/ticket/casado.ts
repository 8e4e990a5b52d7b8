// What each line of a receipt is among the household's products. What the user has said wins; a likeness is
// only proposed.

import { UNIDADES } from '../../comida/ingredientes';
import { sinTildes } from '../../formato';
import { redondeoA } from '../../redondeo';
import type { BuscaProducto, Producto } from '../../tipos/comida';
import type { CasaTicket, LineaTicket, Ticket, TicketAprendidas, TicketCasado } from '../../tipos/compra';
import { type Centimos, centimos } from '../../tipos/dinero';
import { formatoDe } from '../despensa/existencias';
import { cuentaDe } from './lectura';

/** Under which a receipt's name is remembered. Stored: it must never change. */
export const huellaTicket = (descripcion: string | null | undefined): string =>
  sinTildes(descripcion)
    .toUpperCase()
    .split(/[^A-Z0-9]+/)
    .filter(palabra => palabra.length > 2)
    .slice(0, 3)
    .join(' ');

const RUIDO = new Set(
  'de del la el los las con sin para und uds gr kgs pack bolsa bote brik lata caja'.split(' '),
);

const palabrasDe = (nombre: string): string[] =>
  sinTildes(nombre)
    .split(/[^a-z0-9]+/)
    .filter(palabra => palabra.length > 2 && !RUIDO.has(palabra) && /\D/.test(palabra));

/** Equal, or one cut short: "tomat" is "tomate", but "agua" is not "aguacate". */
function mismaPalabra(a: string, b: string): boolean {
  const [corta, larga] = a.length <= b.length ? [a, b] : [b, a];
  return a === b || (corta.length >= 4 && larga.startsWith(corta) && corta.length >= 0.7 * larga.length);
}

const estaEn = (palabra: string, palabras: readonly string[]): boolean =>
  palabras.some(otra => mismaPalabra(palabra, otra));

const comunes = (ticket: readonly string[], producto: readonly string[]): number =>
  ticket.filter(palabra => estaEn(palabra, producto)).length;

function puntos(ticket: readonly string[], producto: readonly string[]): number {
  const [primera] = ticket;
  // The first word names the kind of thing: two "frescas" are not the same because of it.
  if (!primera || !producto[0] || !estaEn(primera, producto)) return 0;
  const extra = mismaPalabra(primera, producto[0]) ? 0.15 : 0;
  return Math.min(1, comunes(ticket, producto) / Math.min(ticket.length, producto.length) + extra);
}

/** How much a receipt's description resembles a product's name, 0 to 1. */
export const parecido = (descripcion: string, producto: Pick<Producto, 'nombre'>): number =>
  puntos(palabrasDe(descripcion), palabrasDe(producto.nombre));

interface OpcionesCasar {
  productos?: readonly Producto[];
  aprendidas?: TicketAprendidas;
  minimo?: number;
}

/** The product that a line is, or null. `seguro` says that it may be taken without looking. */
export function casarLinea(
  { descripcion }: Pick<LineaTicket, 'descripcion'>,
  { productos = [], aprendidas = {}, minimo = 0.5 }: OpcionesCasar = {},
): CasaTicket | null {
  const huella = huellaTicket(descripcion);
  if (!huella) return null;
  const sabido = Object.hasOwn(aprendidas, huella) ? aprendidas[huella] : undefined;
  // An own product may have been deleted since.
  if (sabido && (!productos.length || productos.some(p => p.id === sabido))) {
    return { id: sabido, como: 'aprendido', seguro: true };
  }

  const buscadas = palabrasDe(descripcion);
  const [mejor, segundo, ...resto] = productos
    .map(({ id, nombre }) => {
      const palabras = palabrasDe(nombre);
      return { id, palabras, pts: puntos(buscadas, palabras) };
    })
    .filter(({ pts }) => pts > 0 && pts >= minimo)
    // "TOMATE FRITO" is as much a tomato as it is fried tomato: the name that says more of it goes first.
    .sort((a, b) => b.pts - a.pts || comunes(buscadas, b.palabras) - comunes(buscadas, a.palabras));
  if (!mejor) return null;
  const estaEntera = buscadas.every(palabra => estaEn(palabra, mejor.palabras));
  const diceBastante = buscadas.length >= 2 || mejor.palabras.length === 1;
  const destaca = !segundo || redondeoA(mejor.pts - segundo.pts, 9) >= 0.2;
  const seguro = estaEntera && diceBastante && destaca;
  const otros = [...(segundo ? [segundo] : []), ...resto].slice(0, 3).map(({ id }) => id);
  return { id: mejor.id, como: 'parecido', pts: redondeoA(mejor.pts, 2), seguro, otros };
}

/**
 * "12 HUEVOS" may be one box or twelve: the number in front counts packages for sure only when the unit price
 * agrees, or when someone has said so.
 */
export const cuentaDudosa = (linea: LineaTicket): boolean =>
  !linea.pesado && linea.cantidad > 1 && linea.precioUnidad === null && !linea.cantidadAMano;

/** A line with its product. Twelve eggs are one box of twelve. */
export function conProducto(linea: LineaTicket, producto: Producto | null | undefined): LineaTicket {
  const esElPaquete = producto?.unidad === 'ud' && producto.formato === linea.cantidad;
  return esElPaquete && cuentaDudosa(linea) ? { ...linea, cantidad: 1 } : linea;
}

/** The account and the counts of a receipt, again after every edit. */
export function recuentaTicket<T extends Ticket>(ticket: T): T & TicketCasado {
  const compras = ticket.lineas.filter(l => !l.descuento && !l.fuera && !l.quitada);
  const casadas = compras.filter(l => l.casa);
  return {
    ...ticket,
    ...cuentaDe(ticket.lineas, ticket.total),
    casadas: casadas.length,
    sinCasar: compras.length - casadas.length,
    dudosas: casadas.filter(l => !l.casa?.seguro || cuentaDudosa(l)).length,
  };
}

export const casarTicket = (ticket: Ticket, opciones: OpcionesCasar = {}): TicketCasado =>
  recuentaTicket({
    ...ticket,
    lineas: ticket.lineas.map(linea => {
      const casa = linea.descuento ? null : casarLinea(linea, opciones);
      const producto = casa && opciones.productos?.find(({ id }) => id === casa.id);
      return { ...conProducto(linea, producto), casa };
    }),
  });

/** "5 KG", "1,5L", "30U". Apart from its number, "2 ud" is how many were bought. */
const MEDIDA = /(?<![\d.,])(\d+(?:[.,]\d+)?)( ?(?:kg|gr?|[cm]?l)|uds?|u)(?!\p{L})/u;

/**
 * What one package of a line holds, in the product's unit: "PATATA 3 KG" is no bag of two, whatever the catalogue's is.
 * With more numbers in its name it may be a pack of several.
 */
function envaseDe({ texto = '', cantidad, cantidadAMano }: LineaTicket, producto: Producto): number {
  const formato = formatoDe(producto);
  const impresa = texto.toLowerCase();
  const [medida = '', numero = '', palabra = ''] = MEDIDA.exec(impresa) ?? [];
  const unidad = UNIDADES[palabra.trim()];
  const otros = impresa.replace(medida, ' ').match(/\d+(?:[.,]\d+)?/g) ?? [];
  const esPack = otros.some(n => n !== String(cantidad) && !/[.,]\d\d$/.test(n));
  if (!unidad || cantidadAMano || esPack) return formato;
  const impreso = Number(numero.replace(',', '.')) * unidad.por;
  if (unidad.u === (producto.unidad || 'ud')) return impreso;
  // Lemons in a net.
  return unidad.u === 'g' && formato === 1 && producto.peso ? impreso / producto.peso : formato;
}

/** What a line puts in the pantry, in the product's unit; null when its weight cannot be converted. */
function cantidadDe(linea: LineaTicket, producto: Producto): number | null {
  const { pesado, cantidad, unidad } = linea;
  const unidadDelProducto = producto.unidad || 'ud';
  if (!pesado) return (cantidad ?? 1) * envaseDe(linea, producto);
  if (unidad === unidadDelProducto) return cantidad;
  return unidad === 'g' && unidadDelProducto === 'ud' && producto.peso && producto.peso > 0
    ? cantidad / producto.peso
    : null;
}

/** Product id → what enters the pantry. Weighed lines that cannot be converted are handed back. */
export function aDespensa(
  lineas: readonly LineaTicket[],
  producto: BuscaProducto,
  { sinConvertir = null }: { sinConvertir?: LineaTicket[] | null } = {},
): Record<string, number> {
  const entra: Record<string, number> = {};
  for (const linea of lineas) {
    const id = linea.casa?.id;
    const prod = id && !linea.quitada && !linea.descuento ? producto(id) : null;
    if (!id || !prod) continue;
    const cantidad = cantidadDe(linea, prod);
    if (cantidad === null) sinConvertir?.push(linea);
    else entra[id] = (entra[id] ?? 0) + cantidad;
  }
  return entra;
}

/** What one catalogue package costs by the receipt, or null when the line does not tell. */
export function precioPorPaquete(
  linea: LineaTicket | null | undefined,
  producto: Producto | null | undefined,
): Centimos | null {
  if (!linea || !producto || linea.quitada || linea.descuento) return null;
  const { pesado, precioUnidad, cantidad, cents, unidad } = linea;
  if (!pesado) {
    const deUno = precioUnidad ?? (cantidad > 0 ? cents / cantidad : 0);
    const precio = Math.round((deUno * formatoDe(producto)) / envaseDe(linea, producto));
    return precio > 0 ? centimos(precio) : null;
  }
  if (!precioUnidad || !(precioUnidad > 0) || unidad !== 'g') return null;
  const gramos = producto.unidad === 'g' ? 1 : producto.unidad === 'ud' ? (producto.peso ?? 0) : 0;
  return gramos > 0 ? centimos(Math.round((precioUnidad * gramos * formatoDe(producto)) / 1000)) : null;
}

/**
 * What changes on a line whose amount is corrected by hand: the unit price that was read no longer holds. A
 * discount subtracts, however it is typed.
 */
export const precioCorregido = (
  { pesado, cantidad, descuento }: LineaTicket,
  escrito: Centimos,
): Pick<LineaTicket, 'cents' | 'precioUnidad' | 'precioAMano'> => ({
  cents: descuento ? centimos(-Math.abs(escrito)) : escrito,
  precioUnidad: pesado && cantidad > 0 ? centimos(Math.round((escrito * 1000) / cantidad)) : null,
  precioAMano: true,
});
