import type { Area, PintorPropio } from '../../cascara';
import { html } from '../../nucleo/html';
import { acciones } from './acciones';
import { renderDomingo } from './pantalla';
import { renderSemanaCocina } from './semana';
import './vista';

const semana: PintorPropio = {
  pinta: renderSemanaCocina,
  ancla: 'hitos-comida',
  nombre: 'la semana de cocina',
  soloALaVista: true,
};

export const cocina: Area = {
  nombre: 'cocina',
  acciones,
  secciones: {
    comida: [
      semana,
      { pinta: renderDomingo, ancla: 'sesion-cocina', nombre: 'la sesión de cocina', soloALaVista: true },
    ],
    // Its shops follow the list.
    compra: [semana],
  },
  bloques: { 'c-domingo': html`<div id="sesion-cocina"></div>` },
};
