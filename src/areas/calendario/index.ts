import { type Area, basePuente } from '../../cascara';
import { usarBase } from './red';
import { sincronizarCalendario } from './sincro';

export const calendario: Area = {
  nombre: 'calendario',
  vecinos: { sincronizarCalendario },
  alCargarDatos: () => usarBase(basePuente()),
};
