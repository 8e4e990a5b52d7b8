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
  const deEllos = (p: string, { iso, rs }: Uso) =>
    !hogar.pide &&
    ajenas.some(l => (l.porFresco ?? l.p) === p && l.para?.some(u => u.iso === iso && rs.includes(u.r)));
  const suyas = Object.fromEntries(
    Object.entries(suma)
      .filter(([p]) => toca(p))
      .map(([p, { usos, ...resto }]) => [p, { ...resto, usos: usos.filter(uso => !deEllos(p, uso)) }]),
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

/**
 * The menu has changed since it needed `antes`: the list asks for what it needs more of now, and for no more than it needs
 * of what is still to be bought. The rest stays as somebody left it.
 */
export function ponerAlDia(compra: LineaCompra[], antes: Necesidades, alcance: Alcance, hogar: Hogar): void {
  const { suma: ahora } = loQuePide(alcance, hogar);
  const porComprar = new Set(compra.flatMap(l => (l.hecho ? [] : [l.porFresco ?? l.p])));
  compraDesdePlan(compra, alcance, hogar, p => {
    const [habia, hay] = [antes[p], ahora[p]];
    return !mismo(habia, hay) && ((hay?.cant ?? 0) > (habia?.cant ?? 0) || porComprar.has(p));
  });
}
