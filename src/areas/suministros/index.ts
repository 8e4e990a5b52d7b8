import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { resumenSuministros, textoSuministro, veredictosSuministros } from './estado';

export const suministros: Area = {
  nombre: 'suministros',
  acciones,
  vecinos: { resumenSuministros, textoSuministro, veredictosSuministros },
};
