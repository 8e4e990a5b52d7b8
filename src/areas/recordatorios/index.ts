import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { avisosDeRecordatorios } from './avisos';
import { renderRecordatorios } from './caja';

export const recordatorios: Area = {
  nombre: 'recordatorios',
  acciones,
  avisos: { recordatorios: avisosDeRecordatorios },
  secciones: {
    agenda: {
      pinta: renderRecordatorios,
      ancla: 'recordatorios',
      nombre: 'los recordatorios',
      soloALaVista: true,
    },
  },
};
