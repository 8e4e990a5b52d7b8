import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { avisosDeRecordatorios } from './avisos';
import { renderRecordatorios } from './caja';
import { vence } from './vence';

export const recordatorios: Area = {
  nombre: 'recordatorios',
  acciones,
  vence: [vence],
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
