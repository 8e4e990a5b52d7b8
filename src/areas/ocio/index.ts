import type { Area } from '../../cascara';
import { acciones, elegirTipo } from './acciones';
import { resumenOcio, titulosOcio } from './estado';
import { renderOcio } from './pantalla';

export const ocio: Area = {
  nombre: 'ocio',
  acciones,
  pantallas: { 'mod-ocio': renderOcio },
  grupos: [
    { caja: 'seg-oc-tipo', atributo: 'data-oc-tipo', campo: 'oc-tipo', al: elegirTipo },
    { caja: 'seg-oc-estado', atributo: 'data-oc-estado', campo: 'oc-estado' },
  ],
  vecinos: { resumenOcio, titulosOcio },
};
