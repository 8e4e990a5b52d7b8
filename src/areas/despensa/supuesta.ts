// What is presumably at home: nobody marks every meal.

import { memoPintado, producto, receta, S } from '../../cascara';
import * as despensa from '../../nucleo/compra/despensa';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';
import type { Despensa } from '../../nucleo/tipos/compra';

/** A pantry less what the meals that nobody marked have presumably taken: by now, or by an earlier moment. */
export const supuestaDe = (apuntada: Despensa, hoy = hoyISO(), minutos = minutosAhora()): Despensa =>
  despensa.despensaSupuesta({ despensa: apuntada, plan: S.plan, receta, producto, hoy, minutos });
export const despensaSupuesta = () => memoPintado('despensa-supuesta', () => supuestaDe(S.despensa));
/** What is presumably at home of a product, in its unit. */
export const tengoEnCasa = (id: string): number => despensa.tengoDe(despensaSupuesta(), id, producto(id));
