import {
  type Acciones,
  type Ctx,
  cerrarHoja,
  D,
  escrito,
  grave,
  mutar,
  numeroDe,
  S,
  toast,
} from '../../cascara';
import { tiendaEnlace } from '../../nucleo/compra/compra';
import { aCents } from '../../nucleo/dinero/finanzas';
import { hoyISO } from '../../nucleo/fechas';
import { idNuevo } from '../../nucleo/ids';
import type { Antojo } from '../../nucleo/tipos/compra';
import { centimos } from '../../nucleo/tipos/dinero';
import { lineaAMano } from '../compra/servicios';
import { hojaAntojo } from './antojos';

const conDeshacer = { conDeshacer: true };
const antojoDe = (id: string | undefined): Antojo | undefined => S.antojos.find(a => a.id === id);

function guardarAntojo() {
  const nombre = escrito('an-nombre');
  if (!nombre) return grave('Ponle un nombre', 'an-nombre');
  const viejo = antojoDe(escrito('an-id'));
  const cents = centimos(Math.max(0, aCents(numeroDe('an-precio'))));
  const datos = {
    nombre,
    nota: escrito('an-nota'),
    cents,
    enlace: escrito('an-enlace'),
    ...(cents > 0 && {
      precioDesde: (viejo?.cents === cents && viejo.precioDesde) || hoyISO(),
    }),
  };
  mutar(viejo ? 'editar el antojo' : 'añadir un antojo', ['antojos'], ['compra'], () => {
    if (viejo) Object.assign(viejo, datos);
    else S.antojos.push({ id: idNuevo('an'), iso: hoyISO(), comprado: false, ...datos });
  });
  cerrarHoja();
  toast(viejo ? 'Guardado' : `${nombre}: apuntado`, conDeshacer);
}

function quitar({ id }: Ctx) {
  mutar('quitar el antojo', ['antojos'], ['compra'], () => {
    S.antojos = S.antojos.filter(a => a.id !== id);
  });
  cerrarHoja();
  toast('Quitado', conDeshacer);
}

const archivar = (comprado: boolean, etiqueta: string, dicho: string) => (ctx: Ctx) => {
  const antojo = antojoDe(ctx.id);
  if (!antojo) return;
  mutar(etiqueta, ['antojos'], ['compra'], () => {
    antojo.comprado = comprado;
  });
  toast(`${antojo.nombre}: ${dicho}`, conDeshacer);
};

/** Buying it is a step of its own: it stays among the wishes. */
function aLaCompra({ id }: Ctx) {
  const antojo = antojoDe(id);
  if (!antojo) return;
  const linea = lineaAMano(antojo.nombre);
  const tienda = tiendaEnlace(antojo.enlace, D.tiendas.tiendas) ?? linea.tienda;
  mutar('pasarlo a la compra', ['compra'], ['compra', 'cabecera'], () => S.compra.push({ ...linea, tienda }));
  toast(`${antojo.nombre}: en la lista de la compra`, conDeshacer);
}

export const acciones: Acciones = {
  'antojo-nuevo': () => hojaAntojo(),
  'antojo-ver': ({ id }) => hojaAntojo(id),
  'antojo-guardar': guardarAntojo,
  'antojo-quitar': quitar,
  'antojo-comprado': archivar(true, 'marcarlo comprado', 'a los ya comprados'),
  'antojo-volver': archivar(false, 'devolverlo a la lista', 'otra vez en la lista'),
  'antojo-a-compra': aLaCompra,
};
