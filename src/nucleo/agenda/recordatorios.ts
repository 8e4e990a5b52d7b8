// What comes back every few weeks, months or years.

import { difDias, sumaDias } from '../fechas';
import type { ModuloId } from '../modulos';
import type { AjusteRecordatorio, Recordatorio } from '../tipos/casa';

export type EstadoRecordatorio =
  | { vence: null; dias: null; estado: 'sin-fecha'; ultima: null }
  | { vence: string; dias: number; estado: 'ok' | 'pronto' | 'urgente'; ultima: string };

export function estadoRecordatorio(
  { ultima, frecuencia, aviso }: Pick<Recordatorio, 'ultima' | 'frecuencia' | 'aviso'>,
  hoy: string,
): EstadoRecordatorio {
  if (!ultima) return { vence: null, dias: null, estado: 'sin-fecha', ultima: null };
  const vence = sumaDias(ultima, frecuencia);
  const dias = difDias(hoy, vence);
  return { vence, dias, estado: dias < 0 ? 'urgente' : dias <= aviso ? 'pronto' : 'ok', ultima };
}

/** The reminders of the catalogue as the user left them, then the own ones. `modulo`: whether one is on. */
export const recordatoriosVivos = (
  catalogo: readonly Recordatorio[],
  ajustes: Record<string, AjusteRecordatorio> | null | undefined,
  propios: readonly Recordatorio[] | null | undefined,
  modulo: (id: ModuloId) => boolean,
): Recordatorio[] =>
  [
    ...catalogo.filter(r => !r.modulo || modulo(r.modulo)).map(r => ({ ...r, ...ajustes?.[r.id] })),
    ...(propios ?? []),
  ].filter(({ off }) => !off);

export interface RecordatorioActivo {
  r: Recordatorio;
  e: Extract<EstadoRecordatorio, { vence: string }>;
}

/** Those due or about to be, the nearest first. */
export const recordatoriosActivos = (vivos: readonly Recordatorio[], hoy: string): RecordatorioActivo[] =>
  vivos
    .flatMap(r => {
      const e = estadoRecordatorio(r, hoy);
      return e.vence !== null && e.estado !== 'ok' ? [{ r, e }] : [];
    })
    .sort((a, b) => a.e.dias - b.e.dias);
