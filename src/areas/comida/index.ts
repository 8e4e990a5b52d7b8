import type { Area } from '../../cascara';
import { objetivos } from './objetivos';
import { aseguraSemana } from './plan';

export const comida: Area = {
  nombre: 'comida',
  vecinos: { aseguraSemana, objetivos },
};
