// Runs as Strava and activity files tell them, made into sessions; the same run is one, whoever brings it.

import { aISOMadrid, horaMadrid } from '../fechas';
import { compara } from '../orden';
import type { Sesion } from '../tipos/cuidados';
import type { Parcial } from './carrera/tipos';
import { minutosHora } from './deporte';

export interface ActividadStrava {
  id?: string | number | null;
  /** Local start; of a file, the instant in UTC. */
  inicio?: string | null;
  deporte?: string | null;
  nombre?: string | null;
  km?: number | null;
  min?: number | null;
  desnivel?: number | null;
  pulsoMedio?: number | null;
  pulsoMax?: number | null;
  kcal?: number | null;
  tramos?: Parcial[] | null;
  origen?: 'fichero';
}

const DE: readonly (readonly [tipo: string, nombre: string, deportes: string])[] = [
  ['correr', 'Carrera', 'Run TrailRun VirtualRun'],
  ['caminar', 'Caminata', 'Walk'],
  ['senderismo', 'Senderismo', 'Hike'],
  ['bici', 'Bici', 'Ride MountainBikeRide GravelRide VirtualRide EBikeRide'],
  ['natacion', 'Natación', 'Swim'],
  ['gimnasio', 'Pesas', 'WeightTraining'],
  ['otro', 'Ejercicio', 'Workout'],
  ['crossfit', 'Crossfit', 'Crossfit'],
  ['yoga', 'Yoga', 'Yoga'],
  ['pilates', 'Pilates', 'Pilates'],
  ['tenis', 'Tenis', 'Tennis'],
  ['padel', 'Pádel', 'Pickleball'],
  ['futbol', 'Fútbol', 'Soccer'],
  ['remo', 'Remo', 'Rowing Kayaking'],
  ['escalada', 'Escalada', 'RockClimbing'],
  ['esqui', 'Esquí', 'AlpineSki Snowboard'],
  ['surf', 'Surf', 'Surfing'],
  ['golf', 'Golf', 'Golf'],
  ['patinaje', 'Patinaje', 'Skateboard InlineSkate IceSkate'],
];
export const DEPORTE_STRAVA: ReadonlyMap<string, string> = new Map(
  DE.flatMap(([tipo, , deportes]) => deportes.split(' ').map(deporte => [deporte, tipo] as const)),
);
export const NOMBRE_STRAVA: ReadonlyMap<string, string> = new Map(DE.map(([tipo, nombre]) => [tipo, nombre]));

/** The kilometres that can be read; nothing where none were sent. */
export const parcialesDe = (tramos: unknown): Parcial[] | null =>
  Array.isArray(tramos) ? tramos.filter(uno => Number.isFinite(uno?.km) && Number.isFinite(uno?.seg)) : null;

/** Null for what cannot be read: one bad record among many must not cost the others. */
export function deStrava(a: ActividadStrava | null): Sesion | null {
  if (!a?.id || typeof a.inicio !== 'string') return null;
  const { deporte = '', inicio, origen, km } = a;
  const instante = Date.parse(inicio);
  if (Number.isNaN(instante)) return null;
  const tramos = parcialesDe(a.tramos);
  const tipo = DEPORTE_STRAVA.get(deporte ?? '') ?? 'otro';
  const deFichero = origen === 'fichero';
  return {
    id: `strava|${a.id}`,
    iso: deFichero ? aISOMadrid(instante) : inicio.slice(0, 10),
    hora: deFichero ? horaMadrid(instante) : inicio.slice(11, 16),
    tipo,
    nombre: a.nombre || NOMBRE_STRAVA.get(tipo) || deporte || 'Ejercicio',
    deporteStrava: deporte ?? '',
    min: Number(a.min) || 0,
    km: km == null ? null : Number(km),
    desnivel: a.desnivel ?? null,
    pulsoMedio: a.pulsoMedio ?? null,
    pulsoMax: a.pulsoMax ?? null,
    kcal: a.kcal ?? null,
    deStrava: true,
    stravaId: String(a.id),
    ...(origen && { origen }),
    ...(tramos?.length && { tramos }),
  };
}

export const GUARDADAS = 200;
const SIN_HORA = -9999;
function esLaMisma(a: Sesion, b: Sesion): boolean {
  const hora = (s: Sesion) => minutosHora(s.hora ?? '') ?? SIN_HORA;
  const [unos, otros] = [Number(a.km) || 0, Number(b.km) || 0];
  return (
    a.iso === b.iso &&
    Math.abs(hora(a) - hora(b)) <= 2 &&
    // Two files of a marathon differ by more than those of a short run.
    Math.abs(unos - otros) <= Math.min(0.5, Math.max(0.15, unos / 100)) + 1e-9
  );
}
const hay = (valor: unknown): boolean => valor != null && valor !== '';

/** What is empty never takes the place of a value, and a file adds to what Strava told without renaming it. */
function juntar(antes: Sesion, nueva: Sesion): Sesion {
  const llenos = (s: Sesion) => Object.fromEntries(Object.entries(s).filter(([, valor]) => hay(valor)));
  const deFichero = nueva.origen === 'fichero';
  const tramos = nueva.tramos?.length ? nueva.tramos : antes.tramos;
  const junta: Sesion = {
    ...antes,
    ...(deFichero ? { ...llenos(nueva), ...llenos(antes) } : llenos(nueva)),
    id: antes.id,
    ...(tramos && { tramos }),
  };
  if (!deFichero || !antes.origen) delete junta.origen;
  return junta;
}

export function fundirStrava(
  guardadas: readonly Sesion[],
  nuevas: readonly Sesion[],
): { lista: Sesion[]; repetidas: number; sobran: Sesion[] } {
  const porId = new Map(guardadas.map(s => [s.id, s]));
  let repetidas = 0;
  for (const nueva of nuevas) {
    if (!nueva.id) continue;
    let antes = porId.get(nueva.id);
    if (!antes) {
      antes = [...porId.values()].find(otra => esLaMisma(otra, nueva));
      if (antes) repetidas++;
    }
    porId.set(antes?.id ?? nueva.id, antes ? juntar(antes, nueva) : nueva);
  }
  const lista = [...porId.values()].sort(
    (a, b) => compara(b.iso, a.iso) || compara(b.hora ?? '', a.hora ?? ''),
  );
  return { lista: lista.slice(0, GUARDADAS), repetidas, sobran: lista.slice(GUARDADAS) };
}
