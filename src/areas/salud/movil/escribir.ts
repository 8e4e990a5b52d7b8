// What the app notes in the phone's health records. True when it is written.

import { conTiempo } from '../../../nucleo/conTiempo';
import { anotar } from '../../../nucleo/registro';
import { type Escritura, movil } from '../../../plataforma';
import { MS_PREGUNTA } from './pregunta';

/** The phone refuses a meal or a drink that takes no time at all. */
const DURA = 1000;

async function guarda<T extends keyof Escritura>(
  dataType: T,
  value: number,
  unit: Escritura[T],
  dura = DURA,
): Promise<boolean> {
  if (!movil.salud) return false;
  const ahora = Date.now();
  const hora = (ms: number) => new Date(ms).toISOString();
  const muestra = { dataType, value, unit, startDate: hora(ahora - dura), endDate: hora(ahora) };
  try {
    return await conTiempo(
      movil.salud.saveSample(muestra).then(() => true),
      MS_PREGUNTA,
      false,
    );
  } catch (error) {
    anotar(`salud:${dataType}`, error);
    return false;
  }
}
export const apuntarComida = (kcal: number) =>
  guarda('dietaryEnergyConsumed', Math.round(kcal), 'kilocalorie');
export const apuntarAgua = (litros: number) => guarda('dietaryWater', litros, 'liter');
export const apuntarPeso = (kg: number) => guarda('weight', kg, 'kilogram', 0);
