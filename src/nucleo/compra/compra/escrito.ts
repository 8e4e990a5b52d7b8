import {
  enPalabras,
  ingredienteDeLinea,
  mismaPalabra,
  nombreDeLinea,
  sinBarra,
} from '../../comida/ingredientes';
import { sinTildes } from '../../formato';
import type { Producto } from '../../tipos/comida';

/** Whether a typed word is one of a name, in one of these ways: the surer ones first. */
const MODOS: readonly ((escrita: string, palabra: string) => boolean)[] = [
  mismaPalabra,
  (escrita, palabra) => mismaPalabra(escrita, palabra) || (escrita.length > 2 && palabra.startsWith(escrita)),
];

/** What is made of something, or for it, is another thing: "pescado" is no stock, nor "pizza" a dough. */
const OTRA_COSA = /^(?:bebida|caldo|crema|harina|laminas|leche|masa|menestra|pan|recambio|salsa) de /;

/**
 * The product that someone means by what they typed, or none. Among several, the one whose name begins with
 * it, and the shortest.
 */
export function productoEscrito(texto: string, productos: readonly Producto[]): Producto | undefined {
  const escrito = sinTildes(texto).trim();
  const exacto = productos.find(({ nombre }) => sinTildes(nombre) === escrito);
  const escritas = enPalabras(escrito);
  if (exacto || !escritas.length) return exacto;
  const nombres = productos.map(producto => {
    const nombre = sinTildes(producto.nombre.replace(/\(.*\)/, ''));
    return { producto, palabras: enPalabras(nombre), otraCosa: OTRA_COSA.test(nombre) };
  });
  for (const es of MODOS) {
    const [mejor] = nombres
      .filter(({ palabras }) => escritas.every(escrita => palabras.some(palabra => es(escrita, palabra))))
      .map(nombre => ({ ...nombre, empieza: es(escritas[0]!, nombre.palabras[0]!) }))
      .filter(({ empieza, otraCosa }) => empieza || !otraCosa)
      .sort((a, b) => Number(b.empieza) - Number(a.empieza) || a.palabras.length - b.palabras.length);
    if (mejor) return mejor.producto;
  }
  return undefined;
}

export interface Pedido {
  producto: Producto;
  cant: number;
}

/** What a shop sells as one. */
const PAQUETE = /(?<!\p{L})(?:bandeja|caja|cart[oó]n|cartone|malla|pack|paquete|tarrina)s? (?:de )?/iu;
/** "Leche x2", "2 x leche", "patatas (2 kg)" and "un cartón de huevos", as a recipe would say them. */
const comoEnReceta = (texto: string): string =>
  texto
    .trim()
    .replace(/^(\d+) ?x /i, '$1 ')
    .replace(/ (?:x ?(\d+)|\((.+)\))$/i, ' $1$2')
    .replace(PAQUETE, 'paquete de ');
/** What it is that someone asks for, without how much of it. */
const nombreEscrito = (texto: string): string => nombreDeLinea(comoEnReceta(texto));

/** From so many litres on a package is several bottles, and whoever asks for two may mean those. */
const VARIAS_BOTELLAS = 5000;
const EN_LITROS = /(?:\d| )l(?:itros?)?(?![a-z])/i;

/**
 * What someone asks for by what they typed: a product and how much of it, one package where they do not say. None
 * when either is in doubt: the text itself says it best.
 */
export function pedidoEscrito(texto: string, productos: readonly Producto[]): Pedido | undefined {
  const llano = productoEscrito(texto, productos);
  if (llano) return { producto: llano, cant: llano.formato || 1 };
  const linea = comoEnReceta(texto);
  const nombre = nombreEscrito(texto);
  const producto = productoEscrito(nombre, productos) ?? productoEscrito(sinBarra(nombre), productos);
  if (!producto) return undefined;
  // "3 leches" are three cartons, and "2 aceites" two bottles: only a recipe means spoonfuls.
  const { unidad, formato = 1, peso = unidad === 'ud' ? undefined : formato } = producto;
  const porPaquetes = unidad === 'ud' && PAQUETE.test(texto);
  // Nobody knows how many lemons a net holds.
  if (porPaquetes && formato === 1) return undefined;
  if (unidad === 'ml' && formato >= VARIAS_BOTELLAS && !EN_LITROS.test(linea)) return undefined;
  const { p, c } = ingredienteDeLinea(linea, [{ ...producto, peso, unidad: porPaquetes ? 'g' : unidad }]);
  return p === producto.id ? { producto, cant: c } : undefined;
}

/** A comma within a number parts nothing. */
const Y_OTRA = /\s*(?:(?<!\d),|,(?!\d)|;)\s*(?:[ye]\s+)?|\s+[ye]\s+/i;

/** Whether a name begins with what was typed, or tells what it is of: "pollo" of "Pechuga de pollo". */
function loNombra(texto: string, { nombre }: Producto): boolean {
  const [escrita = ''] = enPalabras(sinTildes(sinBarra(nombreEscrito(texto))));
  const palabras = enPalabras(sinTildes(nombre));
  return palabras.some((palabra, i) => (!i || palabras[i - 1] === 'de') && mismaPalabra(escrita, palabra));
}

/** What a name says of a thing may go on after the comma: "helado de vainilla, fresa y limón". */
const SIGUE = /\s(?:de|con|para|sin)\s/i;

/**
 * The things of "leche, huevos y cerveza": products and, among them, names that are none. Nothing unless it is plain that
 * they are several: "pan de molde, integral" is one thing, whatever else is wholemeal.
 */
export function pedidosEscritos(texto: string, productos: readonly Producto[]): (Pedido | string)[] {
  const uno = pedidoEscrito(texto, productos);
  if (uno) return [uno];
  const cosas = texto
    .split(Y_OTRA)
    .filter(Boolean)
    .map(trozo => {
      const pedido = pedidoEscrito(trozo, productos);
      return pedido && loNombra(trozo, pedido.producto) ? pedido : trozo.trim();
    });
  const productosDichos = cosas.filter(cosa => typeof cosa !== 'string').length;
  const sonVarias = cosas.length > 2 || productosDichos > 1;
  const sigue = (cosa: Pedido | string) => typeof cosa === 'string' && SIGUE.test(nombreEscrito(cosa));
  return sonVarias && !cosas.slice(0, -1).some(sigue) ? cosas : [];
}
