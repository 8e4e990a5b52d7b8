import { D, S } from '../../../cascara';
import { tiendaPara as tiendaParaEntre } from '../../../nucleo/compra/compra';
import { sinTildes } from '../../../nucleo/formato';
import type { LineaCompra, Tienda } from '../../../nucleo/tipos/compra';

/** The shops switched on, in the order of the table. */
export const tiendasActivas = (): string[] => S.tiendas ?? D.tiendas.activas_por_defecto;
export const tiendaDe = (id: string | null | undefined): Tienda | undefined => D.iTienda.get(id ?? '');
export const nombreTienda = (id: string): string => tiendaDe(id)?.nombre ?? id;

/** The shop that a line goes under: one switched off gives way to the first active one. */
export const tiendaPara = (id: string | null | undefined): string =>
  tiendaParaEntre(id, { tiendas: D.tiendas.tiendas, activas: tiendasActivas() });

/** Where to look for something in the shop it goes under; nothing for a shop without a web. */
export function enlaceTienda({ tienda, nombre }: Pick<LineaCompra, 'tienda' | 'nombre'>): string {
  const dondeVa = tiendaDe(tiendaPara(tienda)) ?? D.tiendas.tiendas[0];
  return dondeVa?.busca?.replace('{q}', () => encodeURIComponent(nombre)) ?? dondeVa?.web ?? '';
}

/** The shop that a receipt names, if the app knows it. */
export function tiendaDelTicket(nombre: string | null | undefined): string | null {
  const leida = sinTildes(nombre);
  if (!leida) return null;
  return D.tiendas.tiendas.find(t => leida.includes(sinTildes(t.nombre)) || leida.includes(t.id))?.id ?? null;
}
