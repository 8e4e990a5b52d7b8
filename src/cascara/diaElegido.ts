import { hoyISO } from '../nucleo/fechas';
import { V } from './mundo';

/** Today, as the screen last knew it. */
let sabido = '';

/** Whether midnight has passed since the screen was last brought up to date. */
export const esOtroDia = (): boolean => !!sabido && hoyISO() !== sabido;

/** An app lives for days: the day selected in the month follows today, unless another one was chosen. */
export function seguirAHoy() {
  const hoy = hoyISO();
  if (hoy !== sabido && V.diaSel === sabido) {
    V.diaSel = hoy;
    V.mes = hoy.slice(0, 7);
  }
  sabido = hoy;
}
