import { platosDe } from '../../comida/huecos';
import { sumaDias } from '../../fechas';
import type { BuscaReceta, HuecoPlan } from '../../tipos/comida';
import type { LineaCompra, ParaQue } from '../../tipos/compra';
import { porCocinar } from './necesidades';
import { soloLoEscrito } from './repaso';

export interface Comida {
  iso: string;
  celda: HuecoPlan | null | undefined;
}

/**
 * Takes off the list, in place, what was only for some meals that are no longer cooked. `quedan`: the meals that are.
 */
export function quitarComidas(
  compra: LineaCompra[],
  quitadas: readonly Comida[],
  quedan: readonly Comida[],
  receta: BuscaReceta,
): void {
  const pide = (para: ParaQue, { iso, celda }: Comida) => {
    // What a cooking session makes is bought for its own day.
    const suyo = iso === para.iso || sumaDias(iso, -1) === para.iso || (celda?.enSesion && iso > para.iso);
    if (!porCocinar(celda) || !suyo) return false;
    return platosDe(celda, receta).some(({ r, sobra }) => !sobra && r.id === para.r);
  };
  const es = ({ para = [] }: LineaCompra, comidas: readonly Comida[]) =>
    para.some(uno => comidas.some(comida => pide(uno, comida)));
  const sobran = compra.filter(linea => !linea.hecho && es(linea, quitadas) && !es(linea, quedan));
  sobran.forEach(soloLoEscrito);
  const siguen = compra.filter(linea => linea.manual || !sobran.includes(linea));
  compra.splice(0, compra.length, ...siguen);
}
