import type { Area } from '../../cascara';
import { acciones } from './acciones';
import { renderCafe } from './pantalla';

export const cafe: Area = {
  nombre: 'café',
  acciones,
  secciones: { comida: { pinta: renderCafe, ancla: 'c-cafe', nombre: 'el diario de café' } },
  grupos: [
    { caja: 'ct-valores', atributo: 'data-valor', campo: 'ct-valor' },
    { caja: 'cg-abierto', atributo: 'data-cafe-abierto', varios: true },
  ],
};
