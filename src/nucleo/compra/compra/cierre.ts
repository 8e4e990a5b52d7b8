// What happens to a purchase afterwards: its lines are cleared, a receipt comes.

import { difDias, sumaDias } from '../../fechas';
import { redondeoA } from '../../redondeo';
import type { BuscaProducto } from '../../tipos/comida';
import type { CompraCerrada, LineaCompra } from '../../tipos/compra';
import { formatoDe } from '../despensa/existencias';
import { paquetesDeLinea } from './marcar';
import { agrupaPorTandas } from './tandas';

const traidoPor = (linea: LineaCompra, producto: BuscaProducto) => ({
  cant: paquetesDeLinea(linea, producto) * formatoDe(producto(linea.p!)),
  euros: linea.compro?.euros ?? 0,
});

type ParaComidas = Pick<CompraCerrada, 'hasta' | 'porFresco'>;

/** What the list has to know of bought lines, and of closings, until their meals are over. */
export function paraComidas(
  lineas: readonly LineaCompra[],
  cierres: readonly ParaComidas[] = [],
): ParaComidas {
  const dias = lineas.flatMap(({ para = [] }) => para.map(({ iso }) => iso));
  const hasta = [...dias, ...cierres.flatMap(cierre => cierre.hasta ?? [])].sort().at(-1);
  const porFresco = [...new Set([...lineas, ...cierres].flatMap(uno => uno.porFresco ?? []))];
  return { ...(hasta && { hasta }), ...(porFresco.length && { porFresco }) };
}

/** The closings of some bought lines: one for each day on which they were ticked. */
export function cerrarLineas(
  lineas: readonly LineaCompra[],
  hoy: string,
  producto: BuscaProducto,
  coste: (lineas: readonly LineaCompra[]) => { euros: number; sinPrecio: readonly unknown[] },
): CompraCerrada[] {
  const tachada = ({ compro }: LineaCompra) => compro?.dia ?? hoy;
  const compras: string[] = [];
  for (const dia of lineas.map(tachada).sort()) if (!esDeEseDia(dia, compras.at(-1) ?? '')) compras.push(dia);
  const diaDe = (linea: LineaCompra) => compras.findLast(dia => dia <= tachada(linea));
  return compras.map(iso => {
    const delDia = lineas.filter(linea => diaDe(linea) === iso);
    const traido: NonNullable<CompraCerrada['traido']> = {};
    for (const linea of delDia) {
      if (!linea.p) continue;
      const { cant, euros } = traidoPor(linea, producto);
      const delProducto = (traido[linea.p] ??= { cant: 0, euros: 0 });
      delProducto.cant += cant;
      delProducto.euros += euros;
    }
    const { euros, sinPrecio } = coste(delDia);
    const cierre = { iso, estimado: euros, lineas: delDia.length, sinPrecio: sinPrecio.length, traido };
    return { ...cierre, ...paraComidas(delDia) };
  });
}

/** Days after which no receipt comes any more, and a closing forgets what it brought. */
const ESPERA = 14;

/** The newest closings, with some more. */
export const conCierres = (
  compras: readonly CompraCerrada[],
  nuevas: readonly CompraCerrada[],
  hoy: string,
): CompraCerrada[] =>
  [...compras, ...nuevas].slice(-40).map(({ traido, ...cierre }) => ({
    ...cierre,
    ...(traido && cierre.iso >= sumaDias(hoy, -ESPERA) && { traido }),
  }));

/** What is ticked the day after a shop is still of that shop. */
const esDeEseDia = (hecho: string | undefined, dia: string): boolean =>
  !!hecho && !!dia && hecho >= dia && difDias(dia, hecho) <= 1;

interface CruceConLaLista extends ParaComidas {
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
 * A receipt beside the list. What was ticked by hand in the shop, and cleared from the list or not, has its
 * packages and its price in already.
 */
export function cruzaConLaLista(
  entra: Record<string, number>,
  dia: string,
  { compra, compras }: { compra: readonly LineaCompra[]; compras: readonly CompraCerrada[] },
  producto: BuscaProducto,
): CruceConLaLista {
  const cruce: CruceConLaLista = { entra: {}, contado: 0, tacha: [], aMano: [] };
  for (const [id, cant] of Object.entries(entra)) {
    const delProducto = compra.filter(l => l.p === id);
    const aMano = delProducto.filter(l => l.hecho && !l.porTicket && esDeEseDia(l.compro?.dia, dia));
    const traido = [
      ...aMano.map(linea => traidoPor(linea, producto)),
      ...compras.flatMap(c => (esDeEseDia(c.iso, dia) && c.traido?.[id]) || []),
    ];
    let queda = Math.max(0, redondeoA(cant - traido.reduce((n, t) => n + t.cant, 0), 3));
    cruce.entra[id] = queda;
    cruce.contado += traido.reduce((n, t) => n + t.euros, 0);
    cruce.aMano.push(...aMano);

    // One line is bought whatever its amount; that of a later shop only if there is enough for it too.
    let compradas = traido.length;
    for (const { lineas } of agrupaPorTandas(delProducto.filter(l => !l.hecho))) {
      for (const linea of lineas) {
        if (compradas > 0 && queda < linea.cant) continue;
        cruce.tacha.push(linea);
        compradas++;
        queda -= linea.cant;
      }
    }
  }
  cruce.contado = redondeoA(cruce.contado, 2);
  const cerradas = compras.filter(({ iso }) => esDeEseDia(iso, dia));
  return { ...cruce, ...paraComidas([...cruce.tacha, ...cruce.aMano], cerradas) };
}

/**
 * The closings without what a receipt of that day brings. With a total it also says what the purchase cost:
 * what is left of them is no longer compared with the bank.
 */
export const sinLoDelTicket = (
  compras: readonly CompraCerrada[],
  dia: string,
  entra: Record<string, number>,
  conTotal: boolean,
): CompraCerrada[] =>
  compras.flatMap(cierre => {
    const todo = Object.entries(cierre.traido ?? {});
    const quedan = esDeEseDia(cierre.iso, dia) ? todo.filter(([id]) => !Object.hasOwn(entra, id)) : todo;
    if (quedan.length === todo.length) return cierre;
    const traido = Object.fromEntries(quedan);
    if (!conTotal) return { ...cierre, traido };
    return quedan.length ? { ...cierre, estimado: null, lineas: quedan.length, traido } : [];
  });
