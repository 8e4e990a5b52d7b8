import { type Acciones, type Ctx, cerrarHoja, D, guardar, invalidar, S, toast } from '../../../cascara';
import { cuando, losDias } from '../../../nucleo/fechas';
import type { AjusteCompra } from '../../../nucleo/tipos/compra';
import { hojaDiaCompra } from '../ajustes';
import { desdePlan, pasarALaCompra, pasarLoDeAntes } from '../alcance';
import { ajusteCompra, compraDeSiempre, tiendasActivas } from '../servicios';

function ajustar(cambio: Partial<AjusteCompra>) {
  S.perfil.compra = { ...ajusteCompra(), ...cambio };
  guardar();
}

function cambiarDia({ n }: Ctx) {
  const dia = n === 'lista' || n === 'sesion' ? n : Number(n);
  ajustar({ dia });
  invalidar('aj-compra', 'comida', 'hoy', 'compra');
  toast(dia === 'lista' ? 'La compra, cuando hagas la lista' : 'Rehaz la semana para que lo tenga en cuenta');
}

function cambiarProxima({ iso = '' }: Ctx) {
  ajustar({ proxima: iso, enVezDe: iso && compraDeSiempre() });
  cerrarHoja();
  invalidar('comida', 'hoy', 'compra');
  toast(`La compra, ${iso ? cuando(iso) : 'el día de siempre'}`, {
    boton: { accion: 'rehacer-menu', texto: 'Rehacer el menú' },
  });
}

const TOAST_FRESCO = { no: 'Todo de una vez', auto: 'Fresco cuando haga falta' } as const;

function cambiarFresco({ n }: Ctx) {
  const fresco = n === 'auto' || n === 'no' ? n : Number(n);
  ajustar({ fresco });
  invalidar('aj-compra');
  toast(typeof fresco === 'number' ? `Fresco ${losDias(fresco)}` : TOAST_FRESCO[fresco]);
}

function cambiarTienda({ id = '' }: Ctx) {
  const activas = tiendasActivas();
  const apaga = activas.includes(id);
  if (apaga && activas.length === 1) {
    toast('Deja al menos un supermercado');
    return;
  }
  // In the order of the table, whatever the order of the taps.
  S.tiendas = D.tiendas.tiendas.map(t => t.id).filter(una => (una === id ? !apaga : activas.includes(una)));
  guardar();
  invalidar('aj-compra', 'ajustes', 'compra');
}

export const accionesAjustes: Acciones = {
  'compra-desde-plan': desdePlan,
  'compra-alcance': ({ n, d }) => {
    cerrarHoja();
    pasarALaCompra(Number(n) || 1, Number(d) || 0);
  },
  'compra-antes': pasarLoDeAntes,
  'compra-dia': cambiarDia,
  'compra-dia-hoja': hojaDiaCompra,
  'compra-proxima': cambiarProxima,
  'fresco-dia': cambiarFresco,
  tienda: cambiarTienda,
};
