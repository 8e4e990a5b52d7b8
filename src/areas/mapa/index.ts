import { type Area, V } from '../../cascara';
import { alBuscar, irDestino } from './busca';
import { losDestinos } from './destinos';
import { renderHogarTodo, renderSeres } from './juntas';
import { renderMapa } from './mapa';
import { irAModulo } from './modulos';

export const mapa: Area = {
  nombre: 'mapa',
  acciones: { 'ir-destino': irDestino, 'ir-modulo': irAModulo },
  secciones: { todo: renderMapa },
  pantallas: { 'mod-seres': renderSeres, 'mod-hogar': renderHogarTodo },
  grupos: [
    {
      caja: 'seres-tabs-seg',
      atributo: 'data-t',
      al: tab => {
        V.seresTab = tab;
        renderSeres();
      },
    },
    {
      caja: 'hogar-tabs-seg',
      atributo: 'data-t',
      al: tab => {
        V.hogarTab = tab;
        renderHogarTodo();
      },
    },
  ],
  entradas: [{ campo: '#busca-dest', al: alBuscar }],
  vecinos: { prepararMapa: renderMapa, cuantosDestinos: () => losDestinos().length },
};
