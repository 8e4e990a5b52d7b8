import { sinTildes } from '../formato';
import type { Alergeno, Ingrediente, Producto, Unidad } from '../tipos/comida';
import { unionVetos } from './dieta';
import { enCifras } from './enCifras';
import { alergenosEscritos } from './fuentes';
import { cuantoEs, leeMedida } from './medidas';

export const esLibre = (p: string): boolean => p.startsWith('libre:');

/**
 * How much of its product an ingredient takes. One that is only text ("200 g de pollo") has no product to
 * measure it by: the whole line is one piece. Water comes from the tap, and is none.
 */
export const cantidadDe = ({ p, c }: Ingrediente, factor = 1): number =>
  (esLibre(p) ? Math.sign(c) : c) * factor;
/** Something to buy that is only text. */
export const sinCatalogo = ({ p, c }: Ingrediente): boolean => esLibre(p) && c > 0;
const DEL_GRIFO = /^agua(?: (?:muy )?(?:fria|tibia|templada|caliente|hirviendo))?$/;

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
};
const CANTIDAD =
  /^([\d.,]+)\s*(?:(uds?|u|gramo|gr|g|kilogramo|kilo|kg|mililitro|ml|cc|cl|dl|litro|l)s?(?![\p{L}\p{N}_])\.?)?\s*(?:de\s+)?/iu;

/** "1.500 g" is a kilo and a half. In kilos and litres such a point is a decimal: "1.500 kg". */
const EN_MILES = /^[1-9]\d{0,2}(?:\.\d{3})+(?!\d)/;

const ENVASE = '(?:bote|lata|paquete|brick|bolsa|tarro|sobre|caja|botella)s?';
const ES_ENVASE = new RegExp(`(?<![a-z0-9])(?:${ENVASE}|barras?)(?![a-z0-9])`);
const QUITA_ENVASE = new RegExp(`(?<![a-z0-9])${ENVASE}(?![a-z0-9])\\s*(?:de\\s+)?`, 'g');

/** "Un sobre de puré de patata" is no packet of potatoes, nor "una bolsa de patatas fritas". */
const ELABORADO = /^(?:pure|sopa|salsa|zumo) de |^patatas fritas/;
/** Nor is "crema de leche" milk, "leche de almendras" almonds or "chiles en vinagre" vinegar, however one measures them. */
const OTRA_COSA = new RegExp(
  [
    '(?:^| o )(?:crema|dulce|leche|tortillas?|tallarines|gelatina) (?:de|sabor) (?!vaca|cabra|la )',
    '^(?:pure|salsa|extracto|pasta|concentrado) de (?:tomate|ajo)|^vinagre de vino blanco',
    '^leche (?:condensada|evaporada)|^(?:leche|ajo|cebolla) en polvo',
    '^queso (?:crema|mascarpone|tipo philadelphia)',
    '^tomates? secos?| en (?:vinagre|escabeche)| sin (?:lactosa|alcohol)| vegan[oa]',
  ].join('|'),
);
/** Where bread is sold by the roll, a loaf is a quarter of a kilo of it. */
const GRAMOS_BARRA = 250;
const sinBarra = (nombre: string): string => nombre.replace(/^barras? de (?=pan$)/, '');

const DOCENA = /^docenas? (?:de )?/;

export const enPalabras = (texto: string): string[] => texto.match(/[a-z0-9]+/g) ?? [];

/** A word as written, less "s" and less "es". */
const formas = (palabra: string): string[] =>
  [palabra, palabra.replace(/s$/, ''), palabra.replace(/es$/, '')].filter(forma => forma.length > 1);
/** Singular and plural alike. */
export const mismaPalabra = (a: string, b: string): boolean =>
  a === b || formas(a).some(forma => formas(b).includes(forma));

const contiene = (texto: string[], tramo: string[]): boolean =>
  tramo.length > 0 &&
  texto.some((_, i) => tramo.every((palabra, j) => mismaPalabra(texto[i + j] ?? '', palabra)));

/** The product that a name means, or none when that would be a guess. */
function buscaProducto(nombre: string, buscado: string, productos: readonly Producto[]): Producto | null {
  const nombres = productos.map(producto => {
    const texto = sinTildes(producto.nombre);
    return { producto, texto, palabras: enPalabras(texto) };
  });
  const exacto =
    nombres.find(({ texto }) => texto === nombre) ?? nombres.find(({ texto }) => texto === buscado);
  if (exacto) return exacto.producto;

  const pedidas = enPalabras(buscado);
  const igual = nombres.find(
    ({ palabras }) => palabras.length === pedidas.length && contiene(palabras, pedidas),
  );
  if (igual) return igual.producto;

  const largo = (a: { texto: string }, b: { texto: string }) => b.texto.length - a.texto.length;
  const [dentro] = nombres.filter(({ palabras }) => contiene(pedidas, palabras)).sort(largo);
  if (dentro) return dentro.producto;

  const [corto, siguiente] = nombres
    .filter(({ palabras }) => contiene(palabras, pedidas))
    .sort(largo)
    .reverse();
  return corto && (!siguiente || corto.texto.length < siguiente.texto.length) ? corto.producto : null;
}

/**
 * "Mantequilla de cacahuete" is no butter, "harina de maíz" no flour of wheat, and "hamburguesas" are no buns: the line
 * names an allergen that the product has not, or lacks one that the product's own name tells of.
 */
function esOtraCosa(nombre: string, { nombre: delCatalogo, alergenos }: Producto): boolean {
  const entero = contiene(enPalabras(nombre), enPalabras(sinTildes(delCatalogo)));
  const delProducto = alergenosEscritos(delCatalogo);
  // What something is for says nothing of what it holds.
  const escritos = alergenosEscritos(nombre.replace(/ para .*/, ''));
  const sabidos = [...(alergenos ?? []), ...(entero || !alergenos ? delProducto : [])];
  return (
    escritos.some(alergeno => !sabidos.includes(alergeno)) ||
    (entero && delProducto.some(alergeno => !escritos.includes(alergeno)))
  );
}

/** What a line says: how much of what, and the product that it means, if any. */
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
  const nombre = medido?.resto ?? escritoAsi.slice(docena?.[0].length ?? 0);
  const buscado = nombre.replace(QUITA_ENVASE, '').replace(/\s+/g, ' ').trim();
  const hallado = buscado ? buscaProducto(nombre, buscado, productos) : null;
  const producto = hallado && !esOtraCosa(nombre, hallado) ? hallado : null;
  return { c, u, nombre, buscado, medido, docena, producto };
}

/** The product that a line means, also where the amount leaves the line as text. */
export const productoDeLinea = (linea: string, productos: readonly Producto[]): Producto | null =>
  leeLinea(linea, productos).producto;

/** The allergens of a line that is only text: those that it names, and those of the product that it means. */
export const alergenosDeLinea = (linea: string, productos: readonly Producto[]): Alergeno[] =>
  unionVetos(alergenosEscritos(linea), productoDeLinea(linea, productos)?.alergenos);

/**
 * One line of an own recipe ("200 g de pechuga de pollo") as an ingredient. It is linked to a product when
 * its name and its unit leave no doubt; otherwise it stays a free ingredient, which is only text.
 */
export function ingredienteDeLinea(linea: string, productos: readonly Producto[]): Ingrediente {
  const { c, u, nombre, buscado, medido, docena, producto } = leeLinea(linea, productos);
  const libre: Ingrediente = { p: `libre:${linea}`, c, u, libre: linea };
  if (DEL_GRIFO.test(buscado)) return { ...libre, c: 0 };
  if (!producto) {
    const pan = sinBarra(buscado);
    if (u !== 'ud' || pan === buscado) return libre;
    const enGramos = ingredienteDeLinea(`${GRAMOS_BARRA * c} g de ${pan}`, productos);
    return esLibre(enGramos.p) ? libre : enGramos;
  }
  const envasado = u === 'ud' && ES_ENVASE.test(nombre);
  const esOtro = (otro: RegExp) => otro.test(buscado) && !otro.test(sinTildes(producto.nombre));
  if (esOtro(OTRA_COSA) || (envasado && esOtro(ELABORADO))) return libre;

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
    if (envasado) return enlazado(c * (producto.formato || 1));
    const { peso, basico, medida } = producto;
    return peso || basico ? enlazado(c * (peso || medida?.cant || 1)) : libre;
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
