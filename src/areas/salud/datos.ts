// The stored readings. Screens paint from them alone: nothing here asks the phone.

import { memoPintado, S } from '../../cascara';
import { aISOMadrid, cuando, difDias, hoyISO } from '../../nucleo/fechas';
import { unicasDeSalud } from '../../nucleo/salud/deporte';
import type { DatosSalud, EntrenoHC, Noche } from '../../nucleo/tipos/cuidados';

/** The readings while health is connected. */
export const saludDatos = (): DatosSalud | null => (S.salud?.on && S.salud.datos) || null;

export const suenoDe = (iso: string): Noche | null => saludDatos()?.sueno?.[iso] ?? null;
export const pasosDe = (iso: string): number | null => saludDatos()?.pasos?.[iso] ?? null;
export const hrvDe = (iso: string): number | null => saludDatos()?.hrv?.[iso] ?? null;

/** The phone's workouts, each once. */
export const entrenosHC = (): EntrenoHC[] =>
  memoPintado('entrenosHC', () => unicasDeSalud(saludDatos()?.ejercicio ?? []));

/** An older weight says nothing of what to eat now. */
const DIAS_PESO = 60;

/** The latest weight of the phone, in kilos. */
export function pesoActual(): number | null {
  const peso = saludDatos()?.peso ?? {};
  const ultimo = Object.keys(peso).sort().at(-1);
  return ultimo && difDias(ultimo, hoyISO()) <= DIAS_PESO ? (peso[ultimo] ?? null) : null;
}

/** How the connection is, in a few words. */
export function estadoSaludCorto(): string {
  if (!S.salud?.on) return 'Sin conectar';
  const { datos, cuando: leido } = S.salud;
  if (!datos) return 'Conectado, sin datos aún';
  return `Al día · ${leido ? cuando(aISOMadrid(Date.parse(leido))) : 'hace un momento'}`;
}
