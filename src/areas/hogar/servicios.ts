// What other areas may ask of life in the home.

import { hoyISO } from '../../nucleo/fechas';
import { apuntesRamitas, ramitasOn } from './ramitas';

export { hayBote, renderBote } from './bote';
export { renderCasaHogar } from './convivencia';
export { cifrasDelMes, hayMes, renderElMes, resumenMes } from './mes';

/** Who chooses tonight's film, having paid for it. */
export function canjePeliDeHoy(): { uid: string } | null {
  if (!ramitasOn()) return null;
  const hoy = hoyISO();
  return (
    apuntesRamitas().find(({ por, que, iso }) => por === 'canje' && que === 'peli' && iso === hoy) ?? null
  );
}
