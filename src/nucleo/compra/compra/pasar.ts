import { mismo } from '../../nube/fusion/contenido';
import type { LineaCalculada, LineaCompra } from '../../tipos/compra';
import { comprasHasta, diasDeCompra, finDeAlcance, type Hogar, loQuePide } from './dias';
import { aplicarLineas, lineasDeCompra, productoPedido } from './lineas';
import { type Alcance, necesarioDeLaSemana, sinHerencia, type Uso } from './necesidades';
import { type CambioLista, conLoPendiente, cotejaLista, retiraLoPedido } from './repaso';
import { lineasEnTandas } from './tandas';

/** From the plan to the lines of the list; without shopping days, in one go. */
export function calcularCompra({
  diasDeCompra: dias = [],
  grandes = [],
  ...datos
}: Alcance &
  Pick<Hogar, 'hoy' | 'plan' | 'receta' | 'producto' | 'despensa'> & {
    compra: readonly LineaCompra[];
    diasDeCompra?: readonly string[];
    grandes?: readonly string[];
    sesionIso?: string | null;
  }): LineaCalculada[] {
  const suma = necesarioDeLaSemana(datos);
  return dias.length
    ? lineasEnTandas(suma, { ...datos, diasDeCompra: dias, grandes })
    : lineasDeCompra(suma, datos);
}

/** Whether some lines are for that use of a product already. */
const cubre = (lineas: readonly LineaCompra[], id: string, { iso, rs }: Uso): boolean =>
  lineas.some(
    linea => productoPedido(linea) === id && linea.para?.some(u => u.iso === iso && rs.includes(u.r)),
  );

/** Puts what some weeks of the plan ask for in the list, which changes in place; with `toca`, only some products. */
export function compraDesdePlan(
  compra: LineaCompra[],
  pedido: Alcance,
  hogar: Hogar,
  toca: (p: string) => boolean = () => true,
): CambioLista {
  const ajenas = compra.filter(linea => !linea.hecho && hogar.deOtros?.(linea));
  compra.splice(0, compra.length, ...compra.filter(linea => !ajenas.includes(linea)));
  const antes = retiraLoPedido(compra, toca);
  const alcance = conLoPendiente(pedido, antes);
  const grandes = comprasHasta(finDeAlcance(alcance), hogar);
  const previstos = [...new Set(antes.flatMap(({ tanda }) => tanda ?? []))].sort();
  const dias = diasDeCompra(alcance, hogar, previstos);
  // The breakfast of a day on which one goes for fresh things is over by then, too.
  const compras = [...(hogar.compras ?? []), ...dias];
  const { suma, previas } = loQuePide(alcance, { ...hogar, compras });
  // Where each has a menu of their own, two may cook the same on the same day.
  const yaPedida = hogar.pide ? [] : ajenas;
  const porPedir = Object.fromEntries(
    Object.entries(suma)
      .filter(([p]) => toca(p))
      .map(([p, { usos, ...resto }]) => [
        p,
        { ...resto, usos: usos.filter(uso => !cubre(yaPedida, p, uso)) },
      ]),
  );
  const lineas = lineasEnTandas(porPedir, {
    ...hogar,
    previas,
    compra,
    aprovecha: true,
    diasDeCompra: dias,
    grandes,
    estaba: antes,
    seCompraEl: dia => !grandes.length || grandes.includes(dia),
  });
  aplicarLineas(compra, lineas);
  for (const linea of compra) {
    if (linea.tanda && linea.tanda > hogar.hoy) linea.luego = true;
    if (linea.tanda && !linea.hecho && hogar.pide) linea.pide = hogar.pide;
  }
  const cambio = cotejaLista(antes, compra);
  compra.push(...ajenas);
  return cambio;
}

/** What a menu would put in an empty list, product by product. */
export type Encargo = Record<string, LineaCompra[]>;
export function encargoDe(alcance: Alcance, hogar: Hogar): Encargo {
  const lineas: LineaCompra[] = [];
  compraDesdePlan(lineas, alcance, hogar);
  const encargo: Encargo = sinHerencia();
  for (const linea of lineas) (encargo[productoPedido(linea)] ??= []).push(linea);
  return encargo;
}

const cuanto = (lineas: readonly LineaCompra[] = []): number =>
  lineas.reduce((suma, { cant }) => suma + cant, 0);

/**
 * The menu asked for `antes`, and has changed: what is still to be bought becomes what it needs now. Of what is not on the
 * list any more, bought or taken off, it asks again only for more than before. The rest stays as somebody left it.
 */
export function ponerAlDia(compra: LineaCompra[], antes: Encargo, alcance: Alcance, hogar: Hogar): void {
  const { hoy } = hogar;
  const ahora = encargoDe(alcance, hogar);
  const dias = Object.values(ahora).flatMap(lineas => lineas.map(({ tanda }) => tanda));
  const pendientes = compra.filter(({ hecho }) => !hecho);
  compraDesdePlan(compra, alcance, hogar, p => {
    const delProducto = pendientes.filter(linea => productoPedido(linea) === p);
    if (!delProducto.length) return cuanto(ahora[p]) > cuanto(antes[p]);
    const sinSuDia = delProducto.some(({ tanda = '' }) => tanda > hoy && !dias.includes(tanda));
    return sinSuDia || !ahora[p] || !mismo(antes[p], ahora[p]);
  });
  // A list made days ago is still one shop, and the ticks of who is in it find its lines by that day.
  const tandas = pendientes.map(({ tanda = '' }) => tanda).sort();
  const deAhora = tandas.findLast(tanda => tanda <= hoy);
  for (const linea of compra) if (deAhora && !linea.hecho && linea.tanda === hoy) linea.tanda = deAhora;
}
