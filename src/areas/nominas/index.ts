import type { Area } from '../../cascara';
import { soloVista } from '../finanzas/servicios';
import { acciones as deLaFicha } from './ficha';
import { cuadrarIrpf, acciones as deLaPrevia } from './previa';
import { CONTROLES_SUELDO } from './sueldo/tab';
import './vista';

export const nominas: Area = {
  nombre: 'nominas',
  vista: {
    finSueldoModo: 'mes',
    finCascadaModo: 'mes',
    finConcModo: 'mes',
    finConcMes: '',
    finSinConcepto: [],
  },
  acciones: { ...deLaPrevia, ...deLaFicha, ...soloVista(CONTROLES_SUELDO) },
  entradas: ['no-irpf', 'no-irpf-pct', 'no-bruto'].map(id => ({
    campo: `#${id}`,
    al: () => cuadrarIrpf(id),
  })),
};
