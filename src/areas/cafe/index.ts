import type { Area } from '../../cascara';
import { html } from '../../nucleo/html';
import { acciones } from './acciones';
import { renderCafe } from './pantalla';

export const cafe: Area = {
  nombre: 'café',
  acciones,
  secciones: { comida: { pinta: renderCafe, ancla: 'diario-cafe', nombre: 'el diario de café' } },
  bloques: { 'c-cafe': html`<div id="diario-cafe"></div>` },
  grupos: [
    { caja: 'ct-valores', atributo: 'data-valor', campo: 'ct-valor' },
    { caja: 'cg-abierto', atributo: 'data-cafe-abierto', varios: true },
  ],
};
