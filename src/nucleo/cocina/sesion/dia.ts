import { DIAS, diaSemana, diasSeguidos, difDias, sumaDias } from '../../fechas';

/** Days the session cooks for. */
export const DIAS_SESION = 7;
/** Days during which a session done is not proposed again. */
export const DIAS_SESION_HECHA = 5;

/** Its weekday, Sunday when it is not one. */
const semanal = (dia: number | null | undefined): number => (Number.isInteger(dia) ? dia! : 0);

/** The next session from a day, that day included. `dia`: its weekday. */
export function diaDeSesion(dia: number | null | undefined, desde: string): string {
  for (let i = 0; i < 7; i++) {
    const iso = sumaDias(desde, i);
    if (diaSemana(iso) === semanal(dia)) return iso;
  }
  return desde;
}

/** A text that speaks of a session on Sunday, and of the Thursday after it, said of one on another weekday. */
export const enSuDia = (texto: string, dia: number | null | undefined): string =>
  texto.replace(/domingo|jueves/g, que => DIAS[(semanal(dia) + (que === 'jueves' ? 4 : 0)) % 7]!);

export const diasDeLaSesion = (sesionIso: string): string[] =>
  diasSeguidos(sumaDias(sesionIso, 1), DIAS_SESION);

export const sesionHechaHacePoco = (hecha: string | null | undefined, hoy: string): boolean =>
  !!hecha && difDias(hecha, hoy) < DIAS_SESION_HECHA;

/** Whether to propose the session: on its eve and on its day, unless done lately. */
export const tocaSesion = (hecha: string | null | undefined, sesionIso: string, hoy: string): boolean =>
  !sesionHechaHacePoco(hecha, hoy) && difDias(hoy, sesionIso) <= 1;
