import { mismo } from '../../nube/fusion/contenido';
import type { LineaCalculada, LineaCompra } from '../../tipos/compra';
import { comprasHasta, diasDeCompra, finDeAlcance, type Hogar, loQuePide } from './dias';
import { aplicarLineas, lineasDeCompra } from './lineas';
import { type Alcance, type Necesidades, necesarioDeLaSemana, type Uso } from './necesidades';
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
    ({ p, porFresco, para }) => (porFresco ?? p) === id && para?.some(u => u.iso === iso && rs.includes(u.r)),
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
  const { suma, previas } = loQuePide(alcance, hogar);
  const grandes = comprasHasta(finDeAlcance(alcance), hogar);
  // Where each has a menu of their own, two may cook the same on the same day.
  const yaPedida = hogar.pide ? [] : ajenas;
  const suyas = Object.fromEntries(
    Object.entries(suma)
      .filter(([p]) => toca(p))
      .map(([p, { usos, ...resto }]) => [
        p,
        { ...resto, usos: usos.filter(uso => !cubre(yaPedida, p, uso)) },
      ]),
  );
  const lineas = lineasEnTandas(suyas, {
    ...hogar,
    previas,
    compra,
    aprovecha: true,
    diasDeCompra: diasDeCompra(alcance, hogar),
    grandes,
  });
  aplicarLineas(compra, lineas);
  for (const linea of compra) {
    if (linea.tanda && linea.tanda > hogar.hoy) linea.luego = true;
    if (linea.tanda && !linea.hecho && hogar.pide) linea.pide = hogar.pide;
  }
  const cambio = cotejaLista(antes, compra, dia => !grandes.length || grandes.includes(dia));
  compra.push(...ajenas);
  return cambio;
}

/** What a menu asks of the list: what it needs, and on which days one shops for it. */
export interface Encargo {
  suma: Necesidades;
  dias: string[];
}
export const encargoDe = (alcance: Alcance, hogar: Hogar): Encargo => ({
  suma: loQuePide(alcance, hogar).suma,
  dias: diasDeCompra(alcance, hogar),
});

/**
 * The menu asked for `antes`, and has changed: the list asks for what it needs more of now, and for no more than it needs
 * of what is still to be bought. The rest stays as somebody left it.
 */
export function ponerAlDia(compra: LineaCompra[], antes: Encargo, alcance: Alcance, hogar: Hogar): void {
  const ahora = encargoDe(alcance, hogar);
  const otrosDias = !mismo(antes.dias, ahora.dias);
  const porComprar = new Set(compra.flatMap(l => (l.hecho ? [] : [l.porFresco ?? l.p])));
  compraDesdePlan(compra, alcance, hogar, p => {
    const [habia, hay] = [antes.suma[p], ahora.suma[p]];
    if ((hay?.cant ?? 0) > (habia?.cant ?? 0)) return true;
    return porComprar.has(p) && (otrosDias || !mismo(habia, hay));
  });
}
