import { paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto } from '../../tipos/comida';
import type { Compro, Despensa, FechasCompra, GastoMensual, LineaCompra } from '../../tipos/compra';
import { ajustar, formatoDe, tengoDe } from '../despensa/existencias';
import { llegaACasa } from '../despensa/supuesta';

/** The slices that buying something changes. */
export interface EstadoCompra {
  compra: LineaCompra[];
  despensa: Despensa;
  compradoEl: FechasCompra;
  gasto: GastoMensual;
}

interface Mostrador {
  producto: BuscaProducto;
  precioPara: (id: string) => { precio: number } | null | undefined;
  hoy: string;
  /** Since midnight. */
  minutos?: number;
  /** What is presumably left at home of a product. */
  queda?: (id: string) => number;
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

/** Ticked on an earlier day: it is no longer what one is buying. */
export const deAntes = ({ hecho, compro }: LineaCompra, hoy: string): boolean =>
  hecho && !!compro && compro.dia < hoy;

/** Packages that one buys for a line: a part of one is a whole one. */
export const paquetesDeLinea = ({ p, cant }: LineaCompra, producto: BuscaProducto): number =>
  p ? Math.max(1, paquetesPara(cant, formatoDe(producto(p)))) : 1;

/** Notes a day among a product's purchase days, or takes it away. */
export function fecharCompra(compradoEl: FechasCompra, id: string, dia: string, comprado = true): void {
  const otrosDias = (compradoEl[id] ?? []).filter(otro => otro !== dia);
  const dias = (comprado ? [...otrosDias, dia].sort() : otrosDias).slice(-6);
  if (dias.length) compradoEl[id] = dias;
  else delete compradoEl[id];
}

/** Adds euros to a month; a month that comes to nothing is not kept. */
export function sumaGasto(gasto: GastoMensual, mes: string, euros: number): void {
  const total = redondeoA((gasto[mes] ?? 0) + euros, 2);
  if (total > 0) gasto[mes] = total;
  else delete gasto[mes];
}

/** Whether somebody else of the home bought it, with their own money. */
export const loComproOtro = ({ por }: LineaCompra, yo?: string): boolean => !!por && !!yo && por.uid !== yo;

/**
 * What this device bought of a shared list, and somebody else has unticked or cleared away since: only here one knows
 * that its price was spent.
 */
export function tocadasPorOtros(
  antes: readonly LineaCompra[],
  ahora: readonly LineaCompra[],
  { compradoEl, yo }: Pick<EstadoCompra, 'compradoEl'> & { yo?: string },
): { devueltas: LineaCompra[]; quitadas: LineaCompra[] } {
  const compradas = antes.filter(
    ({ hecho, p, por, compro }) =>
      hecho && p && compro && !!yo && por?.uid === yo && compradoEl[p]?.includes(compro.dia),
  );
  const siguen = (linea: LineaCompra) =>
    ahora.filter(otra => claveDeLinea(otra) === claveDeLinea(linea) && otra.tanda === linea.tanda);
  return {
    devueltas: compradas.filter(linea => siguen(linea).length && !siguen(linea).some(({ hecho }) => hecho)),
    quitadas: compradas.filter(linea => !siguen(linea).length),
  };
}

/** Ticks a line, or unticks it: its packages, its purchase day and its price follow. */
export function marcarCompra(
  estado: EstadoCompra,
  clave: string,
  tanda: string,
  { quien, yo, cual, ...mostrador }: Mostrador & { quien?: LineaCompra['por']; yo?: string; cual?: number },
): LineaCompra | null {
  const linea = buscaLinea(estado.compra, clave, tanda, cual);
  if (!linea) return null;
  linea.hecho = !linea.hecho;
  const deOtro = loComproOtro(linea, yo);
  if (linea.hecho && quien) linea.por = quien;
  else delete linea.por;
  if (linea.p && linea.hecho) comprar(estado, linea, linea.p, mostrador);
  else if (linea.p) devolver(estado, linea, linea.p, mostrador, deOtro);
  else if (linea.hecho) linea.compro = { dia: mostrador.hoy, euros: 0, cant: 0 };
  else delete linea.compro;
  return linea;
}

function comprar(
  { despensa, compradoEl, gasto }: EstadoCompra,
  linea: LineaCompra,
  p: string,
  mostrador: Mostrador,
) {
  const { producto: buscaProducto, precioPara, hoy } = mostrador;
  const producto = buscaProducto(p);
  const paquetes = paquetesDeLinea(linea, buscaProducto);
  const antes = despensa[p];
  const habia = tengoDe(despensa, p, producto);
  const euros = (precioPara(p)?.precio ?? 0) * paquetes;
  llegaACasa(despensa, p, paquetes * formatoDe(producto), mostrador);
  fecharCompra(compradoEl, p, hoy);
  sumaGasto(gasto, hoy.slice(0, 7), euros);
  const cant = redondeoA(tengoDe(despensa, p, producto) - habia, 3);
  linea.compro = { dia: hoy, euros, cant, ...(antes && { antes: { ...antes } }) };
}

/** Unticking gives back what the tick brought, whatever has been eaten or has changed its price since. */
function devolver(
  { compra, despensa, compradoEl, gasto }: EstadoCompra,
  linea: LineaCompra,
  p: string,
  { producto: buscaProducto, precioPara, hoy }: Mostrador,
  deOtro: boolean,
) {
  const producto = buscaProducto(p);
  const paquetes = paquetesDeLinea(linea, buscaProducto);
  const { dia, euros, cant, antes }: Compro = linea.compro ?? {
    dia: hoy,
    euros: (precioPara(p)?.precio ?? 0) * paquetes,
    cant: paquetes * formatoDe(producto),
  };
  delete linea.compro;
  ajustar(despensa, p, -cant, { producto, hoy });
  if (!compra.some(l => l.p === p && l.compro?.dia === dia)) {
    fecharCompra(compradoEl, p, dia, false);
    const { n, usado } = despensa[p] ?? {};
    if (n && antes) despensa[p] = { ...antes, n, usado };
  }
  if (!deOtro) sumaGasto(gasto, dia.slice(0, 7), -euros);
}
