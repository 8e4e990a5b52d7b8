import { yaPaso } from '../../comida/huecos';
import { sumaDias } from '../../fechas';
import { porIso } from '../../listas';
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

/** Gives back what a meal took; one marked before there was a record of that, all that it uses. */
function devolverLoComido(hueco: HuecoPlan, cocina: Cocina, esBasico: (id: string) => boolean) {
  if (sinDescontar(hueco)) return [];
  const { despensa, producto, hoy } = cocina;
  const cantidades = hueco.tomado?.despensa ?? cantidadesDe(hueco, cocina);
  delete hueco.tomado?.despensa;
  return gastar(despensa, cantidades, { producto, esBasico, hoy, signo: -1 });
}

/** Takes what an eaten meal used out of the pantry, or gives back what it took: the slot remembers it. */
export function gastarLoComido(
  hueco: HuecoPlan | null | undefined,
  cocina: Cocina,
  signo: 1 | -1 = 1,
): CambioDespensa[] {
  if (!hueco || hueco.cocinado) return [];
  const { despensa, dudas, producto, hoy, iso = hoy, h } = cocina;
  const esBasico = (id: string) => !!producto(id)?.basico;
  if (signo < 0) return devolverLoComido(hueco, cocina, esBasico);
  if (cocina.receta(hueco.r ?? '')?.ajena) {
    hueco.tomado = { ...hueco.tomado };
    return [];
  }

  const formato = (id: string) => formatoDe(producto(id));
  // What came, or was counted, after the meal is not what it used: at most what was written off of the old.
  const esDeDespues = ({ contado, desde = hoy, min = 0 }: Partial<EntradaDespensa> = {}) =>
    iso < (contado ?? desde) || (iso === contado && !!h && yaPaso(h, min));
  const cantidades = cantidadesDe(hueco, cocina);
  for (const [id, cantidad] of Object.entries(cantidades))
    if (esDeDespues(despensa[id]))
      cantidades[id] = Math.min(cantidad, (despensa[id]?.perdido ?? 0) * formato(id));

  const tomado: Record<string, number> = {};
  for (const [id, cantidad] of Object.entries(cantidades)) {
    const { n = 0, usado = 0 } = despensa[id] ?? {};
    if (n && !esBasico(id)) tomado[id] = Math.min(cantidad, (n - usado) * formato(id));
  }
  hueco.tomado = { ...hueco.tomado, despensa: tomado };
  const cambios = gastar(despensa, cantidades, { producto, esBasico, hoy });
  for (const { id, falto } of cambios) if (falto) dudas[id] = hoy;
  // What was written off as eaten without a mark has its mark now.
  for (const [id, cantidad] of Object.entries(tomado)) {
    const entrada = despensa[id];
    if (entrada?.perdido && esDeDespues(entrada))
      entrada.perdido = Math.max(0, entrada.perdido - cantidad / formato(id));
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
  return lista.sort((a, b) => porIso(b, a));
}
