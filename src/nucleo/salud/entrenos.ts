// The phone's types of workout, in Spanish.

import type { Sesion } from '../tipos/cuidados';

const ENTRENOS: Readonly<Record<string, readonly string[]>> = {
  Correr: ['running'],
  Caminar: ['walking'],
  Senderismo: ['hiking'],
  Bici: ['cycling'],
  'Bici estática': ['bikingStationary'],
  Natación: ['swimming'],
  Piscina: ['swimmingPool'],
  Pesas: ['strengthTraining', 'traditionalStrengthTraining', 'weightlifting'],
  Funcional: ['functionalStrengthTraining'],
  HIIT: ['highIntensityIntervalTraining'],
  Cross: ['crossTraining'],
  Elíptica: ['elliptical'],
  Remo: ['rowing', 'rowingMachine'],
  Yoga: ['yoga'],
  Pilates: ['pilates'],
  Estiramientos: ['stretching'],
  Movilidad: ['flexibility'],
  Core: ['coreTraining'],
  Calistenia: ['calisthenics'],
  Circuito: ['bootCamp'],
  Baile: ['dance', 'dancing'],
  Fútbol: ['soccer'],
  Baloncesto: ['basketball'],
  Tenis: ['tennis'],
  Pádel: ['padel', 'pickleball'],
  Squash: ['squash'],
  Escalada: ['climbing', 'rockClimbing'],
  Boxeo: ['boxing'],
  'Artes marciales': ['martialArts'],
  Escaleras: ['stairClimbing'],
  Meditación: ['meditation'],
};
const NOMBRE = new Map(
  Object.entries(ENTRENOS).flatMap(([nombre, tipos]) => tipos.map(tipo => [tipo, nombre] as const)),
);

/** Of a workout that does not tell what it was. */
export const SIN_NOMBRE = 'Ejercicio';
export const nombreEntreno = (tipo: string | null | undefined): string =>
  NOMBRE.get(tipo ?? '') ?? SIN_NOMBRE;

/** What a session is called, whoever brought it. */
export const nombreSesion = (s: Sesion, otro = 'Gimnasio'): string =>
  s.deSalud ? nombreEntreno(s.nombre) : s.nombre || (s.tipo === 'correr' ? 'Carrera' : otro);
