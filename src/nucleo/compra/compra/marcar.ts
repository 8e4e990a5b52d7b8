import { caducidad } from '../../comida/caducidad';
import { paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto } from '../../tipos/comida';
import type { CompraCerrada, Despensa, FechasCompra, GastoMensual, LineaCompra } from '../../tipos/compra';
import { formatoDe, mover, tengoDe } from '../despensa/existencias';
import { agrupaPorTandas } from './tandas';

/** The slices that buying something changes. */
export interface EstadoCompra {
  compra: LineaCompra[];
  despensa: Despensa;
  compradoEl: FechasCompra;
  gasto: GastoMensual;
}

export interface Mostrador {
  producto: BuscaProducto;
  precioPara: (id: string) => { precio: number } | null | undefined;
  hoy: string;
}

/** A line is known by its product, or by its name when it has none, and by its batch. */
export const claveDeLinea = ({ p, nombre }: LineaCompra): string => p ?? nombre;
/** `cual` tells apart lines that share both: something added twice by hand, a frozen stand-in. */
export const buscaLinea = (
  compra: readonly LineaCompra[],
  clave: string,
  tanda = '',
  cual = 0,
): LineaCompra | undefined =>
  compra.filter(l => claveDeLinea(l) === clave && (l.tanda ?? '') === tanda)[cual];

/** Packages that one buys for a line: a part of one is a whole one. */
export const paquetesDeLinea = ({ p, cant }: LineaCompra, producto: BuscaProducto): number =>
  p ? Math.max(1, paquetesPara(cant, formatoDe(producto(p)))) : 1;

/** Notes today among a product's purchase days, or takes it away. */
export function fecharCompra(compradoEl: FechasCompra, id: string, hoy: string, comprado = true): void {
  const otros = (compradoEl[id] ?? []).filter(dia => dia !== hoy);
  const dias = (comprado ? [...otros, hoy] : otros).slice(-6);
  if (dias.length) compradoEl[id] = dias;
  else delete compradoEl[id];
}

/** Adds euros to a month; a month that comes to nothing is not kept. */
export function sumaGasto(gasto: GastoMensual, mes: string, euros: number): void {
  const total = redondeoA((gasto[mes] ?? 0) + euros, 2);
  if (total > 0) gasto[mes] = total;
  else delete gasto[mes];
}

/** Ticks a line, or unticks it: its packages, its purchase day and its price follow. */
export function marcarCompra(
  estado: EstadoCompra,
  clave: string,
  tanda: string,
  { producto, precioPara, hoy, quien, cual }: Mostrador & { quien?: LineaCompra['por']; cual?: number },
): LineaCompra | null {
  const linea = buscaLinea(estado.compra, clave, tanda, cual);
  if (!linea) return null;
  linea.hecho = !linea.hecho;
  if (linea.hecho && quien) linea.por = quien;
  else delete linea.por;
  const { p, hecho } = linea;
  if (!p) return linea;

  fecharCompra(estado.compradoEl, p, hoy, hecho);
  const paquetes = paquetesDeLinea(linea, producto) * (hecho ? 1 : -1);
  const cad = hecho ? caducidad(estado.despensa[p], producto(p), hoy) : null;
  mover(estado.despensa, p, paquetes, hoy);
  const entrada = estado.despensa[p];
  // The old stock was about to spoil by the catalogue's count: it ran out without anyone saying so.
  if (entrada && cad && cad.dias <= 2 && !cad.manual) {
    entrada.desde = hoy;
    delete entrada.usado;
  }
  const precio = precioPara(p)?.precio;
  if (precio) sumaGasto(estado.gasto, hoy.slice(0, 7), precio * paquetes);
  return linea;
}

export interface CruceConLaLista {
  /** What the receipt still brings of each product. */
  entra: Record<string, number>;
  /** Euros of it that the month already counts. */
  contado: number;
  /** The pending lines that it ticks. */
  tacha: LineaCompra[];
  /** The lines ticked by hand that it now speaks for: no other receipt or closing may count them again. */
  aMano: LineaCompra[];
}

/**
 * A receipt beside the list. What was ticked by hand in the shop has its packages and its price in already. Of
 * a line cleared since, the purchase day remains, and what is at home stands for its packages; unless another
 * receipt of that day came first, which may have brought them.
 */
export function cruzaConLaLista(
  entra: Record<string, number>,
  dia: string,
  {
    compra,
    compradoEl,
    despensa,
    compras,
  }: Omit<EstadoCompra, 'gasto'> & { compras: readonly CompraCerrada[] },
  { producto, precioPara }: Pick<Mostrador, 'producto' | 'precioPara'>,
): CruceConLaLista {
  const cruce: CruceConLaLista = { entra: {}, contado: 0, tacha: [], aMano: [] };
  const esElPrimero = !compras.some(c => c.ticket && c.iso === dia);
  for (const [id, cant] of Object.entries(entra)) {
    const suyo = producto(id);
    const suyas = compra.filter(l => l.p === id);
    const hechas = suyas.filter(l => l.hecho);
    const comprado = !!compradoEl[id]?.includes(dia);
    const aMano = comprado ? hechas.filter(l => !l.porTicket) : [];
    const enCasa = comprado && esElPrimero && !hechas.length ? tengoDe(despensa, id, suyo) : 0;
    const paquetes =
      aMano.reduce((n, linea) => n + paquetesDeLinea(linea, producto), 0) +
      paquetesPara(Math.min(cant, enCasa), formatoDe(suyo));
    let queda = Math.max(0, redondeoA(cant - paquetes * formatoDe(suyo), 3));
    cruce.entra[id] = queda;
    cruce.contado += paquetes * (precioPara(id)?.precio ?? 0);
    cruce.aMano.push(...aMano);

    // One line is bought whatever its amount; that of a later shop only if there is enough for it too.
    let compradas = paquetes;
    for (const { lineas } of agrupaPorTandas(suyas.filter(l => !l.hecho))) {
      for (const linea of lineas) {
        if (compradas > 0 && queda < linea.cant) continue;
        cruce.tacha.push(linea);
        compradas++;
        queda -= linea.cant;
      }
    }
  }
  cruce.contado = redondeoA(cruce.contado, 2);
  return cruce;
}
