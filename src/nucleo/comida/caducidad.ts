import { difDias, sumaDias } from '../fechas';
import type { BuscaProducto, Producto } from '../tipos/comida';
import type { Despensa, EntradaDespensa } from '../tipos/compra';

/** Days of shelf life from which a product does not spoil. */
export const NO_CADUCA = 365;
/** Days that a product frozen at home keeps, when its record does not say. */
export const DURA_CONGELADO = 90;

export interface Caducidad {
  vence: string;
  /** From today; negative once past. */
  dias: number;
  estado: 'pasado' | 'hoy' | 'pronto' | 'ok';
  /** The date printed on the package, not the catalogue's count. */
  manual: boolean;
}

export const seEstropea = (producto: Pick<Producto, 'dura'> | null | undefined): boolean =>
  !!producto?.dura && producto.dura < NO_CADUCA;

function estadoDe(dias: number): Caducidad['estado'] {
  if (dias < 0) return 'pasado';
  if (dias <= 2) return 'hoy';
  return dias <= 7 ? 'pronto' : 'ok';
}

/** When the part of it that spoils first does so. Null when it does not spoil, or when nobody knows. */
export function caducidad(
  entrada: EntradaDespensa | null | undefined,
  producto: Producto | null | undefined,
  hoy: string,
): Caducidad | null {
  const hasta = (vence: string, manual: boolean): Caducidad => {
    const dias = difDias(hoy, vence);
    return { vence, dias, estado: estadoDe(dias), manual };
  };
  if (entrada?.caduca) return hasta(entrada.caduca, true);
  if (entrada?.viejo && entrada.viejo.vence >= hoy) return hasta(entrada.viejo.vence, false);
  if (!entrada?.desde || !producto?.dura) return null;
  const dura = entrada.congelado ? producto.dura_congelado || DURA_CONGELADO : producto.dura;
  return dura >= NO_CADUCA ? null : hasta(sumaDias(entrada.desde, dura), false);
}

/**
 * Sets the date of the package, for all that there still is of it today, or goes back to the catalogue's count.
 */
export function ponCaduca(despensa: Despensa, id: string, fecha: string | null, hoy = ''): void {
  const entrada = despensa[id];
  if (!entrada) return;
  if (entrada.viejo && entrada.viejo.vence >= hoy) delete entrada.viejo;
  if (fecha) entrada.caduca = fecha;
  else delete entrada.caduca;
}

export interface PorCaducar extends Caducidad {
  id: string;
  n: number;
}

/** What spoils within those days, and what already did; the most pressing first. */
export function loQueCaduca(
  despensa: Despensa,
  producto: BuscaProducto,
  hoy: string,
  enDias = 7,
): PorCaducar[] {
  const lista: PorCaducar[] = [];
  for (const [id, entrada] of Object.entries(despensa)) {
    const cad = caducidad(entrada, producto(id), hoy);
    if (cad && cad.dias <= enDias) lista.push({ id, ...cad, n: entrada.n });
  }
  return lista.sort((a, b) => a.dias - b.dias);
}

export const urgencias = (
  despensa: Despensa,
  producto: BuscaProducto,
  hoy: string,
  enDias = 7,
): Record<string, number> =>
  Object.fromEntries(loQueCaduca(despensa, producto, hoy, enDias).map(({ id, dias }) => [id, dias]));
