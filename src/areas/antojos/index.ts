import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { bloqueAntojos, renderAntojos } from './antojos';

export const antojos: Area = {
  nombre: 'antojos',
  acciones,
  // It reads every movement: too much for each tick on the list.
  secciones: {
    compra: { pinta: renderAntojos, ancla: 'antojos', nombre: 'los antojos', soloALaVista: true },
  },
  bloques: { 'q-antojos': bloqueAntojos },
};
