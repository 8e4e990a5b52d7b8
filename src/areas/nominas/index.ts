import type { Area } from '../../cascara';
import { acciones as deLaFicha } from './ficha';
import { cuadrarIrpf, acciones as deLaPrevia } from './previa';
import './vista';

export const nominas: Area = {
  nombre: 'nominas',
  acciones: { ...deLaPrevia, ...deLaFicha },
  entradas: ['no-irpf', 'no-irpf-pct', 'no-bruto'].map(id => ({
    campo: `#${id}`,
    al: () => cuadrarIrpf(id),
  })),
};
