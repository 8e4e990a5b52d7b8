// A line of an own recipe as an ingredient that can be bought, and back.

import type { Ingrediente, Producto } from '../../tipos/comida';
import { cuantoEs } from '../medidas';
import { ES_ENVASE, esSuClase, nadaMas } from '../queProducto';
import { esLibre } from './cantidad';
import { cosasDe, type Leida, leeLinea, partesDe } from './linea';

/** Where bread is sold by the roll, a loaf is a quarter of a kilo of it. */
const GRAMOS_BARRA = 250;
const sinBarra = (nombre: string): string => nombre.replace(/^barras? de (?=pan$)/, '');

/** Brown sugar is no white one, nor blue cheese what one has for sandwiches. */
const daIgualLaClase = ({ basico, pasillo }: Producto): boolean => !basico && pasillo !== 'lacteos';
/** The product of a line that says nothing else, but for its kind. */
const soloDice = ({ hallado, u, medido, entero, nombre }: Leida): Producto | null =>
  hallado &&
  (nadaMas(hallado, u === 'ud' && !medido && !ES_ENVASE.test(nombre)) ||
    // In "1 cebolla, ajo" it is no kind, but one thing more.
    (esSuClase(hallado) &&
      partesDe(nombre).length === 1 &&
      daIgualLaClase(hallado.producto) &&
      !entero.includes('(')))
    ? hallado.producto
    : null;

const DEL_GRIFO = /^agua(?: (?:muy )?(?:fria|tibia|templada|caliente|hirviendo))?$/;
/** Water comes from the tap, and salt or oil that nobody measures from the cupboard. */
const todoLoHay = (cosas: Leida[]): boolean =>
  cosas.length > 0 && cosas.every(cosa => DEL_GRIFO.test(cosa.nombre) || soloDice(cosa)?.basico);
const ES_SOBRE = /(?<![a-z])sobre(?:cito)?s?(?![a-z])/;
/** "1 lata de tomate (800 g)": its weight is not that of the product's package. */
const dicePeso = (nombre: string, formato: number): boolean =>
  /\d ?(?:g|ml|cl|k|l)/.test(nombre) && !nombre.includes(String(formato));
/** "Para la masa:", "(4 personas)". */
const esTitulo = (linea: string, { nombre }: Leida): boolean => !nombre || linea.endsWith(':');

/**
 * One line of an own recipe ("200 g de pechuga de pollo") as an ingredient. It is linked to a product when
 * it says nothing else and its unit leaves no doubt; otherwise it stays a free ingredient, which is only text.
 */
export function ingredienteDeLinea(linea: string, productos: readonly Producto[]): Ingrediente {
  const leida = leeLinea(linea, productos);
  const { c, u, conCantidad, nombre, entero, medido, docena } = leida;
  const producto = soloDice(leida);
  const texto: Ingrediente = { p: `libre:${linea}`, c, u, libre: linea };
  const sinComprar = { ...texto, c: 0 };
  if (esTitulo(linea, leida) || DEL_GRIFO.test(nombre) || (!producto && todoLoHay(cosasDe(leida, productos))))
    return sinComprar;
  if (!producto) {
    const pan = sinBarra(nombre);
    if (u !== 'ud' || pan === nombre) return texto;
    const enGramos = ingredienteDeLinea(`${GRAMOS_BARRA * c} g de ${pan}`, productos);
    return esLibre(enGramos.p) ? texto : enGramos;
  }
  const libre = producto.basico ? sinComprar : texto;
  // "Tomates (2 o 3 maduros)" are not one; "Tomate (1 grande)" is.
  if (!conCantidad && /[2-9]|\d\d/.test(entero) && !/\d/.test(producto.nombre)) return libre;

  const enlazado = (cantidad: number): Ingrediente => ({
    p: producto.id,
    c: Math.round(cantidad * 10) / 10,
    u: producto.unidad,
  });
  if (medido) {
    const unaMedida = cuantoEs(medido.medida, producto);
    return unaMedida ? enlazado(c * unaMedida) : libre;
  }
  if (u === producto.unidad) return enlazado(docena ? 12 * c : c);
  if (u === 'ud') {
    // "1 cebolla": how much of what is sold by weight that is, nobody has said.
    if (!ES_ENVASE.test(nombre)) return libre;
    // What one measures by spoonfuls comes in sachets that are no whole package.
    const otroTamano = (producto.medida && ES_SOBRE.test(nombre)) || dicePeso(entero, producto.formato);
    return otroTamano ? libre : enlazado(c * (producto.formato || 1));
  }
  if (u === 'g' && producto.unidad === 'ud' && producto.peso)
    return enlazado(Math.max(1, Math.round(c / producto.peso)));
  return libre;
}

/** An ingredient as a line that reads back as the same ingredient. */
export function lineaDeIngrediente({ p, c, u, libre }: Ingrediente, producto: Producto): string {
  if (libre !== undefined || esLibre(p)) return libre ?? p.slice('libre:'.length);
  const cantidad = String(c).replace('.', ',');
  return `${cantidad}${u === 'ud' ? '' : ` ${u}`} ${producto.nombre.toLowerCase()}`;
}
