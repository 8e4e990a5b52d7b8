// Sheets that show the ledger follow it: after a change or an undo over them they show what is there now.

import { $, hayHoja, rehacerHoja } from '../../cascara';

let viva: { abre: () => void; cuerpo: Element | null | undefined } | undefined;
const aLaVista = () => hayHoja() && !!viva?.cuerpo?.isConnected;

/** Opens a sheet that is shown again whenever the money is painted. The same one again keeps the reader's place. */
export function hojaViva(abre: () => void) {
  if (aLaVista() && viva?.abre === abre) rehacerHoja(abre);
  else abre();
  viva = { abre, cuerpo: $('#hoja-cuerpo')?.firstElementChild };
}

export function rehacerViva() {
  if (viva && aLaVista()) hojaViva(viva.abre);
}
