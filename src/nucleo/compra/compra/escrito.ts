import { enPalabras, mismaPalabra, OTRA_COSA } from '../../comida/queProducto';
import { sinTildes } from '../../formato';
import type { Producto } from '../../tipos/comida';

/** Whether a typed word is one of a name, in one of these ways: the surer ones first. */
const MODOS: readonly ((escrita: string, palabra: string) => boolean)[] = [
  mismaPalabra,
  (escrita, palabra) => mismaPalabra(escrita, palabra) || (escrita.length > 2 && palabra.startsWith(escrita)),
];

/**
 * The product that someone means by what they typed, or none. Among several, the one whose name begins with
 * it, and the shortest; of "garbanzos", cooked or dry, what the catalogue's `id` calls just so.
 */
export function productoEscrito(texto: string, productos: readonly Producto[]): Producto | undefined {
  const escrito = sinTildes(texto).trim();
  const exacto = productos.find(({ nombre }) => sinTildes(nombre) === escrito);
  const escritas = enPalabras(escrito);
  // "Pollo, jamón" are two things, and no product: "jamoncitos de pollo" is neither of them.
  if (exacto || !escritas.length || escrito.includes(',')) return exacto;
  const nombres = productos.map(producto => {
    const nombre = sinTildes(producto.nombre.replace(/\(.*\)/, ''));
    return { producto, palabras: enPalabras(nombre), otraCosa: OTRA_COSA.test(nombre) };
  });
  for (const es of MODOS) {
    const [mejor] = nombres
      .filter(({ palabras }) => escritas.every(escrita => palabras.some(palabra => es(escrita, palabra))))
      .map(nombre => ({ ...nombre, empieza: es(escritas[0]!, nombre.palabras[0]!) }))
      .filter(({ empieza, otraCosa }) => empieza || !otraCosa)
      .sort(
        (a, b) =>
          Number(b.empieza) - Number(a.empieza) ||
          a.palabras.length - b.palabras.length ||
          Number(mismaPalabra(b.producto.id, escrito)) - Number(mismaPalabra(a.producto.id, escrito)),
      );
    if (mejor) return mejor.producto;
  }
  return undefined;
}
