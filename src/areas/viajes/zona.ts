// Whether one is away, and the hour that holds there. Asked before the first paint, without any data file.

import { renderTodo, S, unaVezPorPasada, vaciarMemo, vecinos } from '../../cascara';
import { rangoDe, zonaDeViaje } from '../../nucleo/agenda/ausencias';
import {
  aISOEn,
  desfaseMinutos,
  desfaseTexto,
  enCasa,
  horaEn,
  hoyISO,
  instanteEn,
  ponerZona,
  sumaDias,
  ZONA_CASA,
  zonaActiva,
  zonaDelDispositivo,
  zonaLegible,
} from '../../nucleo/fechas';
import { anotar, intenta } from '../../nucleo/registro';
import type { Viaje } from '../../nucleo/tipos/casa';

export const viajes = (): Viaje[] => S?.fuera ?? [];

/** Day and time of an instant by the clock at home. */
const comoEnCasa = (ahora: Date | number): string =>
  `${aISOEn(ahora, ZONA_CASA)} ${horaEn(ahora, ZONA_CASA)}`;

/** The trip that a day is spent on. */
export const viajeDe = (iso = hoyISO()): Viaje | null => rangoDe(viajes(), iso);
export const fueraHoy = (iso?: string): boolean => viajeDe(iso) !== null;

/** At 22:00 in Mexico it is tomorrow at home: the trip is on while today lies in it by any of the clocks. */
export function viajeEnCurso(): Viaje | null {
  const ahora = Date.now();
  for (const zona of [ZONA_CASA, zonaDelDispositivo(), zonaActiva()]) {
    const viaje = viajeDe(aISOEn(ahora, zona));
    if (viaje) return viaje;
  }
  return null;
}

/** The phone takes its time to tell its zone, and is asked only for a trip that goes by it. */
const zonaEn = (viaje: Viaje | null, cuando?: string): string => {
  const delMovil = viaje?.zona === 'auto' ? unaVezPorPasada('zona del móvil', zonaDelDispositivo) : '';
  return zonaDeViaje(viaje, delMovil, ZONA_CASA, cuando) ?? ZONA_CASA;
};

/** Sets the hour that the whole app goes by; true when it is another one. */
export function ajustarZona({ repintar = true } = {}): boolean {
  const viaje = viajeEnCurso();
  const zona = zonaEn(viaje, comoEnCasa(Date.now()));
  // It is saved with whatever is next.
  if (viaje?.zona === 'auto' && zona !== ZONA_CASA) viaje.alli = zona;
  if (!ponerZona(zona)) return false;
  anotar('zona', null, `ahora ${zonaActiva()}`);
  vaciarMemo();
  if (repintar)
    intenta('zona:repintar', () => {
      void vecinos.programarAvisos?.();
      renderTodo();
    });
  return true;
}

/** A trip as a day of it was: once back, the phone no longer tells where one has been. */
const comoFue = (viaje: Viaje | null, iso: string): Viaje | null =>
  viaje?.zona === 'auto' && viaje.alli && iso < hoyISO() ? { ...viaje, zona: viaje.alli } : viaje;

/** Where a day is spent: something dated belongs to the hour of its place. With its time, the days of travel are told apart. */
export function zonaDeDia(iso: string, hora?: string): string {
  const viaje = comoFue(viajeDe(iso), iso);
  const alli = zonaEn(viaje);
  // Flying west, an hour may come twice on the day of leaving: the first time, one is still at home.
  if (hora && iso === viaje?.desde && zonaEn(viaje, `${iso} ${hora}`) === ZONA_CASA) return ZONA_CASA;
  const cuando = hora ? instanteEn(iso, hora, alli) : null;
  return cuando ? zonaEn(viaje, comoEnCasa(cuando)) : alli;
}

/** The instants at which trips with an hour of their own began and ended, the oldest first. */
export const cambiosDeViaje = (): number[] =>
  viajes()
    .filter(({ zona }) => zona)
    .flatMap(({ desde, hasta, salgo = '00:00', vuelvo }) => [
      instanteEn(desde, salgo, ZONA_CASA),
      vuelvo ? instanteEn(hasta, vuelvo, ZONA_CASA) : instanteEn(sumaDias(hasta, 1), '00:00', ZONA_CASA),
    ])
    .map(Number)
    .sort((a, b) => a - b);

/** Whether the hour has changed within two days: what is taken by the clock comes sooner or later than it should. */
export const otraHora = (iso: string, hora: string): boolean =>
  [1, 2].some(dias => zonaDeDia(sumaDias(iso, -dias), hora) !== zonaDeDia(iso, hora));

/** Says that the hour is another one; nothing at home. */
export const textoZona = (): string =>
  enCasa()
    ? ''
    : `Vas con la hora de ${zonaLegible(zonaActiva())}, ${desfaseTexto(desfaseMinutos(zonaActiva()))} respecto a casa: el día, los avisos, el sueño y la agenda van en esta hora.`;

/** The same, for the diagnostics. */
export function estadoZona(): string {
  const [activa, movil] = [zonaActiva(), zonaDelDispositivo()];
  const cual = enCasa() ? 'la de casa' : `${zonaLegible(activa)} (${desfaseTexto(desfaseMinutos(activa))})`;
  return cual + (movil === activa ? '' : ` · el móvil está en ${zonaLegible(movil)}`);
}
