import type { Area } from '../../cascara';
import { datosDelWidget, loProximoConHora } from './datos';
import { avisarAlWidget, escribirParaElMovil } from './fichero';
import { leerLanzamiento } from './lanzar';

export const widget: Area = {
  nombre: 'widget',
  // Whatever changes Today changes what the widgets show.
  secciones: { hoy: avisarAlWidget },
  alArrancar: leerLanzamiento,
  alVolver: leerLanzamiento,
  alIrse: escribirParaElMovil,
  inspeccion: { datosDelWidget, loProximoConHora },
};
