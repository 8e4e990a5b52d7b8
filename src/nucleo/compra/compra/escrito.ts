import { enPalabras, ingredienteDeLinea, mismaPalabra, nombreDeLinea } from '../../comida/ingredientes';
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

/**
 * What someone asks for by what they typed: a product and how much of it, one package where they do not say. None
 * when either is in doubt: the text itself says it best.
 */
export function pedidoEscrito(
  texto: string,
  productos: readonly Producto[],
): { producto: Producto; cant: number } | undefined {
  const llano = productoEscrito(texto, productos);
  if (llano) return { producto: llano, cant: llano.formato || 1 };
  const producto = productoEscrito(nombreDeLinea(texto), productos);
  if (!producto) return undefined;
  const { p, c, u } = ingredienteDeLinea(texto, [producto]);
  if (p === producto.id) return { producto, cant: c };
  // "3 leches" are three cartons.
  return u === 'ud' ? { producto, cant: c * (producto.formato || 1) } : undefined;
}
