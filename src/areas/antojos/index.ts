import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { bloqueAntojos, renderAntojos } from './antojos';

export const antojos: Area = {
  nombre: 'antojos',
  acciones,
  secciones: { compra: { pinta: renderAntojos, ancla: 'antojos', nombre: 'los antojos' } },
  bloques: { 'q-antojos': bloqueAntojos },
};
