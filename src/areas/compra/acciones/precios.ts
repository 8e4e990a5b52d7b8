import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  grave,
  guardar,
  invalidar,
  numeroDe,
  producto,
  S,
  V,
} from '../../../cascara';
import { redondeoA } from '../../../nucleo/redondeo';
import { hojaPrecio, revisarPrecios } from '../precios';
import { apuntarPrecio, precioPara, tiendaPara } from '../servicios';

function guardarPrecio({ id = '' }: Ctx) {
  const euros = redondeoA(numeroDe('precio-euros', { puntoDecimal: true }) ?? 0, 2);
  const tienda = $<HTMLSelectElement>('#precio-tienda')?.value || tiendaPara(producto(id).tienda);
  if (!(euros > 0)) return grave('Ese precio no vale', 'precio-euros');
  apuntarPrecio(id, euros, tienda);
  terminar();
  if (V.revision) revisarPrecios();
}

function olvidarPrecio({ id = '' }: Ctx) {
  delete S.precios[id];
  terminar();
}

function terminar() {
  guardar();
  cerrarHoja();
  invalidar('compra', 'cabecera');
}

/** The price is still right: from today it is the user's own. */
function precioVale({ id = '' }: Ctx) {
  const precio = precioPara(id);
  if (precio) {
    const tienda = precio.mio ? precio.tienda : tiendaPara(producto(id).tienda);
    apuntarPrecio(id, precio.precio, tienda ?? null);
    guardar();
  }
  revisarPrecios();
}

export const accionesPrecios: Acciones = {
  'poner-precio': ({ id = '' }) => hojaPrecio(id),
  'guardar-precio': guardarPrecio,
  'olvidar-precio': olvidarPrecio,
  'precio-vale': precioVale,
  'revisar-precios': () => {
    V.revision = true;
    revisarPrecios();
  },
  'fin-revision': () => {
    V.revision = false;
    cerrarHoja();
    invalidar('compra');
  },
};
