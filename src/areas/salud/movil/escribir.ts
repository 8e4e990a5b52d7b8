// What the app notes in the phone's health records. True when it is written.

import { conTiempo } from '../../../nucleo/conTiempo';
import { anotar } from '../../../nucleo/registro';
import { movil } from '../../../plataforma';
import { MS_PREGUNTA } from './pregunta';

async function guarda(dataType: string, value: number, unit: string): Promise<boolean> {
  if (!movil.salud) return false;
  const ahora = new Date().toISOString();
  const muestra = { dataType, value, unit, startDate: ahora, endDate: ahora };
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
export const apuntarPeso = (kg: number) => guarda('weight', kg, 'kilogram');
