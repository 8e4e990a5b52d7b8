// What is presumably at home: nobody marks every meal.

import { memoPintado, producto, receta, S } from '../../cascara';
import * as despensa from '../../nucleo/compra/despensa';
import { hoyISO, minutosAhora } from '../../nucleo/fechas';

const casa = () => ({
  despensa: S.despensa,
  plan: S.plan,
  receta,
  producto,
  hoy: hoyISO(),
  minutos: minutosAhora(),
});
/** The pantry less what the meals that nobody marked have presumably taken. */
export const despensaSupuesta = () =>
  memoPintado('despensa-supuesta', () => despensa.despensaSupuesta(casa()));
/** What is presumably at home of a product, in its unit. */
export const tengoEnCasa = (id: string): number => despensa.tengoDe(despensaSupuesta(), id, producto(id));
