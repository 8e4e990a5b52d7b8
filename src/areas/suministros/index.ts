import type { Area } from '../../cascara';
import { acciones } from './acciones';

export const suministros: Area = {
  nombre: 'suministros',
  modulos: {
    suministros: {
      icono: 'suministros',
      nombre: 'Suministros',
      de: 'Luz, gas y agua: tus lecturas del contador junto al recibo del banco, para saber si sube la tarifa o el consumo.',
      palabras: 'facturas recibos luz gas agua internet',
    },
  },
  acciones,
};
