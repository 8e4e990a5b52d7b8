// What a running plan asks of a date. Apart from the making of plans, which the first screen does without.

import { diaSemana, difDias, sumaDias } from '../../fechas';
import type { PlanCarrera, SesionPlan } from './tipos';

export const ultimoDia = ({ desde, semanas }: PlanCarrera): string => sumaDias(desde, semanas.length * 7 - 1);

export interface SesionDelDia extends SesionPlan {
  iso: string;
  semana: number;
  /** Weeks of the plan. */
  de: number;
}
export function sesionCarreraDe(plan: PlanCarrera | null | undefined, iso: string): SesionDelDia | null {
  if (!plan?.desde || !iso) return null;
  const dias = difDias(plan.desde, iso);
  const semana = dias >= 0 ? plan.semanas[Math.floor(dias / 7)] : undefined;
  const sesion = semana?.sesiones.find(({ dia }) => dia === diaSemana(iso));
  return sesion && semana ? { ...sesion, iso, semana: semana.n, de: plan.semanas.length } : null;
}
