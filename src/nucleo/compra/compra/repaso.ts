// The menu is passed to the list again: dishes, days and what is at home may have changed since.

import { difDias } from '../../fechas';
import type { LineaCompra } from '../../tipos/compra';
import { marcaDe, productoPedido } from './lineas';
import type { Alcance } from './necesidades';

/** Gives a pending hand-written line back the amount that it had before the menu raised it. */
function soloLoEscrito(linea: LineaCompra) {
  if (linea.hecho || linea.sinMenu === undefined) return;
  linea.cant = linea.sinMenu;
  delete linea.sinMenu;
  delete linea.necesito;
  delete linea.para;
}

/**
 * Takes out of the list what the menu asked for before and nobody has bought, and gives hand-written lines
 * their own amount back. Returns what was pending, as it was. `toca`: the products in question.
 */
export function retiraLoPedido(
  compra: LineaCompra[],
  toca: (p: string) => boolean = () => true,
): LineaCompra[] {
  const pendientes = compra.filter(linea => !linea.hecho).map(linea => ({ ...linea }));
  const deEllos = (linea: LineaCompra) => toca(productoPedido(linea));
  const quedan = compra.filter(linea => linea.hecho || linea.manual || !linea.tanda || !deEllos(linea));
  quedan.filter(deEllos).forEach(soloLoEscrito);
  compra.splice(0, compra.length, ...quedan);
  return pendientes;
}

/** The weeks to pass, and those that open lines of the list are for: they are asked for anew too. */
export function conLoPendiente(alcance: Alcance, pendientes: readonly LineaCompra[]): Alcance {
  const { lunes, semanas = 1, desdeSemana = 0 } = alcance;
  const semanasPedidas = pendientes
    .flatMap(({ para = [] }) => para.map(({ iso }) => Math.floor(difDias(lunes, iso) / 7)))
    .filter(semana => semana >= 0);
  const primera = Math.min(desdeSemana, ...semanasPedidas);
  const ultima = Math.max(desdeSemana + semanas - 1, ...semanasPedidas);
  return { lunes, desdeSemana: primera, semanas: ultima - primera + 1 };
}

export interface CambioLista {
  nuevas: number;
  ampliadas: number;
  /** Lines that the menu no longer asks for. */
  quitadas: number;
}

/** What changed for the reader. A line that is there again keeps the shop chosen for it. */
export function cotejaLista(antes: readonly LineaCompra[], compra: readonly LineaCompra[]): CambioLista {
  const quedan = [...antes];
  let nuevas = 0;
  let ampliadas = 0;
  for (const linea of compra) {
    if (linea.hecho) continue;
    const iguales = quedan.filter(
      otra => otra.p === linea.p && otra.nombre === linea.nombre && marcaDe(otra) === marcaDe(linea),
    );
    const vieja = iguales.find(otra => otra.tanda === linea.tanda) ?? iguales[0];
    if (!vieja) {
      nuevas++;
      continue;
    }
    quedan.splice(quedan.indexOf(vieja), 1);
    if (linea.cant > vieja.cant) ampliadas++;
    linea.tienda = vieja.tienda;
    if (vieja.luego && vieja.tanda === linea.tanda) linea.luego = true;
  }
  return { nuevas, ampliadas, quitadas: quedan.length };
}
