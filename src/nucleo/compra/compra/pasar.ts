import type { LineaCalculada, LineaCompra } from '../../tipos/compra';
import { comprasHasta, diasDeCompra, finDeAlcance, type Hogar, loQuePide } from './dias';
import { aplicarLineas, lineasDeCompra } from './lineas';
import { type Alcance, necesarioDeLaSemana } from './necesidades';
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
  const suyas = Object.fromEntries(Object.entries(suma).filter(([p]) => toca(p)));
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
