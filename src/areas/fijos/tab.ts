// The tab «Fijos»: what leaves by itself, and what one has committed to.

import { pliegues } from '../../cascara';
import type { Html } from '../../nucleo/html';
import { plegFin } from '../finanzas/servicios';
import { bloqueDeuda } from '../patrimonio/servicios';
import { parteFijos } from './costes';
import { parteMetas } from './metas';
import { bloquePresupuesto } from './topes';

export const vistaFijosMetas = (): Html =>
  pliegues(
    [
      plegFin(
        'fin-fijos',
        'Lo que se repite',
        'Recibos, suscripciones y cuánto suman al mes',
        parteFijos,
        true,
      ),
      plegFin('fin-presupuesto', 'Presupuesto', 'Los topes que te has puesto', bloquePresupuesto),
      plegFin('fin-metas', 'Metas', 'Para qué estás ahorrando', parteMetas),
      plegFin('fin-deuda', 'Lo que debes', 'Préstamos e hipoteca, con lo que queda', bloqueDeuda),
    ],
    { ancha: true },
  );
