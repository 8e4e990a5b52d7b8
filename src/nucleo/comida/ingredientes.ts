import { sinTildes } from '../formato';
import type { Alergeno, Ingrediente, Producto, Unidad } from '../tipos/comida';
import { unionVetos } from './dieta';
import { enCifras } from './enCifras';
import { alergenosEscritos } from './fuentes';
import { cuantoEs, esCuchara, leeMedida } from './medidas';
import {
  buscaProducto,
  contiene,
  ES_ENVASE,
  enPalabras,
  esSuClase,
  type Hallado,
  nadaMas,
  soloComoEsta,
} from './queProducto';

export const esLibre = (p: string): boolean => p.startsWith('libre:');

/**
 * How much of its product an ingredient takes. One that is only text ("200 g de pollo") has no product to
 * measure it by: the whole line is one piece, or none when there is nothing to buy.
 */
export const cantidadDe = ({ p, c }: Ingrediente, factor = 1): number =>
  (esLibre(p) ? Math.sign(c) : c) * factor;
/** Something to buy that is only text. */
export const sinCatalogo = ({ p, c }: Ingrediente): boolean => esLibre(p) && c > 0;

export const UNIDADES: Partial<Record<string, { u: Unidad; por: number }>> = {
  g: { u: 'g', por: 1 },
  gr: { u: 'g', por: 1 },
  kg: { u: 'g', por: 1000 },
  gramo: { u: 'g', por: 1 },
  kilo: { u: 'g', por: 1000 },
  kilogramo: { u: 'g', por: 1000 },
  ml: { u: 'ml', por: 1 },
  cc: { u: 'ml', por: 1 },
  cl: { u: 'ml', por: 10 },
  dl: { u: 'ml', por: 100 },
  l: { u: 'ml', por: 1000 },
  mililitro: { u: 'ml', por: 1 },
  litro: { u: 'ml', por: 1000 },
  ud: { u: 'ud', por: 1 },
  uds: { u: 'ud', por: 1 },
  u: { u: 'ud', por: 1 },
  unidad: { u: 'ud', por: 1 },
  unidades: { u: 'ud', por: 1 },
};
const CANTIDAD =
  /^([\d.,]+)\s*(?:(uds?|unidad(?:es)?|u|gramo|gr|g|kilogramo|kilo|kg|mililitro|ml|cc|cl|dl|litro|l)s?(?![\p{L}\p{N}_])\.?)?\s*(?:de\s+)?/iu;

/** "1.500 g" is a kilo and a half. In kilos and litres such a point is a decimal: "1.500 kg". */
const EN_MILES = /^[1-9]\d{0,2}(?:\.\d{3})+(?!\d)/;

/** Where bread is sold by the roll, a loaf is a quarter of a kilo of it. */
const GRAMOS_BARRA = 250;
const sinBarra = (nombre: string): string => nombre.replace(/^barras? de (?=pan$)/, '');

const DOCENA = /^docenas? (?:de )?/;

const unEspacio = (texto: string): string => texto.replace(/\s+/g, ' ').trim();
/** What stands in brackets, and the size of a package: "1 lata de tomate 400 g". */
const APARTE = /\([^)]*\)?|\s(?:de )?\d+ ?(?:gr?|ml|cl|kg)\.?$/g;
/** "Para freír", "para la masa": what something is for says little of what it is. */
const PARA_QUE =
  /(?<![a-z])(?:(?:pa(?:ra)?|p\/) ?(?:[a-z]+[aei]r(?:l[aeo]s?)?|el [a-z]+|la [a-z]+)|l[ao] que [a-z]+|al gusto|c\/s)(?![a-z])/g;
/** Several things in one line: "Aceite, sal y pimienta". */
const JUNTO_A = /\s*(?:[,;+]|(?<![a-z])(?:y|e|i|o|u|con)(?![a-z]))\s*/;

/**
 * "Mantequilla de cacahuete" is no butter, and "harina de maíz" no flour of wheat: the line names an allergen that the
 * product has not, or lacks one that the product's own name tells of.
 */
function esOtraCosa(nombre: string, { nombre: delCatalogo, alergenos }: Producto): boolean {
  const entero = contiene(enPalabras(nombre), enPalabras(sinTildes(delCatalogo)));
  const delProducto = alergenosEscritos(delCatalogo);
  const escritos = alergenosEscritos(nombre);
  const sabidos = [...(alergenos ?? []), ...(entero || !alergenos ? delProducto : [])];
  return (
    escritos.some(alergeno => !sabidos.includes(alergeno)) ||
    (entero && delProducto.some(alergeno => !escritos.includes(alergeno)))
  );
}

/** The product of a name, with and without what it is for: "nata para montar" is no "nata para cocinar". */
function halla(dicho: string, nombre: string, productos: readonly Producto[]): Hallado | null {
  const entero = buscaProducto(dicho, productos);
  if (dicho === nombre || (entero && nadaMas(entero, true))) return entero;
  const hallado = buscaProducto(nombre, productos);
  const suNombre = hallado ? enPalabras(sinTildes(hallado.producto.nombre)) : [];
  return hallado?.producto.basico || contiene(enPalabras(nombre), suNombre) ? hallado : null;
}

/** What a line says: how much of what, and the product that its words mean, if any. */
function leeLinea(linea: string, productos: readonly Producto[]) {
  const cifrada = enCifras(linea);
  const leido = CANTIDAD.exec(cifrada);
  const { u, por } = UNIDADES[leido?.[2]?.toLowerCase() ?? 'ud']!;
  const escrito = leido?.[1] ?? '';
  const enMiles = u !== 'ud' && por === 1 && EN_MILES.test(escrito);
  const numero = Number.parseFloat((enMiles ? escrito.replaceAll('.', '') : escrito).replace(',', '.'));
  const c = (numero > 0 ? numero : 1) * por;
  const escritoAsi = sinTildes(cifrada.slice(leido?.[0].length ?? 0)).trim();
  const medido = u === 'ud' ? leeMedida(escritoAsi) : null;
  const docena = u === 'ud' ? DOCENA.exec(escritoAsi) : null;
  const entero = medido?.resto ?? escritoAsi.slice(docena?.[0].length ?? 0);
  const dicho = unEspacio(entero.replace(APARTE, ' '));
  const nombre = unEspacio(dicho.replace(PARA_QUE, ' '));
  const hallado = halla(dicho, nombre, productos);
  // "4 tomates (rellenos de atún)" are no tomatoes.
  const seguro = hallado && !esOtraCosa(entero.replace(PARA_QUE, ' '), hallado.producto) ? hallado : null;
  return { c, u, conCantidad: !!leido, nombre, entero, medido, docena, hallado: seguro };
}
type Leida = ReturnType<typeof leeLinea>;

/** Brown sugar is no white one, nor blue cheese what one has for sandwiches. */
const daIgualLaClase = ({ basico, pasillo }: Producto): boolean => !basico && pasillo !== 'lacteos';
/** The product of a line that says nothing else, but for its kind. */
const soloDice = ({ hallado, u, medido, entero, nombre }: Leida): Producto | null =>
  hallado &&
  (nadaMas(hallado, u === 'ud' && !medido && !ES_ENVASE.test(nombre)) ||
    (esSuClase(hallado) && daIgualLaClase(hallado.producto) && !entero.includes('(')))
    ? hallado.producto
    : null;

const cosasDe = ({ nombre }: Leida, productos: readonly Producto[]): Leida[] =>
  nombre
    .split(JUNTO_A)
    .filter(parte => !soloComoEsta(parte))
    .map(parte => leeLinea(parte, productos));

const DEL_GRIFO = /^agua(?: (?:muy )?(?:fria|tibia|templada|caliente|hirviendo))?$/;
/** Water comes from the tap, and salt or oil that nobody measures from the cupboard. */
const todoLoHay = (cosas: Leida[]): boolean =>
  cosas.length > 0 && cosas.every(cosa => DEL_GRIFO.test(cosa.nombre) || soloDice(cosa)?.basico);
const ES_SOBRE = /(?<![a-z])sobre(?:cito)?s?(?![a-z])/;
/** "1 lata de tomate (800 g)": its weight is not that of the product's package. */
const dicePeso = (nombre: string, formato: number): boolean =>
  /\d ?(?:g|ml|cl|k|l)/.test(nombre) && !nombre.includes(String(formato));
/** "Para la masa:" holds nothing itself: the lines below do. */
const PARA_LO_QUE_SIGUE = /^\P{L}*para .*:$/iu;
/** "Para la masa:", "(4 personas)". */
const esTitulo = (linea: string, { nombre }: Leida): boolean => !nombre || linea.endsWith(':');

/** The products that a line names, also where it stays text; null for what is none of them. */
export function productosDeLinea(linea: string, productos: readonly Producto[]): (Producto | null)[] {
  const leida = leeLinea(linea, productos);
  if (esTitulo(linea, leida)) return [];
  const entera = soloDice(leida);
  if (entera) return [entera];
  return cosasDe(leida, productos)
    .filter(({ nombre }) => !DEL_GRIFO.test(nombre))
    .map(cosa => soloDice(cosa) ?? (cosa.hallado && esSuClase(cosa.hallado) ? cosa.hallado.producto : null));
}

/** The allergens of a line that is only text: those that it names, and those of the products that it means. */
export function alergenosDeLinea(linea: string, productos: readonly Producto[]): Alergeno[] {
  if (PARA_LO_QUE_SIGUE.test(linea)) return [];
  const leida = leeLinea(linea, productos);
  return [leida, ...cosasDe(leida, productos)].reduce<Alergeno[]>(
    // "Leche de almendras" has not the traces of what nuts are sold with.
    (suma, { hallado }) => (hallado?.delante.length ? suma : unionVetos(suma, hallado?.producto.alergenos)),
    alergenosEscritos(linea),
  );
}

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
  if (
    esTitulo(linea, leida) ||
    DEL_GRIFO.test(nombre) ||
    (producto ? producto.basico && !conCantidad : todoLoHay(cosasDe(leida, productos)))
  )
    return sinComprar;
  if (!producto) {
    const pan = sinBarra(nombre);
    if (u !== 'ud' || pan === nombre) return texto;
    const enGramos = ingredienteDeLinea(`${GRAMOS_BARRA * c} g de ${pan}`, productos);
    return esLibre(enGramos.p) ? texto : enGramos;
  }

  const libre = producto.basico ? sinComprar : texto;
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
    const { peso, basico, medida, formato } = producto;
    if (ES_ENVASE.test(nombre)) {
      // What one measures by spoonfuls comes in sachets that are no whole package.
      const otroTamano = (medida && ES_SOBRE.test(nombre)) || dicePeso(entero, formato);
      return otroTamano ? libre : enlazado(c * (formato || 1));
    }
    // "6 ajos" are cloves, a spoonful is no piece.
    const pieza = peso || (medida && !esCuchara(medida.nombre) ? medida.cant : basico && (medida?.cant ?? 1));
    return pieza ? enlazado(c * pieza) : libre;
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
