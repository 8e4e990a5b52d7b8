import {
  $,
  type Acciones,
  type Ctx,
  cerrarHoja,
  grave,
  guardar,
  invalidar,
  mutar,
  numeroDe,
  producto,
  recordar,
  S,
  seguro,
  toast,
} from '../../cascara';
import { deAntes } from '../../nucleo/compra/compra';
import { pasoDe, textoQueda } from '../../nucleo/compra/despensa';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import { diaQueUsa } from '../comida/servicios';
import { lineaAMano, productoEscrito } from '../compra/servicios';
import { ajustarDespensa, fecharDespensa, llegaACasa, ponerEnDespensa } from './estado';
import { hojaCuantoQueda, hojaFechar, hojaGastar } from './hojas';
import {
  borrarProducto,
  guardarAlergenos,
  guardarProductoNuevo,
  hojaAlergenos,
  hojaProductoNuevo,
  marcas,
} from './producto';

const SECCIONES = ['compra', 'cabecera', 'hoy'] as const;
const conDeshacer = { conDeshacer: true };

function anadir() {
  const campo = $<HTMLInputElement>('#add-despensa');
  const texto = campo?.value.trim();
  if (!campo || !texto) {
    campo?.focus();
    return;
  }
  campo.value = '';
  const prod = productoEscrito(texto);
  if (!prod) {
    hojaProductoNuevo(texto);
    return;
  }
  mutar(`«${prod.nombre}» en la despensa`, ['despensa'], SECCIONES, () =>
    llegaACasa(prod.id, prod.formato || 1, { comprado: false }),
  );
  toast(`${prod.nombre}: un paquete más en casa`, conDeshacer);
}

/** One natural step more or less. */
function mueve(id: string, sentido: 1 | -1): number {
  const queda = ajustarDespensa(id, sentido * pasoDe(producto(id)));
  invalidar(...SECCIONES);
  return queda;
}

function menos({ id = '' }: Ctx) {
  const prod = producto(id);
  const queda = mueve(id, -1);
  const iso = queda ? null : diaQueUsa(id);
  if (iso)
    toast(`Te has quedado sin ${prod.nombre || 'eso'}`, {
      boton: { accion: 'rehacer-dia', texto: 'Rehacer ese día', iso },
    });
}

function ponerCantidad(id: string, cantidad: number) {
  const prod = producto(id);
  const queda = mutar('la cantidad', ['despensa'], [...SECCIONES, 'comida'], () =>
    ponerEnDespensa(id, cantidad),
  );
  cerrarHoja();
  toast(`${prod.nombre}: ${queda ? textoQueda(queda, prod) : 'se ha acabado'}`, conDeshacer);
}

/** Empty means that there is none. */
const guardarCantidad = ({ id = '' }: Ctx) => ponerCantidad(id, Math.max(0, numeroDe('cq-cant') ?? 0));

function fechar(id: string, fecha: string | null) {
  fecharDespensa(id, fecha);
  cerrarHoja();
  invalidar('compra', 'hoy');
  toast(fecha ? `${producto(id).nombre}, apuntado` : 'Fecha quitada; vuelve a contar el catálogo');
}

function fecharEscrita({ id = '' }: Ctx) {
  const fecha = $<HTMLInputElement>('#cad-fecha')?.value;
  if (fecha) fechar(id, fecha);
  else grave('Pon una fecha o elige uno de los atajos', 'cad-fecha');
}

/** The doubt was right: there is none left, and it must be bought. */
function seAcabo({ id = '' }: Ctx) {
  const prod = producto(id);
  mutar(`«${prod.nombre}» a cero`, ['despensa', 'compra', 'despensaFalto'], SECCIONES, () => {
    delete S.despensa[id];
    if (!S.compra.some(linea => linea.p === id && !deAntes(linea, hoyISO()))) S.compra.push(lineaAMano(prod));
    delete S.despensaFalto[id];
  });
  toast(`${prod.nombre}: a cero y a la lista`, conDeshacer);
}

function quedaAlgo({ id = '' }: Ctx) {
  mutar('la duda de la despensa', ['despensaFalto'], ['compra'], () => {
    delete S.despensaFalto[id];
  });
  hojaCuantoQueda(id);
}

function vaciar({ b }: Ctx) {
  if (!Object.keys(S.despensa).length || !seguro(b, 'Toca otra vez para vaciarla')) return;
  recordar('vaciar la despensa', ['despensa'], SECCIONES);
  S.despensa = {};
  guardar();
  invalidar(...SECCIONES);
  toast('Despensa vacía', conDeshacer);
}

export const acciones: Acciones = {
  'add-despensa': anadir,
  'despensa-mas': ({ id = '' }) => mueve(id, 1),
  'despensa-menos': menos,
  'cuanto-queda': ({ id = '' }) => hojaCuantoQueda(id),
  'poner-cantidad': ({ id = '', b }) => ponerCantidad(id, Number(b.dataset.cant) || 0),
  'guardar-cantidad': guardarCantidad,
  fechar: ({ id = '' }) => hojaFechar(id),
  'fechar-en': ({ id = '', n }) => fechar(id, sumaDias(hoyISO(), Number(n) || 0)),
  'fechar-ok': fecharEscrita,
  'fechar-quitar': ({ id = '' }) => fechar(id, null),
  'falto-gastado': seAcabo,
  'falto-queda': quedaAlgo,
  'gastar-esto': ({ id = '' }) => hojaGastar(id),
  'vaciar-despensa': vaciar,
  'nuevo-producto': () => hojaProductoNuevo(),
  'editar-producto': ({ id }) => hojaProductoNuevo('', id),
  'guardar-producto': guardarProductoNuevo,
  'borrar-producto': borrarProducto,
  ...marcas,
  'revisar-alergenos': ({ id = '' }) => hojaAlergenos(id),
  'guardar-alergenos': guardarAlergenos,
};
