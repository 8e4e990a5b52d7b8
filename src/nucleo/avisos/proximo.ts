// The next thing of a day that has an hour.

import { enMinutos } from '../fechas';

export interface ConHora {
  hora: string;
  que: string;
}
export interface Proximo extends ConHora {
  /** Minutes until then. */
  min: number;
}

/** The earliest that is not past; the first one given, of several at once. */
export const proximoConHora = (cosas: readonly ConHora[], ahora: number): Proximo | null =>
  cosas
    .map(({ hora, que }) => ({ hora: hora.padStart(5, '0'), que, min: enMinutos(hora) - ahora }))
    .filter(({ min }) => min >= 0)
    .sort((a, b) => a.min - b.min)[0] ?? null;

export function enCuanto(min: number): string {
  if (min <= 5) return 'ahora';
  return min < 60 ? `en ${min} min` : `en ${Math.floor(min / 60)} h`;
}
