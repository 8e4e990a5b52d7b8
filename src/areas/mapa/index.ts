import { type Area, invalidar, V } from '../../cascara';
import { alBuscar, alResultado, irDestino } from './busca';
import { losDestinos, olvidarDestinos } from './destinos';
import { renderHogarTodo, renderSeres } from './juntas';
import { renderCuenta, renderMapa } from './mapa';
import { irAModulo } from './modulos';

export const mapa: Area = {
  nombre: 'mapa',
  acciones: { 'ir-destino': irDestino, 'ir-modulo': irAModulo },
  secciones: {
    todo: [
      { pinta: renderCuenta, ancla: 'aj-cuenta', nombre: 'la cuenta' },
      { pinta: renderMapa, ancla: 'todo-modulos', nombre: 'el mapa', soloALaVista: true },
    ],
  },
  pantallas: { 'mod-seres': renderSeres, 'mod-hogar': renderHogarTodo },
  grupos: [
    {
      caja: 'seres-tabs-seg',
      atributo: 'data-t',
      al: tab => {
        V.seresTab = tab;
        invalidar('mod-seres');
      },
    },
    {
      caja: 'hogar-tabs-seg',
      atributo: 'data-t',
      al: tab => {
        V.hogarTab = tab;
        invalidar('mod-hogar');
      },
    },
  ],
  entradas: [{ campo: '#busca-dest', al: alBuscar }],
  intros: [{ campo: '#busca-dest', al: alResultado }],
  vecinos: { prepararMapa: olvidarDestinos, cuantosDestinos: () => losDestinos().length },
};
