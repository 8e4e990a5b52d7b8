import type { Area } from '../../cascara';
import { accionesViaje } from './acciones';
import { accionesModo, cambiosModo } from './accionesModo';
import { apuntarViaje, quitarViaje } from './menu';
import { renderFuera, resumenFuera } from './pantalla';
import { sugerenciasViaje } from './propuestas';

/** What the first screen does without. */
export const pantallasDeViajes: Area = {
  nombre: 'pantallas de viajes',
  acciones: { ...accionesViaje, ...accionesModo },
  cambios: cambiosModo,
  pantallas: { 'mod-fuera': renderFuera },
  vecinos: { resumenFuera, sugerenciasViaje },
  inspeccion: { apuntarViaje, quitarViaje },
};
