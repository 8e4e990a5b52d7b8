import { yaPaso } from '../../comida/huecos';
import { sumaDias } from '../../fechas';
import type { BuscaProducto, BuscaReceta, HuecoId, HuecoPlan, Producto } from '../../tipos/comida';
import type { Despensa, DudasDespensa, EntradaDespensa } from '../../tipos/compra';
import { ingredientesDe } from '../compra/necesidades';
import { type CambioDespensa, formatoDe, gastar, hayAlgo, restanDe } from './existencias';

/** Days after which a shortfall is no longer asked about. */
const DIAS_DE_DUDA = 30;

export interface Cocina {
  despensa: Despensa;
  dudas: DudasDespensa;
  receta: BuscaReceta;
  producto: BuscaProducto;
  hoy: string;
  /** The day of the meal, when it is marked later. */
  iso?: string;
  /** Which meal of that day it is. */
  h?: HuecoId;
}

/** What cooking it takes. Where only the frozen twin of a fresh product is at home, that is what is used. */
export function cantidadesDe(
  hueco: HuecoPlan,
  { despensa, receta, producto }: Pick<Cocina, 'despensa' | 'receta' | 'producto'>,
): Record<string, number> {
  const cantidades: Record<string, number> = {};
  for (const [id, cantidad] of Object.entries(ingredientesDe(hueco, receta(hueco.r ?? ''), receta))) {
    const gemelo = producto(id)?.congelado;
    const usado = gemelo && !hayAlgo(despensa, id) && hayAlgo(despensa, gemelo) ? gemelo : id;
    cantidades[usado] = (cantidades[usado] ?? 0) + cantidad;
  }
  return cantidades;
}

/** Marked by somebody of the home who does not have its recipe: nobody has taken anything out of the pantry for it. */
export const sinDescontar = ({ comido, nombre, tomado }: HuecoPlan): boolean =>
  !!comido && !!nombre && !!tomado && !tomado.despensa;

/**
 * Takes what an eaten meal used out of the pantry, or gives back what it took. The slot remembers it; one
 * marked before there was such a record gives back all that the meal uses.
 */
export function gastarLoComido(
  hueco: HuecoPlan | null | undefined,
  cocina: Cocina,
  signo: 1 | -1 = 1,
): CambioDespensa[] {
  if (!hueco || hueco.cocinado) return [];
  const { despensa, dudas, producto, hoy, iso = hoy, h } = cocina;
  const esBasico = (id: string) => !!producto(id)?.basico;
  if (signo < 0) {
    if (sinDescontar(hueco)) return [];
    const cantidades = hueco.tomado?.despensa ?? cantidadesDe(hueco, cocina);
    delete hueco.tomado?.despensa;
    return gastar(despensa, cantidades, { producto, esBasico, hoy, signo });
  }
  if (cocina.receta(hueco.r ?? '')?.ajena) {
    hueco.tomado = { ...hueco.tomado };
    return [];
  }
  // What came, or was counted, after the meal is not what it used.
  const esDeDespues = ({ contado, desde = hoy, min = 0 }: Partial<EntradaDespensa> = {}) =>
    iso < (contado ?? desde) || (iso === contado && !!h && yaPaso(h, min));
  const cantidades = Object.fromEntries(
    Object.entries(cantidadesDe(hueco, cocina)).map(([id, cantidad]) => {
      const perdido = (despensa[id]?.perdido ?? 0) * formatoDe(producto(id));
      return [id, esDeDespues(despensa[id]) ? Math.min(cantidad, perdido) : cantidad];
    }),
  );
  const habia = Object.entries(cantidades).flatMap(([id, cantidad]): [string, number][] => {
    const { n = 0, usado = 0 } = despensa[id] ?? {};
    return n && !esBasico(id) ? [[id, Math.min(cantidad, (n - usado) * formatoDe(producto(id)))]] : [];
  });
  hueco.tomado = { ...hueco.tomado, despensa: Object.fromEntries(habia) };
  const cambios = gastar(despensa, cantidades, { producto, esBasico, hoy });
  for (const { id, falto } of cambios) if (falto) dudas[id] = hoy;
  // What was written off as eaten without a mark has its mark now.
  for (const [id, cantidad] of habia) {
    const entrada = despensa[id];
    if (entrada?.perdido && esDeDespues(entrada))
      entrada.perdido = Math.max(0, entrada.perdido - cantidad / formatoDe(producto(id)));
  }
  return cambios;
}

interface DudaDespensa {
  id: string;
  iso: string;
  p: Producto;
  queda: number;
}

/** Products that a recent meal needed more of than was recorded, and that are said to be at home. */
export function loQueDeberiaEstarACero({
  despensa,
  dudas,
  producto,
  hoy,
}: Omit<Cocina, 'receta'>): DudaDespensa[] {
  const corte = sumaDias(hoy, -DIAS_DE_DUDA);
  const lista: DudaDespensa[] = [];
  for (const [id, iso] of Object.entries(dudas)) {
    const p = producto(id);
    if (iso && iso >= corte && despensa[id] && p)
      lista.push({ id, iso, p, queda: restanDe(despensa[id], p) });
  }
  return lista.sort((a, b) => b.iso.localeCompare(a.iso));
}
