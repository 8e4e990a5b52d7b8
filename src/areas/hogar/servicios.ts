// What other areas may ask of life in the house.

import { hoyISO } from '../../nucleo/fechas';
import { apuntesRamitas, ramitasOn } from './ramitas';

/** Who chooses tonight's film, having paid for it. */
export function canjePeliDeHoy(): { uid: string } | null {
  const hoy = hoyISO();
  const suyo = ({ por, que, iso }: ReturnType<typeof apuntesRamitas>[number]) =>
    por === 'canje' && que === 'peli' && iso === hoy;
  return (ramitasOn() && apuntesRamitas().find(suyo)) || null;
}
