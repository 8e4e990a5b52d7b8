// The way that a track of points tells, whatever file it came in: totals and kilometres.

import { redondeoA } from '../../redondeo';
import type { Parcial } from '../carrera/tipos';

export interface Punto {
  /** Milliseconds since the epoch. */
  t: number;
  lat?: number | null;
  lon?: number | null;
  ele?: number | null;
  hr?: number | null;
  /** Metres since the start, as the file counts them. */
  dist?: number | null;
}
export interface Resumen {
  km: number;
  min: number;
  seg: number;
  desnivel: number;
  pulsoMedio: number | null;
  pulsoMax: number | null;
  inicio: string;
  tramos: Parcial[];
}

const RADIO = 6_371_000;
export function metrosEntre(a: Pick<Punto, 'lat' | 'lon'>, b: Pick<Punto, 'lat' | 'lon'>): number {
  const rad = (grados: number | null | undefined) => ((grados ?? 0) * Math.PI) / 180;
  const [lat, lon] = [rad(b.lat) - rad(a.lat), rad(b.lon) - rad(a.lon)];
  const h = Math.sin(lat / 2) ** 2 + Math.cos(rad(a.lat)) * Math.cos(rad(b.lat)) * Math.sin(lon / 2) ** 2;
  return 2 * RADIO * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** A longer step is a stop. */
const PARADA = 30;
/** Metres a second that nobody keeps up: the places of such a file are wrong. */
const IMPOSIBLE = 50;
/** Metres a second that nobody runs. */
const SPRINT = 12;
/** Metres of climb below which it is noise. */
const RUIDO = 2;

interface Paso {
  metros: number;
  seg: number;
}
/**
 * What each point adds to the way by its place. Who knows the usual speed also knows a false place, to which one rushes
 * and is back at once, and tells a tunnel, crossed at that speed, from a pause, over which neither distance nor time
 * counts.
 */
function pasosPorLugar(orden: readonly Punto[], parada: number, usual = Number.POSITIVE_INFINITY): Paso[] {
  const rapidez = (a: Punto, b: Punto) => (metrosEntre(a, b) * 1000) / (b.t - a.t);
  const vuelve = (a: Punto, desde: number) => {
    for (let i = desde; i < orden.length && orden[i]!.t - a.t <= PARADA * 1000; i++)
      if (orden[i]!.lat != null && rapidez(a, orden[i]!) < 1.5 * usual) return true;
    return false;
  };
  // Nobody knows what lies around a single point without a place; where there are more, they tell only the pulse.
  const unoSolo = orden.filter(({ lat }) => lat == null).length === 1;
  let a: Punto | null = null;
  return orden.map((b, i) => {
    const dt = i && (b.t - orden[i - 1]!.t) / 1000;
    const parado = dt > parada;
    const nada = { metros: 0, seg: parado ? 0 : dt };
    if (b.lat == null && unoSolo) a = null;
    if (b.lat == null || a?.t === b.t) return nada;
    if (a && !parado && rapidez(a, b) > Math.max(SPRINT, 3 * usual) && vuelve(a, i + 1)) return nada;
    const antes = a;
    a = b;
    if (!antes || (parado && !(Math.abs(rapidez(antes, b) / usual - 1) < 0.4))) return nada;
    return { metros: metrosEntre(antes, b), seg: dt };
  });
}
/** Metres a second. */
function velocidad(pasos: readonly Paso[]): number {
  const [metros, seg] = pasos.reduce(([m, s], paso) => [m + paso.metros, s + paso.seg], [0, 0]);
  return metros / seg;
}

export function resumir(puntos: readonly Punto[]): Resumen | null {
  const orden = puntos.filter(({ t }) => Number.isFinite(t)).sort((a, b) => a.t - b.t);
  const [primero] = orden;
  if (!primero || orden.length < 2) return null;
  const paso = (i: number) => (orden[i]!.t - orden[i - 1]!.t) / 1000;
  // Noted once a minute, every step would be a stop.
  const espaciada = orden.filter((_, i) => i > 0 && paso(i) > PARADA).length > (orden.length - 1) / 2;
  const parada = espaciada ? Number.POSITIVE_INFINITY : PARADA;
  const porLugar = pasosPorLugar(orden, parada, velocidad(pasosPorLugar(orden, parada)));
  // Not every watch tells its metres at each point: they hold until it tells the next. Before and after, places count.
  const losDice = ({ dist }: Punto) => dist != null;
  const [primera, ultima] = [orden.findIndex(losDice), orden.findLastIndex(losDice)];
  let contados = orden[primera]?.dist ?? 0;

  const tramos: Parcial[] = [];
  let [metros, seg, subido] = [0, 0, 0];
  let referencia = primero.ele ?? null;
  const todos: number[] = [];
  let desde = { metros, seg, subido, pulsos: 0 };
  const media = (pulsos: readonly number[]) =>
    pulsos.length ? Math.round(pulsos.reduce((a, b) => a + b, 0) / pulsos.length) : null;
  const cierra = () => {
    const [largo, tiempo] = [metros - desde.metros, seg - desde.seg];
    if (largo > 200 && tiempo > 0)
      tramos.push({
        km: redondeoA(largo / 1000, 3),
        seg: Math.round(tiempo),
        desnivel: Math.round(subido - desde.subido),
        pulso: media(todos.slice(desde.pulsos)),
      });
    desde = { metros, seg, subido, pulsos: todos.length };
  };

  for (let i = 1; i < orden.length; i++) {
    const b = orden[i]!;
    if (i > primera && i <= ultima) {
      const van = b.dist ?? contados;
      metros += Math.max(0, van - contados);
      contados = van;
      if (paso(i) <= parada) seg += paso(i);
    } else {
      metros += porLugar[i]!.metros;
      seg += porLugar[i]!.seg;
    }
    if (b.ele != null) {
      const sube = b.ele - (referencia ?? b.ele);
      if (sube >= RUIDO) subido += sube;
      if (referencia === null || sube >= RUIDO || sube < 0) referencia = b.ele;
    }
    if (b.hr) todos.push(b.hr);
    if (metros - desde.metros >= 1000) cierra();
  }
  cierra();
  if (metros >= IMPOSIBLE * ((orden.at(-1)!.t - primero.t) / 1000)) return null;
  return {
    km: redondeoA(metros / 1000, 3),
    min: Math.round(seg / 60),
    seg: Math.round(seg),
    desnivel: Math.round(subido),
    pulsoMedio: media(todos),
    pulsoMax: todos.length ? todos.reduce((a, b) => Math.max(a, b)) : null,
    inicio: new Date(primero.t).toISOString(),
    tramos,
  };
}
