import { sinTildes } from '../formato';
import type { Producto } from '../tipos/comida';

export const enPalabras = (texto: string): string[] => texto.match(/[a-z0-9]+/g) ?? [];

/** A word as written, less "s" and less "es". */
const formas = (palabra: string): string[] =>
  [palabra, palabra.replace(/s$/, ''), palabra.replace(/es$/, '')].filter(forma => forma.length > 1);
/** Singular and plural alike. */
export const mismaPalabra = (a: string, b: string): boolean =>
  a === b || (a[0] === b[0] && formas(a).some(forma => formas(b).includes(forma)));

/** Where some words stand together among others; -1 when they do not. */
const dondeEsta = (texto: string[], tramo: string[]): number =>
  tramo.length
    ? texto.findIndex((_, i) => tramo.every((palabra, j) => mismaPalabra(texto[i + j] ?? '', palabra)))
    : -1;
export const contiene = (texto: string[], tramo: string[]): boolean => dondeEsta(texto, tramo) >= 0;

/** Each name is taken apart once: every repaint looks up all lines of text of the own recipes. */
const deNombre = new Map<string, { texto: string; palabras: string[] }>();
function enTrozos(nombre: string) {
  let suyo = deNombre.get(nombre);
  if (!suyo) {
    const texto = sinTildes(nombre);
    deNombre.set(nombre, (suyo = { texto, palabras: enPalabras(texto) }));
  }
  return suyo;
}

/** What a name means among the products. */
export interface Hallado {
  producto: Producto;
  /** What the text says besides the product's name. */
  delante: string[];
  detras: string[];
}

const ENVASE =
  '(?:(?:bot|lat|tarr|sobr)(?:ec)?(?:it)?[aeo]|paquete|paq\\.?|brick?|bolsa|tarrina|bandeja|caja|botella)s?';
export const ES_ENVASE = new RegExp(`(?<![a-z0-9])(?:${ENVASE}|barras?)(?![a-z0-9])`);
const QUITA_ENVASE = new RegExp(
  `(?<![a-z0-9])${ENVASE}(?![a-z0-9])\\s*(?:(?:grande|mediano|pequeno)s? )?(?:de\\s+)?`,
  'g',
);
const EN_LATA = /(?<![a-z0-9])(?:bot|lat|tarr)(?:it)?[aeo]s?(?![a-z0-9])/;
const FRESCOS = ['verduleria', 'carniceria', 'pescaderia'];
const sinEnvase = (nombre: string): string => nombre.replace(QUITA_ENVASE, '').replace(/\s+/g, ' ').trim();

/**
 * The product of that very name, which may have a size or brackets in it: "Pan de molde 450 g". One's own also comes in
 * whatever package one says.
 */
export function delMismoNombre(nombre: string, productos: readonly Producto[]): Hallado | null {
  const solo = sinEnvase(nombre);
  const producto = productos.find(p => {
    const { texto } = enTrozos(p.nombre);
    return texto === nombre || (p.propio && texto === solo);
  });
  return producto ? { producto, delante: [], detras: [] } : null;
}

/** What is made of something, or for it, is another thing: "pescado" is no stock, nor "pizza" a dough. */
export const OTRA_COSA =
  /^(?:aceite|bebida|caldo|crema|fideos|harina|laminas|leche|masa|menestra|pan|pipas|recambio|salsa|tortillas|tortitas|yogur) de /;
/** Unless it says so, "pavo" is no cold cut, */
const YA_HECHO = / (?:frit|ahumad|texturizad)[oa]s?(?![a-z])| en lonchas/;
/** nor "garbanzos" cooked ones, unless they come in a jar. */
const EN_CONSERVA = / cocid[oa]s?$| en aceite/;
const mismosAlergenos = (a: Producto, b: Producto): boolean => String(a.alergenos) === String(b.alergenos);

/** The product that a name means, or none when that would be a guess. */
export function buscaProducto(nombre: string, productos: readonly Producto[]): Hallado | null {
  if (!EN_LATA.test(nombre)) return buscaEntre(nombre, productos, EN_CONSERVA);
  // Much of what comes in a tin one also buys dry, but no tin holds what one buys fresh.
  const enConserva = productos.filter(({ pasillo }) => pasillo === 'conservas');
  const sinFrescos = productos.filter(({ pasillo }) => !FRESCOS.includes(pasillo));
  return buscaEntre(nombre, enConserva) ?? buscaEntre(nombre, sinFrescos);
}

function buscaEntre(nombre: string, productos: readonly Producto[], salvo?: RegExp): Hallado | null {
  const buscado = sinEnvase(nombre);
  const nombres = productos.map(producto => {
    const { texto, palabras } = enTrozos(producto.nombre);
    return { producto, texto, palabras };
  });
  const pedidas = enPalabras(buscado);
  if (!pedidas.length) return null;

  const igual =
    nombres.find(({ texto }) => texto === nombre) ??
    nombres.find(({ texto }) => texto.replace(/ \(.*/, '') === buscado) ??
    nombres.find(({ palabras }) => palabras.length === pedidas.length && contiene(palabras, pedidas));
  if (igual) return { producto: igual.producto, delante: [], detras: [] };

  const largo = (a: { texto: string }, b: { texto: string }) => b.texto.length - a.texto.length;
  const [dentro] = nombres.filter(({ palabras }) => contiene(pedidas, palabras)).sort(largo);
  if (dentro) {
    const donde = dondeEsta(pedidas, dentro.palabras);
    return {
      producto: dentro.producto,
      delante: pedidas.slice(0, donde),
      detras: pedidas.slice(donde + dentro.palabras.length),
    };
  }

  // "Atún" may be "Bonito o atún fresco".
  const [corto, siguiente] = nombres
    .filter(({ texto, palabras }) => {
      const donde = dondeEsta(palabras, pedidas);
      return donde === 0 || (donde > 0 && !OTRA_COSA.test(texto));
    })
    .filter(({ texto }) => (YA_HECHO.test(nombre) || !YA_HECHO.test(texto)) && !salvo?.test(texto))
    .sort(largo)
    .reverse();
  const seSabe =
    !!corto &&
    (!siguiente ||
      (corto.texto.length < siguiente.texto.length && mismosAlergenos(corto.producto, siguiente.producto)));
  return seSabe ? { producto: corto.producto, delante: [], detras: [] } : null;
}

/** How big, how ripe or how cut something is changes nothing of what one buys. */
const COMO_ESTA = new RegExp(
  `^(?:${[
    'del?|al?|en|con|sin|y|e|o|muy|bien|mas|menos|buen|el|l[ao]s?|un|su|algo|recien|[clms]|xl|extra|virgen',
    'grande|pequen|median|gord|fin|madur|fresc|tiern|nuev|fri|tibi|templad|caliente|enter|limpi|natural|camper|dur|crud|suave',
    '(?:pel|pic|troce|cort|lamin|rall|lav|machac|desmenuz|filete|desgran|tamiz|vaci|remoj|semidesnat|desnat)ad',
    '(?:bat|exprim|escurr|derret|fund|part|molid)id|abiert|juliana|brunoise|tira|dado|cubo|cuadr|tac|taqu|rodaja|trozo|cuarto|mitad|gajo|lamina|loncha|anilla',
    'piel|hueso|pepita|semilla|corteza|tallo|germen|espina|grasa|gusto|opcional|necesari|cantidad|abundan(?:cia|te)|suficiente|morad|trigo',
    'temperatura|ambiente|pomada|tamano|talla|numero|n|\\d',
  ].join('|')})(?:it)?[aeo]?s?$`,
);
/** Staples come ground, and of one usual kind. */
const DE_DESPENSA = /^(?:molid[oa]|polvo|dulce|vera|marina|jerez|vino|hebras|comun)$/;
/** One fries an onion or boils an egg oneself, but three hundred grams of cooked rice are a hundred of rice. */
const COCINADO = /^(?!deshidrat|confit|ahum|embuch)[a-z]+[ai]d[oa]s?$/;
/** Tinned fish comes in oil. */
const EN_ACEITE = /^(?:aceite|oliva|girasol|vegetal)$/;
/** One buys the whole lemon for its juice, */
const DE_ENTERO = /^(?:zumo|jugo|piel|cascara|ralladura|corteza|queso|del?|el|la|un[ao]?s?)$/;
/** and the egg for its yolk; */
const DE_HUEVO = /^(?:yema|clara)s?$/;
/** by weight a slice is as good as the whole. */
const CORTE = /^(?:filete|lomo|loncha|taco|taquito|tira|rodaja|trozo|dado|hebra)s?$/;

/** Whether a text says only how something is: "en tiras", "picada". */
export const soloComoEsta = (texto: string): boolean =>
  enPalabras(texto).every(palabra => COMO_ESTA.test(palabra));

/** Whether a text says nothing but its product, by pieces or by weight. */
export const nadaMas = ({ producto, delante, detras }: Hallado, porPiezas: boolean): boolean =>
  delante.every(
    palabra =>
      DE_ENTERO.test(palabra) ||
      (porPiezas && DE_HUEVO.test(palabra)) ||
      ((!porPiezas || producto.basico) && CORTE.test(palabra)),
  ) &&
  detras.every(
    palabra =>
      COMO_ESTA.test(palabra) ||
      (producto.basico && DE_DESPENSA.test(palabra)) ||
      (producto.pasillo === 'conservas' && EN_ACEITE.test(palabra)) ||
      (producto.pasillo === 'congelados' && palabra.startsWith('congelad')) ||
      (porPiezas && COCINADO.test(palabra)),
  );

/** One word more is its kind or its brand: "arroz bomba". What was done to it makes another thing: "tomates secos". */
const CLASE = /^(?![a-z]*(?:[ai]d|sec|frit|rellen|vegan)[oa]s?$)[a-z]{3,}$/;
export const esSuClase = ({ delante, detras: [clase = '', ...resto] }: Hallado): boolean =>
  !delante.length && CLASE.test(clase) && resto.every(palabra => COMO_ESTA.test(palabra));
