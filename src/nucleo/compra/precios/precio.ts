import { difDias } from '../../fechas';
import { compara } from '../../orden';
import { redondeoA } from '../../redondeo';
import type { PrecioOrientativo, PrecioPropio, PreciosPropios } from '../../tipos/compra';

/** Where prices come from: the app's data, and what the user wrote. */
export interface FuentesPrecio {
  deFuera: Record<string, PrecioOrientativo>;
  mios: PreciosPropios;
}

export type Precio = (PrecioPropio & { mio: true }) | (PrecioOrientativo & { mio: false });
export type BuscaPrecio = (id: string) => { precio: number } | null | undefined;

/** The user's price always wins over the indicative one; null when there is none. */
export function precioDe(id: string | null | undefined, { deFuera, mios }: FuentesPrecio): Precio | null {
  if (!id) return null;
  const mio = mios[id];
  if (mio && mio.precio > 0) return { ...mio, mio: true };
  const orientativo = deFuera[id];
  return orientativo && orientativo.precio > 0 ? { ...orientativo, mio: false } : null;
}

/**
 * Writes a price of the user's own, in euros for one package. Each shop keeps its last one; that of a shop that the
 * app does not know serves estimates, and no comparison.
 */
export function apuntarPrecio(
  precios: PreciosPropios,
  id: string,
  precio: number,
  tienda: string | null,
  hoy: string,
): void {
  const { tienda: _, ...viejo }: Partial<PrecioPropio> = precios[id] ?? {};
  const nuevo = { precio, desde: hoy };
  precios[id] = tienda
    ? { ...viejo, ...nuevo, tienda, tiendas: { ...viejo.tiendas, [tienda]: nuevo } }
    : { ...viejo, ...nuevo };
}

export interface MasBarata {
  tienda: string;
  precio: number;
  ahorro: number;
  /** The dearest shop. */
  contra: string;
  precioContra: number;
  tiendas: number;
}

/** The shop where a product is clearly cheaper, by the user's own recent prices. */
export function masBarataDe(
  id: string,
  {
    mios,
    hoy,
    dias = 90,
    minimo = 0.15,
  }: { mios: PreciosPropios; hoy?: string; dias?: number; minimo?: number },
): MasBarata | null {
  const filas = Object.entries(mios[id]?.tiendas ?? {})
    .filter(([, { precio, desde }]) => precio > 0 && (!hoy || !desde || difDias(desde, hoy) <= dias))
    .sort(([, a], [, b]) => a.precio - b.precio);
  const [barata] = filas;
  const cara = filas.at(-1);
  if (!barata || !cara || filas.length < 2) return null;
  const ahorro = redondeoA(cara[1].precio - barata[1].precio, 2);
  if (ahorro / cara[1].precio < minimo) return null;
  return {
    tienda: barata[0],
    precio: barata[1].precio,
    ahorro,
    contra: cara[0],
    precioContra: cara[1].precio,
    tiendas: filas.length,
  };
}

export interface PrecioViejo {
  id: string;
  precio: number | null;
  mio: boolean;
  /** Infinite without a price or without its date. */
  dias: number;
}

/** The prices that most need a look: those missing first, then the oldest. */
export function masViejos(
  ids: readonly string[],
  { hoy, cuantos = 6, ...fuentes }: FuentesPrecio & { hoy: string; cuantos?: number },
): PrecioViejo[] {
  return ids
    .map(id => {
      const precio = precioDe(id, fuentes);
      const dias = precio?.desde ? difDias(precio.desde, hoy) : Number.POSITIVE_INFINITY;
      return { id, precio: precio?.precio ?? null, mio: precio?.mio ?? false, dias };
    })
    .sort((a, b) => (a.dias === b.dias ? compara(a.id, b.id) : b.dias - a.dias))
    .slice(0, cuantos);
}
