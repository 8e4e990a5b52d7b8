import { fila, lista, productos } from '../../cascara';
import { textoPaquete } from '../../nucleo/compra/compra';
import { esc } from '../../nucleo/formato';
import { type Html, html } from '../../nucleo/html';
import type { Producto } from '../../nucleo/tipos/comida';

/** Every product, to say which one something is; those that resemble it most go first. */
export function listaProductos(parecidos: readonly Producto[], tap: (id: string) => Html): Html {
  const cerca = new Set(parecidos.map(({ id }) => id));
  const resto = productos()
    .filter(({ id }) => !cerca.has(id))
    .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es'));
  const filas = (unos: readonly Producto[]) =>
    lista(
      unos.map(p =>
        fila(esc(p.nombre), { tap: tap(p.id), fin: html`<small>${esc(textoPaquete(p))}</small>` }),
      ),
    );
  return cerca.size
    ? html`
      <h3 class="grupo">Lo más parecido</h3>
      ${filas(parecidos)}
      <h3 class="grupo">Todo lo demás</h3>
      ${filas(resto)}
    `
    : filas(resto);
}
