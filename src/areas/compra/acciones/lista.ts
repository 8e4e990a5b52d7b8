import {
  $,
  type Acciones,
  type Ctx,
  compartirTexto,
  copiar,
  invalidar,
  mutar,
  producto,
  recordar,
  S,
  toast,
  V,
} from '../../../cascara';
import { buscaLinea, claveDeLinea, paquetesDeLinea } from '../../../nucleo/compra/compra';
import { cuantos } from '../../../nucleo/formato';
import type { LineaCompra } from '../../../nucleo/tipos/compra';
import { llegaACasa } from '../../despensa/servicios';
import { dondeSaleMejor } from '../linea';
import { listaEnTexto } from '../lista';
import {
  CLAVES_COMPRA,
  cerrarCompradas,
  destelloLinea,
  lineaAMano,
  lineaEscrita,
  marcarCompra,
  nombreTienda,
  tiendaPara,
} from '../servicios';

/** The line that a control belongs to. */
const lineaDe = ({ id = '', iso, k }: Ctx) => buscaLinea(S.compra, id, iso, Number(k) || 0);
const pendienteDe = (ctx: Ctx) => {
  const linea = lineaDe(ctx);
  return linea && !linea.hecho ? linea : undefined;
};
const conDeshacer = { conDeshacer: true };

function anadir() {
  const campo = $<HTMLInputElement>('#add-compra');
  const texto = campo?.value.trim();
  if (!campo || !texto) {
    campo?.focus();
    return;
  }
  const linea = lineaEscrita(texto);
  const { nombre } = linea;
  mutar(`«${nombre}» a la lista`, ['compra'], ['compra', 'cabecera', 'hoy'], () => S.compra.push(linea));
  campo.value = '';
  toast(`${nombre}, a la lista`, conDeshacer);
}

function reponer({ id = '' }: Ctx) {
  const prod = producto(id);
  mutar(`«${prod.nombre}» a la lista`, ['compra'], ['compra', 'cabecera'], () =>
    S.compra.push(lineaAMano(prod)),
  );
  toast(`${prod.nombre}, a la lista`, conDeshacer);
}

function noRepongo({ id = '' }: Ctx) {
  mutar('no reponer eso', ['noRepongo'], ['compra'], () => {
    S.noRepongo = [...new Set([...S.noRepongo, id])];
  });
  toast(`${producto(id).nombre || 'Eso'}: no vuelvo a proponerlo`, conDeshacer);
}

function yaLoTengo(ctx: Ctx) {
  const linea = pendienteDe(ctx);
  if (!linea?.p) return;
  const { p } = linea;
  const { nombre } = producto(p);
  mutar(`«${nombre}» ya lo tenías`, ['compra', 'despensa'], ['compra', 'cabecera', 'hoy'], () => {
    S.compra = S.compra.filter(l => l !== linea);
    llegaACasa(p, paquetesDeLinea(linea, producto) * (producto(p).formato || 1), { comprado: false });
  });
  toast(`${nombre}: en la despensa, sin contarlo como compra`, conDeshacer);
}

function quitar(ctx: Ctx) {
  const linea = lineaDe(ctx);
  if (!linea) return;
  const { id, iso = '' } = ctx;
  mutar('quitar de la lista', ['compra'], ['hoy', 'compra', 'cabecera'], () => {
    S.compra = S.compra.filter(l => claveDeLinea(l) !== id || (l.tanda ?? '') !== iso);
  });
  toast(`${linea.nombre}: fuera de la lista`, conDeshacer);
}

/** The tap of the shop: no question, no message, nothing to wait for. */
function marcar(ctx: Ctx) {
  const linea = lineaDe(ctx);
  if (!linea) return;
  const etiqueta = `${linea.hecho ? 'desmarcar' : 'marcar'} lo comprado`;
  recordar(etiqueta, CLAVES_COMPRA, ['compra', 'cabecera', 'hoy']);
  marcarCompra(ctx.id ?? '', ctx.iso, Number(ctx.k) || 0);
  invalidar('compra', 'cabecera', 'hoy');
}

function cambiarTienda(ctx: Ctx) {
  const linea = pendienteDe(ctx);
  const tienda = ctx.n;
  if (!linea || !tienda) return;
  mutar(`«${linea.nombre}» en ${nombreTienda(tiendaPara(linea.tienda))}`, ['compra'], ['compra'], () => {
    linea.tienda = tienda;
  });
  toast(`${linea.nombre}: en ${nombreTienda(tienda)}`, conDeshacer);
}

function moverBaratas() {
  const mueven = S.compra.flatMap(linea => {
    const barata = linea.hecho ? null : dondeSaleMejor(linea);
    return barata ? [{ linea, tienda: barata.tienda }] : [];
  });
  if (!mueven.length) {
    toast('Nada que mover: no sé de nada más barato');
    return;
  }
  mutar('las tiendas de la lista', ['compra'], ['compra'], () => {
    for (const { linea, tienda } of mueven) linea.tienda = tienda;
  });
  toast(`${cuantos(mueven.length, 'línea movida', 'líneas movidas')} a donde sale más barato`, conDeshacer);
}

/** Clears the list and keeps what was bought, with what it was thought to cost. A receipt has already said what it did. */
function vaciar(etiqueta: string, quedan: LineaCompra[], texto: string) {
  mutar(etiqueta, ['compra', 'compras'], ['compra', 'cabecera'], () => {
    cerrarCompradas(S.compra);
    S.compra = quedan;
  });
  toast(texto, conDeshacer);
}

const vaciarComprados = () =>
  vaciar(
    'la lista de la compra',
    S.compra.filter(l => !l.hecho),
    'Lista limpia',
  );

const vaciarLista = () => S.compra.length && vaciar('vaciar la lista', [], 'Lista vacía');

function plegarTanda({ b, iso = '' }: Ctx) {
  V.tandaAbierta[iso] = b.getAttribute('aria-expanded') !== 'true';
  invalidar('compra');
}

/** Unfolds the lesser controls of a line; one at a time. */
function masDeLinea({ id = '', iso, k }: Ctx) {
  const esta = destelloLinea(id, iso, Number(k) || 0);
  V.lineaAbierta = V.lineaAbierta === esta ? undefined : esta;
  invalidar('compra');
}

export const accionesLista: Acciones = {
  'add-compra': anadir,
  reponer,
  'no-repongo': noRepongo,
  'ya-lo-tengo': yaLoTengo,
  'quitar-linea': quitar,
  'marcar-compra': marcar,
  'linea-mas': masDeLinea,
  'cambiar-tienda': cambiarTienda,
  'mover-baratas': moverBaratas,
  'vaciar-comprados': vaciarComprados,
  'vaciar-lista': vaciarLista,
  'copiar-lista': () => copiar(listaEnTexto()),
  'compartir-lista': () => compartirTexto(listaEnTexto(), 'Lista de la compra'),
  'tanda-plegar': plegarTanda,
};
