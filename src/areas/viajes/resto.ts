import type { Area } from '../../cascara';
import { accionesViaje } from './acciones';
import { accionesModo, cambiosModo } from './accionesModo';
import { apuntarViaje, quitarViaje } from './menu';
import { renderFuera } from './pantalla';

/** What the first screen does without. */
export const pantallasDeViajes: Area = {
  nombre: 'pantallas de viajes',
  acciones: { ...accionesViaje, ...accionesModo },
  cambios: cambiosModo,
  pantallas: { 'mod-fuera': renderFuera },
  inspeccion: { apuntarViaje, quitarViaje },
};
