import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { renderRecordatorios } from './caja';

export const recordatorios: Area = {
  nombre: 'recordatorios',
  acciones,
  secciones: {
    agenda: {
      pinta: renderRecordatorios,
      ancla: 'recordatorios',
      nombre: 'los recordatorios',
      soloALaVista: true,
    },
  },
};
