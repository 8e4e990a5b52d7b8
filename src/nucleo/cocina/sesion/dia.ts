import { diaSemana, difDias, sumaDias } from '../../fechas';

/** Days the session cooks for. */
export const DIAS_SESION = 7;
/** Days during which a session done is not proposed again. */
export const DIAS_SESION_HECHA = 5;

/** The next session from a day, that day included. `dia`: its weekday, Sunday when it is not one. */
export function diaDeSesion(dia: number | null | undefined, desde: string): string {
  const semanal = Number.isInteger(dia) ? dia : 0;
  for (let i = 0; i < 7; i++) {
    const iso = sumaDias(desde, i);
    if (diaSemana(iso) === semanal) return iso;
  }
  return desde;
}

export const diasDeLaSesion = (sesionIso: string): string[] =>
  Array.from({ length: DIAS_SESION }, (_, i) => sumaDias(sesionIso, i + 1));

export const sesionHechaHacePoco = (hecha: string | null | undefined, hoy: string): boolean =>
  !!hecha && difDias(hecha, hoy) < DIAS_SESION_HECHA;

/** Whether to propose the session: on its eve and on its day, unless done lately. */
export const tocaSesion = (hecha: string | null | undefined, sesionIso: string, hoy: string): boolean =>
  !sesionHechaHacePoco(hecha, hoy) && difDias(hoy, sesionIso) <= 1;
