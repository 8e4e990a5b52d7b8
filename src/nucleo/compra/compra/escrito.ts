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

/**
 * The product that someone means by what they typed, or none. Among several, the one whose name begins with
 * it, and the shortest.
 */
export function productoEscrito(texto: string, productos: readonly Producto[]): Producto | undefined {
  const escrito = sinTildes(texto).trim();
  const exacto = productos.find(({ nombre }) => sinTildes(nombre) === escrito);
  const escritas = enPalabras(escrito);
  if (exacto || !escritas.length) return exacto;
  const nombres = productos.map(producto => ({
    producto,
    palabras: enPalabras(sinTildes(producto.nombre.replace(/\(.*\)/, ''))),
  }));
  for (const es of MODOS) {
    const [mejor] = nombres
      .filter(({ palabras }) => escritas.every(escrita => palabras.some(palabra => es(escrita, palabra))))
      .map(({ producto, palabras }) => ({
        producto,
        puntos: palabras.length + (es(escritas[0]!, palabras[0]!) ? 0 : 100),
      }))
      .sort((a, b) => a.puntos - b.puntos);
    if (mejor) return mejor.producto;
  }
  return undefined;
}

export interface Pedido {
  producto: Producto;
  cant: number;
}

/**
 * What someone asks for by what they typed: a product and how much of it, one package where they do not say. None
 * when either is in doubt: the text itself says it best.
 */
export function pedidoEscrito(texto: string, productos: readonly Producto[]): Pedido | undefined {
  const llano = productoEscrito(texto, productos);
  if (llano) return { producto: llano, cant: llano.formato || 1 };
  const nombre = nombreDeLinea(texto);
  const producto = productoEscrito(nombre, productos) ?? productoEscrito(sinBarra(nombre), productos);
  if (!producto) return undefined;
  // "3 leches" are three cartons, and "2 aceites" two bottles: only a recipe means spoonfuls.
  const { unidad, formato, peso = unidad === 'ud' ? undefined : formato } = producto;
  const { p, c } = ingredienteDeLinea(texto, [{ ...producto, peso }]);
  return p === producto.id ? { producto, cant: c } : undefined;
}

/** A comma within a number parts nothing. */
const Y_OTRA = /\s*(?:(?<!\d),|,(?!\d)|;)\s*(?:[ye]\s+)?|\s+[ye]\s+/i;

/** Whether a name begins with what was typed, or tells what it is of: "pollo" of "Pechuga de pollo". */
function loNombra(texto: string, { nombre }: Producto): boolean {
  const [escrita = ''] = enPalabras(sinTildes(sinBarra(nombreDeLinea(texto))));
  const palabras = enPalabras(sinTildes(nombre));
  return palabras.some((palabra, i) => (!i || palabras[i - 1] === 'de') && mismaPalabra(escrita, palabra));
}

/**
 * The products of "leche, huevos y pan". None unless each piece is one by its own name: "pan de molde, integral" is one
 * thing, whatever else is wholemeal.
 */
export function pedidosEscritos(texto: string, productos: readonly Producto[]): Pedido[] {
  const uno = pedidoEscrito(texto, productos);
  if (uno) return [uno];
  const trozos = texto.split(Y_OTRA).filter(Boolean);
  const pedidos = trozos.flatMap(trozo => {
    const pedido = pedidoEscrito(trozo, productos);
    return pedido && loNombra(trozo, pedido.producto) ? pedido : [];
  });
  return pedidos.length === trozos.length ? pedidos : [];
}
