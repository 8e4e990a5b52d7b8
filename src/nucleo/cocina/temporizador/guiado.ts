import { aISOMadrid } from '../../fechas';
import type { Sesion, SesionEnCurso } from '../../tipos/casa';
import type { PasoSesion } from '../sesion';
import { diaDeSesion } from '../sesion/dia';

interface EstadoGuiado {
  /** Since hour zero, with fraction. */
  minuto: number;
  hechos: Set<string>;
  ahora: PasoSesion[];
  siguiente: PasoSesion | null;
  atrasados: PasoSesion[];
  pendientes: number;
  total: number;
}

/** Where the session stands: what is due now, what comes next and what is behind the plan. */
export function estadoGuiado(
  pasos: readonly PasoSesion[],
  enCurso: Partial<SesionEnCurso> | null | undefined,
  ahoraMs: number,
): EstadoGuiado {
  const hechos = new Set(enCurso?.hechos);
  const minuto = enCurso?.t0 ? (ahoraMs - enCurso.t0) / 60_000 : 0;
  const pendientes = pasos.filter(({ id }) => !hechos.has(id));
  const empezados = pendientes.filter(({ min }) => min <= minuto);
  // The cook does one thing at a time; the rest runs by itself.
  const aMano = empezados.find(({ pasivo }) => !pasivo);
  const ahora = empezados.length
    ? empezados
        .filter(paso => paso.pasivo || paso === aMano)
        .sort((a, b) => a.min - b.min || Number(b.pasivo) - Number(a.pasivo))
    : pendientes.slice(0, 1);
  return {
    minuto,
    hechos,
    ahora,
    siguiente: pendientes.find(paso => !ahora.includes(paso)) ?? null,
    atrasados: pendientes.filter(paso => paso.fin < minuto && !ahora.includes(paso)),
    pendientes: pendientes.length,
    total: pasos.length,
  };
}

const vaSolo = ({ pasivo, min, fin }: PasoSesion): boolean => pasivo && fin > min;

/** The steps whose timer starts by itself when that one is done; without a step, at hour zero. */
export function arrancanCon(pasos: readonly PasoSesion[], id?: string | null): PasoSesion[] {
  if (!id) return pasos.filter(paso => paso.sintetico && paso.min === 0 && vaSolo(paso));
  const hecho = pasos.find(paso => paso.id === id);
  if (!hecho || hecho.sintetico) return [];
  const siguiente = pasos
    .filter(p => !p.sintetico && p.clave === hecho.clave && p.tanda === hecho.tanda && p.idx > hecho.idx)
    .sort((a, b) => a.idx - b.idx)[0];
  return siguiente && vaSolo(siguiente) ? [siguiente] : [];
}

export const sesionCaducada = (
  enCurso: Partial<SesionEnCurso> | null | undefined,
  sesionIso: string | null | undefined,
  ahoraMs: number,
  horas = 6,
): boolean =>
  !!enCurso?.t0 &&
  ((!!enCurso.sesionIso && !!sesionIso && enCurso.sesionIso !== sesionIso) ||
    ahoraMs - enCurso.t0 > horas * 3_600_000);

/** The running session, if it has not expired, and the day of the session: that one's, midnight or not, or the next. */
export function sesionDeAhora(
  { dia, enCurso }: Partial<Sesion>,
  ahoraMs: number,
): { iso: string; enCurso: SesionEnCurso | null } {
  const suSesion = enCurso?.t0 ? diaDeSesion(dia, aISOMadrid(enCurso.t0)) : '';
  return enCurso && !sesionCaducada(enCurso, suSesion, ahoraMs)
    ? { iso: suSesion || diaDeSesion(dia, aISOMadrid(ahoraMs)), enCurso }
    : { iso: diaDeSesion(dia, aISOMadrid(ahoraMs)), enCurso: null };
}
