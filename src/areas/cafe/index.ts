import type { Area } from '../../cascara';
import { html } from '../../nucleo/html';
import { acciones } from './acciones';
import { renderCafe } from './pantalla';

export const cafe: Area = {
  nombre: 'café',
  modulos: {
    cafe: {
      icono: 'cafe',
      nombre: 'Café',
      de: 'El tueste, el molino y los segundos de cada espresso, para clavar el de por la mañana sin otra app. En Casa → Cocina.',
    },
  },
  acciones,
  secciones: { comida: { pinta: renderCafe, ancla: 'diario-cafe', nombre: 'el diario de café' } },
  bloques: { 'c-cafe': html`<div id="diario-cafe"></div>` },
  grupos: [{ caja: 'seg-cafe-valor', atributo: 'data-valor', campo: 'cf-valor' }],
};
