// The moments of the day at which something is taken, and to which day a dose of the small hours belongs.

import { sumaDias } from '../fechas';
import { compara } from '../orden';

export interface Momento {
  id: string;
  nombre: string;
  corto: string;
  hora: string;
  icono: string;
}
export const MOMENTOS_SUPL: readonly [Momento, ...Momento[]] = [
  { id: 'desayuno', nombre: 'Con el desayuno', corto: 'desayuno', hora: '08:30', icono: 'sol' },
  { id: 'comida', nombre: 'Con la comida', corto: 'comida', hora: '14:30', icono: 'comida' },
  { id: 'entreno', nombre: 'Antes de entrenar', corto: 'entreno', hora: '18:00', icono: 'entreno' },
  { id: 'cena', nombre: 'Con la cena', corto: 'cena', hora: '21:00', icono: 'huevofrito' },
  { id: 'noche', nombre: 'Al acostarte', corto: 'noche', hora: '23:00', icono: 'luna' },
];
export const momentoSupl = (id: string | undefined): Momento =>
  MOMENTOS_SUPL.find(m => m.id === id) ?? MOMENTOS_SUPL[0];

/** Words of the text that tells when to take something; the first that it holds decide. */
const PISTAS: readonly (readonly [RegExp, string])[] = [
  [/noche|acostar|dormir/, 'noche'],
  [/entrenar|antes de/, 'entreno'],
  [/ayunas|desayun/, 'desayuno'],
  [/grasa|comida/, 'comida'],
];
export const momentoPropuesto = (cuando = ''): string =>
  PISTAS.find(([pista]) => pista.test(cuando.toLowerCase()))?.[1] ?? 'desayuno';

/** Until then the night is still that of the day before. */
export const AMANECE = '05:00';

/** Whether what is taken at that moment and hour is taken after midnight. */
export const trasMedianoche = (momento: string, hora: string): boolean =>
  momento === 'noche' && hora < AMANECE;

/** An hour as the day to which its dose belongs counts it: half past twelve at bedtime is "24:30". */
const horaDelDia = (momento: string, hora: string): string =>
  trasMedianoche(momento, hora) ? `${Number(hora.slice(0, 2)) + 24}${hora.slice(2)}` : hora;

/** The earliest of the hours at which things are taken at one moment. */
export const primeraHora = (momento: string, horas: readonly string[]): string | undefined =>
  horas.toSorted((a, b) => compara(horaDelDia(momento, a), horaDelDia(momento, b)))[0];

/** What is taken at one moment of a day. */
export interface GrupoTomas<T = { hecho: boolean }> {
  m: Momento;
  /** The earliest of its doses. */
  hora: string;
  dentro: T[];
}

export const porHora = <G extends GrupoTomas<unknown>>(grupos: readonly G[]): G[] =>
  grupos.toSorted((a, b) => compara(horaDelDia(a.m.id, a.hora), horaDelDia(b.m.id, b.hora)));

/** What is taken late in the day. Until five, it is still that of yesterday. */
export const esDeLaNoche = (momento: string): boolean => momento === 'cena' || momento === 'noche';

/** The day to which that belongs now. */
export const diaDeLaNoche = (hoy: string, ahora: string): string =>
  ahora < AMANECE ? sumaDias(hoy, -1) : hoy;

export type GrupoDelDia<G> = G & { iso: string };

/** The doses that a day asks for as one lives it, each group with the day on which it counts. */
export function comoSeVive<G extends GrupoTomas<unknown>>(
  gruposDe: (iso: string) => readonly G[],
  iso: string,
  hoy: string,
  ahora: string,
): GrupoDelDia<G>[] {
  const noche = iso === hoy ? diaDeLaNoche(hoy, ahora) : iso;
  const de = (dia: string, cuales: (g: G) => boolean) =>
    gruposDe(dia)
      .filter(cuales)
      .map(g => ({ ...g, iso: dia }));
  return noche === iso
    ? de(iso, () => true)
    : [...de(noche, ({ m }) => esDeLaNoche(m.id)), ...de(iso, ({ m }) => !esDeLaNoche(m.id))];
}
