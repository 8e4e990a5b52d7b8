import { type Area, pon } from '../../cascara';
import { html } from '../../nucleo/html';
import { tarjetaSemanaReal } from '../calendario/servicios';
import { accionesViaje } from './acciones';
import { accionesModo, cambiosModo } from './accionesModo';
import { renderFuera, resumenFuera } from './pantalla';
import { sugerenciasViaje } from './propuestas';
import { tarjetaTrabajo } from './trabajo';

const renderTipo = () =>
  pon('y-tipo', html`<div class="tablero">${tarjetaSemanaReal()}${tarjetaTrabajo()}</div>`);

/** What the first screen does without. */
export const pantallasDeViajes: Area = {
  nombre: 'pantallas de viajes',
  acciones: { ...accionesViaje, ...accionesModo },
  cambios: cambiosModo,
  secciones: {
    agenda: { pinta: renderTipo, ancla: 'y-tipo', nombre: 'la semana tipo', soloALaVista: true },
  },
  pantallas: { 'mod-fuera': renderFuera },
  vecinos: { resumenFuera, sugerenciasViaje },
};
