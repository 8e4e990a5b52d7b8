import type { LineaCompra, Tienda } from '../../tipos/compra';
import { deAntes } from './marcar';
import { agrupaPorTandas, type GrupoTanda } from './tandas';

/** The shop that a line goes under: a supermarket that is switched off gives way to the first active one. */
export function tiendaPara(
  id: string | null | undefined,
  { tiendas, activas }: { tiendas: readonly Tienda[]; activas: readonly string[] },
): string {
  const tienda = tiendas.find(t => t.id === id);
  if (id && ((tienda && !tienda.web) || activas.includes(id))) return id;
  return activas[0] ?? 'mercadona';
}

const etiquetas = (direccion: string): string[] => {
  const partes = new URL(direccion).hostname.toLowerCase().split('.');
  return partes[0] === 'www' ? partes.slice(1) : partes;
};

/** The shop of a link: the same host, or one that has the shop's id as a whole label. */
export function tiendaEnlace(enlace: string, tiendas: readonly Tienda[]): string | null {
  try {
    const host = etiquetas(enlace);
    const esDelEnlace = ({ id, web }: Tienda) =>
      host.includes(id) || (!!web && etiquetas(web).join('.') === host.join('.'));
    return tiendas.find(esDelEnlace)?.id ?? null;
  } catch {
    return null;
  }
}

/**
 * The batch to buy today with what is pending of it. Of the first batch only on a big-shop day, or when it was
 * made for today on an earlier one.
 */
export function tandaDeHoy(
  compra: readonly LineaCompra[],
  hoy: string,
  grandes: readonly string[],
): (GrupoTanda & { grande: boolean }) | null {
  const grande = grandes.includes(hoy);
  const grupos = agrupaPorTandas(compra.filter(l => !deAntes(l, hoy)));
  const tanda = grupos.find(
    ({ tanda, lineas }, i) => tanda === hoy && (grande || i > 0 || lineas.some(l => l.luego)),
  );
  const lineas = tanda?.lineas.filter(l => !l.hecho) ?? [];
  return lineas.length ? { tanda: hoy, lineas, grande } : null;
}
