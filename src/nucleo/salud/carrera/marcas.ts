// What one has actually run: the best efforts, what they promise, and the last weeks in figures.

import { lunesDe, sumaDias } from '../../fechas';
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

export function mejoresEsfuerzos(
  sesiones: readonly Salida[],
  { desde = '', distancias = DISTANCIAS }: { desde?: string; distancias?: readonly number[] } = {},
): Map<number, Esfuerzo> {
  const mejores = new Map<number, Esfuerzo>();
  for (const sesion of sesiones) {
    if (!esSalida(sesion) || sesion.iso < desde) continue;
    const [km, min] = [kmDe(sesion), minDe(sesion)];
    const parciales = (sesion.tramos ?? []).filter(uno => uno.km > 0 && uno.seg > 0);
    for (const d of distancias) {
      const tiempos: number[] = [];
      // The fast stretch inside a longer run, scaled to the distance.
      for (let i = 0; i < parciales.length; i++) {
        let [hechos, seg] = [0, 0];
        for (let j = i; j < parciales.length && hechos < d / 1000 - 1e-9; j++) {
          hechos += parciales[j]!.km;
          seg += parciales[j]!.seg;
        }
        if (hechos < d / 1000 - 1e-9) break;
        tiempos.push((seg * (d / 1000)) / hechos);
      }
      // A run's minutes are rounded: they count only where its kilometres do not reach.
      if (!tiempos.length && km >= 1 && min > 0 && km * 1000 >= 0.98 * d)
        tiempos.push((min * 60 * (d / 1000)) / km);
      for (const tiempo of tiempos) {
        const seg = Math.round(tiempo);
        if (seg < (KM_MAS_RAPIDO * d) / 1000 || (vdotDe(d, seg) ?? 0) >= VDOT_MAX) continue;
        const antes = mejores.get(d);
        if (!antes || seg < antes.seg)
          mejores.set(d, { seg, iso: sesion.iso, id: sesion.id ?? '', nombre: sesion.nombre ?? '' });
      }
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
    distancias: (distancias ?? catalogo?.distancias ?? CARRERAS).map(una => {
      const [ahora, objetivo] = [tiempoDe(una.m, vdot)!, tiempoDe(una.m, vdot + mejora)!];
      const porKm = (seg: number) => Math.round(seg / (una.m / 1000));
      return { ...una, ahora, objetivo, ritmoAhora: porKm(ahora), ritmoObjetivo: porKm(objetivo) };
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

export function resumenSalidas(
  sesiones: readonly Salida[],
  { hoy = '', semanas = 12, ritmos = null }: { hoy?: string; semanas?: number; ritmos?: Ritmos | null } = {},
): ResumenSalidas {
  const desde = hoy ? sumaDias(hoy, 1 - 7 * semanas) : '';
  const salidas = sesiones
    .filter(s => esSalida(s) && s.iso >= desde && (!hoy || s.iso <= hoy))
    .sort((a, b) => (a.iso < b.iso ? -1 : a.iso > b.iso ? 1 : 0));
  const suma = (lista: readonly Salida[]) => ({
    km: redondeoA(
      lista.reduce((total, s) => total + kmDe(s), 0),
      1,
    ),
    min: lista.reduce((total, s) => total + minDe(s), 0),
    salidas: lista.length,
    desnivel: lista.reduce((total, s) => total + (Number(s.desnivel) || 0), 0),
  });
  const porSemana = hoy
    ? Array.from({ length: semanas }, (_, i) => {
        const lunes = sumaDias(lunesDe(hoy), -7 * (semanas - 1 - i));
        const domingo = sumaDias(lunes, 6);
        return { desde: lunes, ...suma(salidas.filter(({ iso }) => iso >= lunes && iso <= domingo)) };
      })
    : [];
  const total = suma(salidas);
  const kmJuntos = salidas.reduce((t, s) => t + kmDe(s), 0);
  const minConKm = salidas.reduce((t, s) => t + (kmDe(s) ? minDe(s) : 0), 0);
  const conPulso = salidas.filter(s => s.pulsoMedio && kmDe(s) && minDe(s));
  const porLatido = conPulso.map(s => (kmDe(s) * 1000) / minDe(s) / s.pulsoMedio!);
  const mitad = Math.floor(porLatido.length / 2);
  const [antes, ahora] = [media(porLatido.slice(0, mitad)), media(porLatido.slice(mitad))];

  let [suaves, fuertes] = [0, 0];
  if (ritmos)
    for (const { km, seg } of salidas.flatMap(s => s.tramos ?? []))
      if (km > 0 && seg > 0) {
        if (seg / km < ritmos.suave.a - 10) fuertes += km;
        else suaves += km;
      }
  const repartidos = suaves + fuertes;
  const parte = (km: number) => Math.round((km / repartidos) * 100);
  return {
    ...total,
    ritmoMedio: kmJuntos ? Math.round((minConKm * 60) / kmJuntos) : null,
    pulsoMedio: conPulso.length ? Math.round(media(conPulso.map(s => s.pulsoMedio!))) : null,
    masLarga: salidas.reduce<Salida | null>((a, s) => (kmDe(s) > (a ? kmDe(a) : 0) ? s : a), null),
    porSemana,
    kmSemana: porSemana.length ? redondeoA(media(porSemana.map(({ km }) => km)), 1) : null,
    reparto: repartidos
      ? { suave: parte(suaves), fuerte: parte(fuertes), km: redondeoA(repartidos, 1) }
      : null,
    eficiencia:
      mitad >= 2
        ? { antes, ahora, cambioPct: redondeoA((ahora / antes - 1) * 100, 1), n: porLatido.length }
        : null,
  };
}
