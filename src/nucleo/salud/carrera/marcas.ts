// What one has actually run: the best efforts, what they promise, and the last weeks in figures.

import { lunesDe, sumaDias } from '../../fechas';
import { compara } from '../../orden';
import { redondeoA } from '../../redondeo';
import { esSalida, kmDe, minDe, type Ritmos, VDOT_MAX, VDOT_MIN, vdotDe } from './ritmos';
import type { DatosCarrera, DistanciaCarrera, Salida } from './tipos';

export interface Esfuerzo {
  seg: number;
  iso: string;
  id: string;
  nombre: string;
}
/** By distance in metres. */
export type Esfuerzos = ReadonlyMap<number, Esfuerzo>;

const DISTANCIAS = [1000, 5000, 10_000, 21_097, 42_195] as const;
/** Nobody runs faster: a watch left on in the car does. */
const KM_MAS_RAPIDO = 130;

/** The times over a distance that a run holds. */
function tiemposEn(sesion: Salida, km: number): number[] {
  const parciales = (sesion.tramos ?? []).filter(parcial => parcial.km > 0 && parcial.seg > 0);
  const tiempos: number[] = [];
  // The fast stretch inside a longer run, scaled to the distance.
  for (let i = 0; i < parciales.length; i++) {
    let [hechos, seg] = [0, 0];
    for (let j = i; j < parciales.length && hechos < km - 1e-9; j++) {
      hechos += parciales[j]!.km;
      seg += parciales[j]!.seg;
    }
    if (hechos < km - 1e-9) break;
    tiempos.push((seg * km) / hechos);
  }
  if (tiempos.length) return tiempos;
  // A run's minutes are rounded: they count only where its kilometres do not reach.
  const [corridos, min] = [kmDe(sesion), minDe(sesion)];
  return corridos >= 1 && min > 0 && corridos >= 0.98 * km ? [(min * 60 * km) / corridos] : [];
}

export function mejoresEsfuerzos(
  sesiones: readonly Salida[],
  { desde = '', distancias = DISTANCIAS }: { desde?: string; distancias?: readonly number[] } = {},
): Map<number, Esfuerzo> {
  const mejores = new Map<number, Esfuerzo>();
  for (const sesion of sesiones) {
    if (!esSalida(sesion) || sesion.iso < desde) continue;
    for (const d of distancias)
      for (const tiempo of tiemposEn(sesion, d / 1000)) {
        const seg = Math.round(tiempo);
        if (seg < (KM_MAS_RAPIDO * d) / 1000 || (vdotDe(d, seg) ?? 0) >= VDOT_MAX) continue;
        if (seg < (mejores.get(d)?.seg ?? Number.POSITIVE_INFINITY))
          mejores.set(d, { seg, iso: sesion.iso, id: sesion.id ?? '', nombre: sesion.nombre ?? '' });
      }
  }
  return mejores;
}

export interface VdotDeEsfuerzo {
  vdot: number;
  /** Metres. */
  d: number;
  seg: number;
  iso: string;
}
/** A single kilometre is speed, not endurance. */
export function vdotDeEsfuerzos(esfuerzos: Esfuerzos): VdotDeEsfuerzo | null {
  let mejor: VdotDeEsfuerzo | null = null;
  for (const [d, { seg, iso }] of [...esfuerzos].sort(([a], [b]) => a - b)) {
    const vdot = d >= 3000 ? vdotDe(d, seg) : null;
    if (vdot !== null && (!mejor || vdot > mejor.vdot)) mejor = { vdot, d, seg, iso };
  }
  return mejor;
}

/** Above the slowest marathon that has a pace. */
const SEG_MAXIMOS = 12 * 3600;

export function tiempoDe(metros: number, vdot: number | null | undefined): number | null {
  if (!metros || !vdot || vdot <= VDOT_MIN) return null;
  let [rapido, lento] = [180, SEG_MAXIMOS];
  for (let i = 0; i < 50; i++) {
    const medio = (rapido + lento) / 2;
    const alcanzado = vdotDe(metros, medio);
    if (alcanzado === null || alcanzado > vdot) rapido = medio;
    else lento = medio;
  }
  return Math.round((rapido + lento) / 2);
}

export interface ObjetivosRealistas {
  vdot: number;
  vdotObjetivo: number;
  semanas: number;
  distancias: (DistanciaCarrera & {
    ahora: number;
    objetivo: number;
    ritmoAhora: number;
    ritmoObjetivo: number;
  })[];
}
const CARRERAS: readonly DistanciaCarrera[] = [
  { id: '5k', nombre: '5 km', m: 5000 },
  { id: '10k', nombre: '10 km', m: 10_000 },
  { id: 'media', nombre: 'Media maratón', m: 21_097 },
  { id: 'maraton', nombre: 'Maratón', m: 42_195 },
];
/** The higher the level, the smaller the margin. */
const freno = (vdot: number): number => (vdot > 60 ? 0.35 : vdot > 55 ? 0.5 : vdot > 48 ? 0.75 : 1);

export function objetivosRealistas(
  vdot: number | null | undefined,
  {
    semanas = 12,
    catalogo,
    distancias,
  }: { semanas?: number; catalogo?: DatosCarrera; distancias?: readonly DistanciaCarrera[] } = {},
): ObjetivosRealistas | null {
  if (!vdot || vdot <= VDOT_MIN) return null;
  const { mejoraVdotPorSemana = 0.12, mejoraVdotTope = 3 } = catalogo?.reglas ?? {};
  const mejora = Math.min(mejoraVdotTope, semanas * mejoraVdotPorSemana * freno(vdot));
  return {
    vdot,
    semanas,
    vdotObjetivo: redondeoA(vdot + mejora, 1),
    distancias: (distancias ?? catalogo?.distancias ?? CARRERAS).map(distancia => {
      const [ahora, objetivo] = [tiempoDe(distancia.m, vdot)!, tiempoDe(distancia.m, vdot + mejora)!];
      const porKm = (seg: number) => Math.round(seg / (distancia.m / 1000));
      return { ...distancia, ahora, objetivo, ritmoAhora: porKm(ahora), ritmoObjetivo: porKm(objetivo) };
    }),
  };
}

export interface ResumenSalidas {
  salidas: number;
  km: number;
  min: number;
  desnivel: number;
  ritmoMedio: number | null;
  pulsoMedio: number | null;
  masLarga: Salida | null;
  porSemana: { desde: string; km: number; min: number; salidas: number; desnivel: number }[];
  kmSemana: number | null;
  reparto: { suave: number; fuerte: number; km: number } | null;
  eficiencia: { antes: number; ahora: number; cambioPct: number; n: number } | null;
}
const media = (valores: readonly number[]): number => valores.reduce((a, b) => a + b, 0) / valores.length;

const sumaDe = (salidas: readonly Salida[]) => ({
  km: redondeoA(kmJuntos(salidas), 1),
  min: salidas.reduce((total, s) => total + minDe(s), 0),
  salidas: salidas.length,
  desnivel: salidas.reduce((total, s) => total + (Number(s.desnivel) || 0), 0),
});
const kmJuntos = (salidas: readonly Salida[]): number => salidas.reduce((total, s) => total + kmDe(s), 0);

/** How much was run easy and how much hard, kilometre by kilometre; null where nothing tells. */
function repartoDe(salidas: readonly Salida[], ritmos: Ritmos | null): ResumenSalidas['reparto'] {
  if (!ritmos) return null;
  let [suave, fuerte] = [0, 0];
  for (const { km, seg } of salidas.flatMap(s => s.tramos ?? [])) {
    if (!(km > 0 && seg > 0)) continue;
    if (seg / km < ritmos.suave.a - 10) fuerte += km;
    else suave += km;
  }
  const km = suave + fuerte;
  const parte = (de: number) => Math.round((de / km) * 100);
  return km ? { suave: parte(suave), fuerte: parte(fuerte), km: redondeoA(km, 1) } : null;
}

/** Metres a heartbeat, in the first half of the runs and in the second. */
function eficienciaDe(conPulso: readonly Salida[]): ResumenSalidas['eficiencia'] {
  const porLatido = conPulso.map(s => (kmDe(s) * 1000) / minDe(s) / s.pulsoMedio!);
  const mitad = Math.floor(porLatido.length / 2);
  if (mitad < 2) return null;
  const [antes, ahora] = [media(porLatido.slice(0, mitad)), media(porLatido.slice(mitad))];
  return { antes, ahora, cambioPct: redondeoA((ahora / antes - 1) * 100, 1), n: porLatido.length };
}

export function resumenSalidas(
  sesiones: readonly Salida[],
  { hoy = '', semanas = 12, ritmos = null }: { hoy?: string; semanas?: number; ritmos?: Ritmos | null } = {},
): ResumenSalidas {
  const desde = hoy ? sumaDias(hoy, 1 - 7 * semanas) : '';
  const salidas = sesiones
    .filter(s => esSalida(s) && s.iso >= desde && (!hoy || s.iso <= hoy))
    .sort((a, b) => compara(a.iso, b.iso));
  const semana = (lunes: string) => {
    const domingo = sumaDias(lunes, 6);
    return { desde: lunes, ...sumaDe(salidas.filter(({ iso }) => iso >= lunes && iso <= domingo)) };
  };
  const porSemana = hoy
    ? Array.from({ length: semanas }, (_, i) => semana(sumaDias(lunesDe(hoy), -7 * (semanas - 1 - i))))
    : [];
  const conKm = salidas.filter(kmDe);
  const conPulso = conKm.filter(s => s.pulsoMedio && minDe(s));
  return {
    ...sumaDe(salidas),
    ritmoMedio: conKm.length ? Math.round((sumaDe(conKm).min * 60) / kmJuntos(conKm)) : null,
    pulsoMedio: conPulso.length ? Math.round(media(conPulso.map(s => s.pulsoMedio!))) : null,
    masLarga: salidas.reduce<Salida | null>((a, s) => (kmDe(s) > (a ? kmDe(a) : 0) ? s : a), null),
    porSemana,
    kmSemana: porSemana.length ? redondeoA(media(porSemana.map(({ km }) => km)), 1) : null,
    reparto: repartoDe(salidas, ritmos),
    eficiencia: eficienciaDe(conPulso),
  };
}
