// The reminders as they stand today, and what changes them.

import { D, guardar, memoPintado, modulo, S } from '../../cascara';
import * as reglas from '../../nucleo/agenda/recordatorios';
import { hoyISO, sumaDias } from '../../nucleo/fechas';
import type { AjusteRecordatorio, Recordatorio } from '../../nucleo/tipos/casa';

/** Warned of for its whole cycle, as a weekly one with a week's warning, it would never be silent: half of it is enough. */
const conDescanso = (r: Recordatorio): Recordatorio =>
  r.aviso >= r.frecuencia ? { ...r, aviso: Math.floor(r.frecuencia / 2) } : r;

export const recordatorios = (): Recordatorio[] =>
  reglas.recordatoriosVivos(D.recordatorios.recordatorios, S.rec, S.recProp, modulo).map(conDescanso);
export const recordatorioDe = (id: string | undefined): Recordatorio | undefined =>
  recordatorios().find(r => r.id === id);

export const estadoRecordatorio = (r: Recordatorio): reglas.EstadoRecordatorio =>
  reglas.estadoRecordatorio(r, hoyISO());

/** Those due or about to be, the nearest first. */
export const recordatoriosActivos = (): reglas.RecordatorioActivo[] =>
  memoPintado('recordatorios-activos', () => reglas.recordatoriosActivos(recordatorios(), hoyISO()));

// Whoever calls these records the undo step before, and repaints after.

function cambiar(id: string, cambio: AjusteRecordatorio) {
  const propio = S.recProp.find(r => r.id === id);
  if (propio) Object.assign(propio, cambio);
  else S.rec[id] = { ...S.rec[id], ...cambio };
  guardar();
}

/** Writes down when it was last done, and how often it comes back if that is told too. */
export const hacerRecordatorio = (id: string, dia = hoyISO(), frecuencia?: number) =>
  cambiar(id, { ultima: dia, movida: undefined, ...(frecuencia && { frecuencia }) });

/** Makes it due on a day, which says nothing of when it was last done. */
export function moverRecordatorio(id: string, dia: string, frecuencia?: number) {
  const cada = Math.max(1, frecuencia ?? recordatorioDe(id)?.frecuencia ?? 1);
  cambiar(id, { ultima: sumaDias(dia, -cada), movida: true, ...(frecuencia && { frecuencia }) });
}
