// A place that holds several areas behind a strip of its own: plants and animals, the cares, the papers.

import type { ModuloId } from '../nucleo/modulos';
import { intenta } from '../nucleo/registro';
import { $, pon } from './pagina';
import { subtabs } from './subtabs';
import { acomodar } from './tiras';

export interface Subtab {
  clave: string;
  etiqueta: string;
  /** Id of the container that the area paints into. */
  caja: string;
  pinta: () => void;
}

/** One that belongs to an optional module. */
export interface SubtabDeModulo extends Subtab {
  modulo: ModuloId;
  /** The line under the name of the tab while it shows. */
  resumen: () => string;
}
export const subtabDeModulo = (
  modulo: ModuloId,
  clave: string,
  etiqueta: string,
  pinta: () => void,
  resumen: () => string,
  caja = `${clave}-cuerpo`,
): SubtabDeModulo => ({ modulo, clave, etiqueta, caja, pinta, resumen });

export interface Juntas {
  /** Id of the screen or half that holds them. */
  pantalla: string;
  /** What the strip is called, for whoever hears it. */
  nombre: string;
  /** Id of the element that takes the strip. */
  tabsId: string;
  todas: readonly Subtab[];
  /** Those that show now: a module may be off. */
  permitidas: readonly Subtab[];
  elegida: string | undefined;
  /** Chosen when `elegida` does not show; the first one without it. */
  porDefecto?: string;
}

/** The part that shows: the chosen one while it may. */
export const parteQueSale = <P extends Subtab>({
  permitidas,
  elegida,
  porDefecto,
}: Pick<Juntas, 'elegida' | 'porDefecto'> & { permitidas: readonly P[] }): P | undefined =>
  permitidas.find(({ clave }) => clave === elegida) ??
  permitidas.find(({ clave }) => clave === porDefecto) ??
  permitidas[0];

/** Paints the strip and the chosen part, and hides the others; gives back the one that shows, '' for none. */
export function pantallaConSubtabs({
  pantalla,
  nombre,
  tabsId,
  todas,
  permitidas,
  elegida,
  porDefecto,
}: Juntas): string {
  const parte = parteQueSale({ permitidas, elegida, porDefecto });
  const pares = permitidas.map(({ clave, etiqueta }) => [clave, etiqueta] as const);
  // Within a half of a tab it is the second strip; a stacked screen has no other.
  const nivel = document.getElementById(tabsId)?.closest('.sub') ? 2 : 1;
  if (!parte || !pon(tabsId, subtabs(`${tabsId}-seg`, pares, parte.clave, { etiqueta: nombre, nivel })))
    return elegida ?? '';
  const sitios = todas.flatMap(({ caja }) => document.getElementById(caja) ?? []);
  for (const sitio of sitios) sitio.hidden = sitio.id !== parte.caja;
  // Some stand in a box of their own, which goes with the last of them.
  for (const { parentElement: cajon } of sitios)
    if (cajon) cajon.hidden = !$(':scope > :not([hidden])', cajon);
  intenta(`${pantalla}:${parte.clave}`, parte.pinta);
  acomodar($(`#${pantalla}`) ?? undefined);
  return parte.clave;
}
