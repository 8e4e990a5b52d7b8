// The level one runs at, and what the plan asks of each day at that level.

import { D, memoPintado, modulo, S } from '../../cascara';
import { difDias, hoyISO, sumaDias } from '../../nucleo/fechas';
import { num } from '../../nucleo/formato';
import * as nucleo from '../../nucleo/salud/carrera';
import type { Sesion } from '../../nucleo/tipos/cuidados';
import { dep, todasLasSesiones } from '../deporte/servicios';
import './vista';

export const plan = (): nucleo.PlanCarrera | null => dep().carrera?.plan ?? null;
export const objetivo = (): nucleo.ObjetivoCarrera | undefined =>
  D.carrera.objetivos.find(({ id }) => id === (dep().carrera?.objetivo ?? '5k'));
export const tipoSesion = (tipo: string): nucleo.TipoSesion | undefined => D.carrera.sesiones[tipo];
export const nombreTipo = (tipo: string): string => tipoSesion(tipo)?.nombre ?? tipo;

/** Every run, newest first. */
export const salidas = (): Sesion[] => todasLasSesiones().filter(nucleo.esSalida);

const ULTIMAMENTE = 84;
export const esfuerzosRecientes = () =>
  memoPintado('carrera:recientes', () =>
    nucleo.mejoresEsfuerzos(todasLasSesiones(), { desde: sumaDias(hoyISO(), -ULTIMAMENTE) }),
  );
export const esfuerzosDeSiempre = () =>
  memoPintado('carrera:siempre', () => nucleo.mejoresEsfuerzos(todasLasSesiones()));

export type VdotActual =
  | { vdot: number; de: 'ajustado' | 'marca' }
  | { vdot: number; de: 'esfuerzos'; esfuerzo: nucleo.VdotDeEsfuerzo }
  | { vdot: number; de: 'sesiones'; n: number };
function calculaVdot(): VdotActual | null {
  const { vdot, marca } = dep().carrera ?? {};
  if (vdot && vdot > 0) return { vdot, de: 'ajustado' };
  const deMarca = marca?.m && marca.seg ? nucleo.vdotDe(marca.m, marca.seg) : null;
  if (deMarca) return { vdot: deMarca, de: 'marca' };
  const esfuerzo = nucleo.vdotDeEsfuerzos(esfuerzosRecientes());
  return esfuerzo
    ? { vdot: esfuerzo.vdot, de: 'esfuerzos', esfuerzo }
    : nucleo.estimarVdot(todasLasSesiones());
}
export const vdotActual = (): VdotActual | null => memoPintado('carrera:vdot', calculaVdot);
export const ritmosActuales = (): nucleo.Ritmos | null => nucleo.ritmosDe(vdotActual()?.vdot);

/** With the pace of the race that one prepares. */
export const tramosDeSesion = (sesion: nucleo.SesionPlan): nucleo.Tramos =>
  nucleo.tramosDe(sesion, D.carrera, ritmosActuales(), { zonaObjetivo: objetivo()?.ritmoObjetivo ?? null });

export interface CualSesion {
  iso?: string;
  semana?: string | number;
  dia?: string | number;
}
export function sesionDelPlan({ iso, semana, dia }: CualSesion): nucleo.SesionDelDia | null {
  const vigente = plan();
  if (!vigente) return null;
  if (iso) return nucleo.sesionCarreraDe(vigente, iso);
  return nucleo.sesionCarreraDe(
    vigente,
    sumaDias(vigente.desde, (Number(semana) - 1) * 7 + ((Number(dia) + 6) % 7)),
  );
}

/** Its stretches; where one walks and runs, how much of each. */
export const enPalabras = ({ tipo, nota }: nucleo.SesionPlan, tramos: nucleo.Tramos): string =>
  (tipo === 'caminar' && nota) || nucleo.tramosTexto(tramos);

/** What the plan asks of a date, for the agenda, the meals and Today. */
export function carreraDe(iso: string) {
  const sesion = modulo('deporte') ? nucleo.sesionCarreraDe(plan(), iso) : null;
  if (!sesion || sesion.tipo === 'descanso') return null;
  const { tipo, min, semana, de } = sesion;
  const tramos = enPalabras(sesion, nucleo.tramosDe(sesion, D.carrera, ritmosActuales()));
  return { nombre: nombreTipo(tipo), min, semana, semanas: de, tramos };
}

export function semanaActual({ desde, semanas }: nucleo.PlanCarrera): number {
  return Math.min(semanas.length, Math.max(1, Math.floor(difDias(desde, hoyISO()) / 7) + 1));
}

function edadDelPerfil(): number | null {
  const anio = Number((S.perfil.nacimiento ?? '').slice(0, 4));
  return anio > 1900 ? Number(hoyISO().slice(0, 4)) - anio : null;
}
export const pulsoMaxDeHoy = (): number | null => nucleo.pulsoMaxDe(edadDelPerfil());

export const evaluar = (sesion: nucleo.SesionPlan | null, hecha: Sesion): nucleo.Evaluacion | null =>
  nucleo.evaluarSesion(sesion, hecha, {
    catalogo: D.carrera,
    vdot: vdotActual()?.vdot,
    edad: edadDelPerfil(),
  });

export interface Evaluada {
  iso: string;
  sesion: nucleo.SesionDelDia;
  hecha: Sesion;
  ev: nucleo.Evaluacion;
}
export const evaluacionesCarrera = (): Evaluada[] =>
  memoPintado('carrera:evaluaciones', () => {
    const vigente = plan();
    const desde = sumaDias(hoyISO(), -42);
    return salidas().flatMap(hecha => {
      const sesion = hecha.iso >= desde ? nucleo.sesionCarreraDe(vigente, hecha.iso) : null;
      const ev = sesion && evaluar(sesion, hecha);
      return sesion && ev ? [{ iso: hecha.iso, sesion, hecha, ev }] : [];
    });
  });

export function propuestaNivel(): nucleo.PropuestaNivel | null {
  const [vigente, actual] = [plan(), vdotActual()];
  if (!vigente || !actual) return null;
  return nucleo.ajustarNivel(
    evaluacionesCarrera().map(({ iso, sesion, ev }) => ({ iso, tipo: sesion.tipo, ...veredictoDe(ev) })),
    {
      vdot: actual.vdot,
      hoy: hoyISO(),
      desde: vigente.desde,
      ultimaSalida: salidas()[0]?.iso,
    },
  );
}
const veredictoDe = ({ veredicto, pulsoBanda }: nucleo.Evaluacion) => ({ veredicto, pulsoBanda });

export const textoVeredicto = ({ veredicto, ritmoReal }: nucleo.Evaluacion): string =>
  nucleo.VEREDICTO[veredicto] + (ritmoReal === null ? '' : ` · ${nucleo.ritmoTexto(ritmoReal)}/km`);

/** "50:00", "1:45:30". */
export function horasMinSeg(segundos: number): string {
  const [h, m, s] = [Math.floor(segundos / 3600), Math.floor(segundos / 60) % 60, Math.round(segundos) % 60];
  const dos = (n: number) => String(n).padStart(2, '0');
  return h ? `${h}:${dos(m)}:${dos(s)}` : `${m}:${dos(s)}`;
}
export const MARCAS: readonly (readonly [m: number, nombre: string])[] = [
  [5000, '5 km'],
  [10_000, '10 km'],
  [21_097, 'Media maratón'],
  [42_195, 'Maratón'],
];
export const nombreDistancia = (m: number): string =>
  MARCAS.find(([metros]) => metros === m)?.[1] ?? `${num(m / 1000, 1)} km`;
export const textoMarca = (marca: { m: number; seg: number } | null | undefined): string =>
  marca?.m ? `${nombreDistancia(marca.m)} en ${horasMinSeg(marca.seg)}` : '';

const TRAMOS: Readonly<Record<string, string>> = {
  suave: 'suave',
  tempo: 'tempo',
  maraton: 'ritmo de maratón',
  fuerte: 'fuerte',
  cuesta: 'cuesta arriba',
  trote: 'al trote',
  andar: 'andando',
  caminar: 'andando',
  objetivo: 'ritmo de carrera',
};
export const nombreTramo = (que: string): string => (Object.hasOwn(TRAMOS, que) ? TRAMOS[que]! : que);
export const ritmoDeSalida = ({ km, min }: Pick<Sesion, 'km' | 'min'>): string =>
  km && min ? nucleo.ritmoTexto((min * 60) / km) : '';
