// The pantry counts whole packages and the used fraction of the open one. Amounts are stored unrounded, so
// that what is taken and given back balances; they are rounded when read.

import { encajaEntero, paquetesPara, redondeoA } from '../../redondeo';
import type { BuscaProducto, Producto } from '../../tipos/comida';
import type { Despensa, EntradaDespensa } from '../../tipos/compra';

/** The fractions of the open package that one can say are left. */
export const FRACCIONES = [
  { parte: 1, texto: 'Entero' },
  { parte: 0.75, texto: 'Tres cuartos' },
  { parte: 0.5, texto: 'La mitad' },
  { parte: 0.25, texto: 'Un cuarto' },
  { parte: 0, texto: 'No queda nada' },
] as const;

type ConFormato = Pick<Producto, 'formato'> | null | undefined;

export const formatoDe = (producto: ConFormato): number => producto?.formato || 1;

export const cuantos = (despensa: Despensa, id: string): number => despensa[id]?.n || 0;
export const hayAlgo = (despensa: Despensa, id: string): boolean => cuantos(despensa, id) > 0;

/** What is left, in the product's unit. */
export const restanDe = (entrada: EntradaDespensa | null | undefined, producto: ConFormato): number =>
  Math.max(0, redondeoA(((entrada?.n || 0) - (entrada?.usado || 0)) * formatoDe(producto), 3));

/** The same, of the part that spoils first. */
export const restanPorVencer = (entrada: EntradaDespensa | null | undefined, producto: ConFormato): number =>
  entrada?.viejo && !entrada.caduca
    ? redondeoA(entrada.viejo.n * formatoDe(producto), 3)
    : restanDe(entrada, producto);

export const tengoDe = (despensa: Despensa, id: string, producto: ConFormato): number =>
  restanDe(despensa[id], producto);

/** What one tap on ± moves: a piece, or half a package. */
export const pasoDe = (producto: Producto): number =>
  producto.unidad === 'ud' ? 1 : formatoDe(producto) / 2;

/** What an entry knows beside its amount. */
const loDemas = ({
  caduca,
  congelado,
  contado,
  min,
  perdido,
  viejo,
}: EntradaDespensa): Partial<EntradaDespensa> => ({
  ...(caduca && { caduca }),
  ...(congelado && { congelado }),
  ...(contado && { contado }),
  ...(min !== undefined && { min }),
  ...(perdido && { perdido }),
  ...(viejo && { viejo }),
});

/** Adds or removes whole packages. Stock that starts from nothing is new: no date of the old one stays. */
export function mover(despensa: Despensa, id: string, delta: number, hoy: string): number {
  const antes = cuantos(despensa, id);
  const n = Math.max(0, antes + delta);
  const vieja = antes > 0 ? despensa[id] : undefined;
  if (n === 0) {
    delete despensa[id];
    return 0;
  }
  const entrada: EntradaDespensa = { n, desde: vieja?.desde ?? hoy, ...(vieja && loDemas(vieja)) };
  if (vieja?.usado && n >= antes) entrada.usado = vieja.usado;
  despensa[id] = entrada;
  return n;
}

/** Sets what is left, in the product's unit. */
export function ponerCantidad(
  despensa: Despensa,
  id: string,
  cantidad: number,
  { producto, hoy }: { producto?: ConFormato; hoy: string },
): number {
  const formato = formatoDe(producto);
  const queda = Math.max(0, Number(cantidad) || 0);
  if (queda < formato / 1000) {
    delete despensa[id];
    return 0;
  }
  const vieja = despensa[id];
  const n = paquetesPara(queda, formato);
  const usado = redondeoA(n - queda / formato, 9);
  const entrada: EntradaDespensa = { n, desde: vieja?.desde ?? hoy, ...(vieja && loDemas(vieja)) };
  if (usado > 0) entrada.usado = usado;
  despensa[id] = entrada;
  return queda;
}

/** Adds or takes away an amount in the product's unit. */
export const ajustar = (
  despensa: Despensa,
  id: string,
  delta: number,
  opciones: { producto?: ConFormato; hoy: string },
): number =>
  ponerCantidad(despensa, id, tengoDe(despensa, id, opciones.producto) + (Number(delta) || 0), opciones);

export interface CambioDespensa {
  id: string;
  /** Whole packages removed; negative when they came back. */
  paquetes: number;
  /** The meal took at least a whole package more than was recorded. */
  falto: boolean;
}

/** Takes away what a meal used, or gives it back. Basic products are never counted down. */
export function gastar(
  despensa: Despensa,
  cantidades: Record<string, number>,
  {
    producto,
    esBasico = () => false,
    hoy,
    signo = 1,
  }: { producto: BuscaProducto; esBasico?: (id: string) => boolean; hoy: string; signo?: 1 | -1 },
): CambioDespensa[] {
  const cambios: CambioDespensa[] = [];
  for (const [id, cantidad] of Object.entries(cantidades)) {
    if (!cantidad || esBasico(id) || (signo > 0 && !despensa[id])) continue;
    const usado = encajaEntero((despensa[id]?.usado || 0) + (signo * cantidad) / formatoDe(producto(id)));
    const enteros = Math.floor(usado);
    const hay = cuantos(despensa, id);
    const falto = enteros > hay;
    const paquetes = falto ? hay : enteros;
    if (paquetes !== 0) mover(despensa, id, -paquetes, hoy);

    const entrada = despensa[id];
    if (entrada) {
      delete entrada.usado;
      if (!falto && usado > enteros) entrada.usado = usado - enteros;
    }
    if (paquetes !== 0 || falto) cambios.push({ id, paquetes, falto });
  }
  return cambios;
}

/** One package of every basic product, save those that the user said are not there. */
export function sembrarDespensa(
  despensa: Despensa,
  catalogo: readonly Producto[],
  hoy: string,
  faltan: ReadonlySet<string> = new Set(),
): void {
  for (const { id, basico } of catalogo) {
    if (basico && !faltan.has(id)) despensa[id] = { n: 1, desde: hoy };
  }
}
