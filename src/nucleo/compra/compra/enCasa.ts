// The pantry counted day by day: what the menu has used by then, and what will have spoiled.

import { caducidad } from '../../comida/caducidad';
import { difDias } from '../../fechas';
import type { Producto } from '../../tipos/comida';
import type { Despensa } from '../../tipos/compra';
import { formatoDe, restanDe, tengoDe } from '../despensa/existencias';
import { loQueFalta } from './lineas';
import type { Necesidades, Uso } from './necesidades';

/** What is at home and can be used on that day. Bread that must be stale has to be home long enough. */
export function tengoElDia(
  despensa: Despensa,
  id: string,
  producto: Producto | null | undefined,
  dia: string,
  hoy: string,
  antes = 0,
): number {
  const entrada = despensa[id];
  if (!entrada?.n) return 0;
  if (antes > 0) {
    const reciente = !!entrada.desde && difDias(entrada.desde, dia) < antes;
    return reciente ? 0 : restanDe(entrada, producto);
  }
  const { viejo, ...loUltimo } = entrada;
  const cad = caducidad(loUltimo, producto, hoy);
  if (cad && cad.vence < dia) return 0;
  const pasado = viejo && viejo.vence < dia ? viejo.n * formatoDe(producto) : 0;
  return loQueFalta(restanDe(entrada, producto), pasado);
}

export interface EnCasa {
  despensa: Despensa;
  hoy: string;
  /** What is cooked before the uses in question, and takes its share of the pantry first. */
  previas?: Necesidades;
}

/** The uses that the pantry does not cover, each with what it lacks. */
export function sinCubrir(
  usos: readonly Uso[],
  id: string,
  producto: Producto,
  { despensa, hoy, previas }: EnCasa,
): Uso[] {
  const faltan: Uso[] = [];
  const antes = previas?.[id]?.usos ?? [];
  let queda = tengoDe(despensa, id, producto);
  for (const uso of [...antes, ...usos]) {
    const sirve = Math.min(queda, tengoElDia(despensa, id, producto, uso.iso, hoy, uso.antes));
    const falta = loQueFalta(uso.cant, sirve);
    // What has spoiled by then is there for no later use either.
    queda = Math.max(0, (uso.antes ? queda : sirve) - Math.min(uso.cant, sirve));
    if (falta > 0 && !antes.includes(uso)) faltan.push({ ...uso, cant: falta });
  }
  return faltan;
}
