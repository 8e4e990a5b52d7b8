import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { avisosDeMascotas } from './avisos';
import { resumenMascotas, sanidadDeMascotas, tareasDeMascotas } from './estado';
import { renderMascotas } from './lista';

export const mascotas: Area = {
  nombre: 'mascotas',
  acciones,
  avisos: { cartilla: avisosDeMascotas },
  vecinos: { renderMascotas, resumenMascotas, sanidadDeMascotas, tareasDeMascotas },
};
