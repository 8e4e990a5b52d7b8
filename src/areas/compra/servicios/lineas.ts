import { type Clave, conDestello, D, guardar, hayCasa, producto, productos, S } from '../../../cascara';
import * as compra from '../../../nucleo/compra/compra';
import { hoyISO, minutosAhora } from '../../../nucleo/fechas';
import type { Producto } from '../../../nucleo/tipos/comida';
import type { LineaCompra } from '../../../nucleo/tipos/compra';
import { tengoEnCasa } from '../../despensa/servicios';
import { costeLista, precioPara } from './precios';

/** What undo must copy wherever something may be bought. */
export const CLAVES_COMPRA: readonly Clave[] = ['compra', 'despensa', 'compradoEl', 'gasto'];

export const agrupaCompra = (lineas: readonly LineaCompra[] = S.compra): compra.GrupoPasillo[] =>
  compra.agrupaCompra(lineas, D.pasillos.pasillos, D.iPasillo);

export const cuantoDeLinea = (linea: LineaCompra): string =>
  compra.cuantoDeLinea(linea, linea.p ? producto(linea.p) : null);

export const nombreCorto = (id: string): string => producto(id).nombre.toLowerCase();

/** The product that someone means by what they typed, if any. */
export const productoEscrito = (texto: string) => compra.productoEscrito(texto, productos());

/** A line for one package of a product, or for a name that is no product. */
export function lineaAMano(que: Producto | string): LineaCompra {
  const comun = { hecho: false, manual: true } as const;
  if (typeof que === 'string')
    return { p: null, nombre: que, cant: 1, u: 'ud', pasillo: 'hogar', tienda: 'mercadona', ...comun };
  const { id, nombre, formato, unidad, pasillo, tienda } = que;
  return { p: id, nombre, cant: formato || 1, u: unidad || 'ud', pasillo, tienda, ...comun };
}

/** The line of what someone typed: a product, or just a name. */
export const lineaEscrita = (texto: string): LineaCompra => lineaAMano(productoEscrito(texto) ?? texto);

/** Who ticks a line, in a shared home. */
export function quienTacha(): LineaCompra['por'] {
  const uid = hayCasa() ? S.cuenta?.uid : undefined;
  return uid ? { uid, cuando: Date.now() } : undefined;
}

/** Flashes a row after its own tick. */
export const destelloLinea = (clave: string, tanda = '', cual = 0): string => `c:${clave}#${tanda}#${cual}`;

/** Ticks a line, or unticks it, with its packages, its purchase day and its price; and saves. */
export function marcarCompra(clave: string, tanda = '', cual = 0): LineaCompra | null {
  const quien = quienTacha();
  const mostrador = {
    producto,
    precioPara,
    hoy: hoyISO(),
    minutos: minutosAhora(),
    queda: tengoEnCasa,
    quien,
    yo: S.cuenta?.uid,
    cual,
  };
  const linea = compra.marcarCompra(S, clave, tanda, mostrador);
  if (!linea) return null;
  conDestello(destelloLinea(clave, tanda, cual));
  guardar();
  return linea;
}

/** Keeps what some bought lines were thought to cost, for the bank and the receipt. One of these has said it already. */
export function cerrarCompradas(lineas: readonly LineaCompra[]) {
  const cerradas = lineas.filter(l => l.hecho && !l.porTicket && !compra.loComproOtro(l, S.cuenta?.uid));
  const cierres = compra.cerrarLineas(cerradas, hoyISO(), producto, delDia => costeLista(false, delDia));
  S.compras = compra.conCierres(S.compras, cierres, hoyISO());
}

/** After the shared list came down over `antes`: what the others did to what was bought here. */
export function atenderLoComprado(antes: readonly LineaCompra[]) {
  const { devueltas, quitadas } = compra.tocadasPorOtros(antes, S.compra, {
    compradoEl: S.compradoEl,
    yo: S.cuenta?.uid,
  });
  if (!devueltas.length && !quitadas.length) return;
  for (const { p, compro } of devueltas) {
    compra.fecharCompra(S.compradoEl, p!, compro!.dia, false);
    compra.sumaGasto(S.gasto, compro!.dia.slice(0, 7), -compro!.euros);
  }
  cerrarCompradas(quitadas);
  guardar();
}

/** The place of a line among those that share its key and its batch. */
export function cualEs(linea: LineaCompra): number {
  const clave = compra.claveDeLinea(linea);
  for (let cual = 0; ; cual++) {
    const otra = compra.buscaLinea(S.compra, clave, linea.tanda, cual);
    if (!otra || otra === linea) return cual;
  }
}

/** Ticks that very line. */
export const marcarLinea = (linea: LineaCompra): LineaCompra | null =>
  marcarCompra(compra.claveDeLinea(linea), linea.tanda, cualEs(linea));
