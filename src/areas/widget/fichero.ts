// What the phone shows and says while the app is closed, left to it in files.

import { hayDatos } from '../../cascara';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';
import { avisarAPresencia } from '../presencia/servicios';
import { datosDelWidget } from './datos';

let _widgetPendiente: ReturnType<typeof setTimeout> | undefined;

/** Writes them as things stand. On leaving the app nothing may wait: the page may never run again. */
export function escribirParaElMovil() {
  clearTimeout(_widgetPendiente);
  if (!movil.archivos || !hayDatos()) return;
  try {
    movil.archivos
      .writeFile({
        path: 'widget.json',
        directory: 'DATA',
        encoding: 'utf8',
        data: JSON.stringify(datosDelWidget()),
      })
      .catch((error: unknown) => anotar('widget', error));
  } catch (error) {
    anotar('widget', error);
  }
  avisarAPresencia();
}

/** The same in a moment: Today is painted in bursts. */
export function avisarAlWidget() {
  clearTimeout(_widgetPendiente);
  if (movil.archivos) _widgetPendiente = setTimeout(escribirParaElMovil, 800);
}
