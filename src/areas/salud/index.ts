import type { Area } from '../../cascara';
import { abrirCuerpo, elegirSubtab, renderCuerpo, resumenCuerpo } from './cuerpo';
import { pesoActual } from './datos';

export const salud: Area = {
  nombre: 'salud',
  acciones: {
    'abrir-cuerpo': abrirCuerpo,
    'cuerpo-tab': ({ b }) => elegirSubtab(b.dataset.t ?? 'hoy'),
  },
  secciones: { 'mod-cuerpo': renderCuerpo },
  grupos: [{ caja: 'cuerpo-tabs', atributo: 'data-t', al: elegirSubtab }],
  vecinos: { pesoActual, resumenCuerpo },
};
