import {
  boton,
  botonGuardar,
  campoLista,
  campoNumero,
  fila,
  hoja,
  lista,
  producto,
  productos,
  S,
  toque,
} from '../../cascara';
import { textoPaquete } from '../../nucleo/compra/compra';
import { masViejos, type PrecioViejo } from '../../nucleo/compra/precios';
import { fechaClara, hoyISO } from '../../nucleo/fechas';
import { cuantos, esc } from '../../nucleo/formato';
import { html } from '../../nucleo/html';
import { botonPrecio, enlaceABuscar } from './linea';
import {
  eur,
  fuentesPrecio,
  masBarataDe,
  nombreTienda,
  precioPara,
  tiendaPara,
  tiendasActivas,
} from './servicios';

function dedonde(id: string): string {
  const precio = precioPara(id);
  if (!precio) return 'Todavía no hay precio para esto.';
  const que = precio.mio
    ? 'Lo pusiste tú'
    : `Orientativo de Mercadona${precio.nombre ? ` («${precio.nombre}»)` : ''}`;
  return `${que}${precio.desde ? `, del ${fechaClara(precio.desde)}` : ', sin fecha'}.`;
}

/** The price of a product and where it costs that. */
export function hojaPrecio(id: string) {
  const prod = producto(id);
  const precio = precioPara(id);
  const barata = masBarataDe(id);
  const elegida = (precio?.mio && precio.tienda) || tiendaPara(prod.tienda);
  const tiendas = [...new Set([...tiendasActivas(), elegida])];
  hoja(
    `Precio de ${prod.nombre}`,
    dedonde(id),
    html`
      <div class="campos">
        ${campoNumero({ id: 'precio-euros', etiqueta: 'Lo que cuesta', valor: precio?.precio, unidad: '€', decimales: 2, ejemplo: '0,00' })}
        ${campoLista(
          'precio-tienda',
          'Dónde',
          tiendas.map(tienda => [tienda, nombreTienda(tienda)]),
          elegida,
        )}
      </div>
      <p class="hint">
        Por ${esc(textoPaquete(prod))}, que es como lo cuenta la app. El último precio es el que estima la lista; guardando el de otro súper se puede comparar.
      </p>
      ${
        barata &&
        html`
          <p class="hint">
            <b>${esc(nombreTienda(barata.tienda))}</b> está ${eur(barata.ahorro)} más barato que ${esc(nombreTienda(barata.contra))}.
          </p>
        `
      }
      ${
        precio?.mio &&
        boton('Volver al orientativo', toque('olvidar-precio', { id }), { clase: 'ghost ancho' })
      }
      ${botonGuardar(toque('guardar-precio', { id }))}
    `,
  );
}

function filaRevision({ id, precio, mio, dias }: PrecioViejo) {
  const prod = producto(id);
  const edad = Number.isFinite(dias)
    ? dias > 0
      ? `de hace ${cuantos(dias, 'día', 'días')}`
      : 'de hoy'
    : 'sin precio';
  return fila(esc(prod.nombre), {
    detalle: html`${esc(textoPaquete(prod))} · ${esc(edad)}${mio && esc(', tuyo')}`,
    mandos: html`
      ${enlaceABuscar(prod, `Buscar ${prod.nombre}`)}
      ${botonPrecio(id)}
      ${
        precio === null
          ? html`<span class="btn-ico"></span>`
          : html`
            <button
              type="button"
              class="btn-ico"
              role="checkbox"
              aria-checked="false"
              ${toque('precio-vale', { id })}
              aria-label="El precio de ${esc(prod.nombre)} sigue bien"
            >
              <i class="casilla"></i>
            </button>
          `
      }
    `,
  });
}

/** The prices that most need a look: of what is pending on the list, else of everything. */
export function revisarPrecios() {
  const pendientes = [...new Set(S.compra.flatMap(l => (l.p && !l.hecho ? l.p : [])))];
  const ids = pendientes.length ? pendientes : productos().map(p => p.id);
  hoja(
    'Revisar precios',
    'Los más viejos primero. Toca el precio para corregirlo, o el botón de al lado si sigue bien. Al lado tienes el buscador del súper.',
    html`
      ${lista(masViejos(ids, { ...fuentesPrecio(), hoy: hoyISO() }).map(filaRevision))}
      ${botonGuardar(toque('fin-revision'), 'Ya está')}
    `,
  );
}
