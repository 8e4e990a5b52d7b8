// The cycle of each day; none while its module is off.

import { memoPintado, modulo, S } from '../../../cascara';
import { hoyISO } from '../../../nucleo/fechas';
import * as nucleo from '../../../nucleo/salud/ciclo';

/**
 * By then the period of the longest cycle is late: with child, after the last one of all, or where nobody notes them, no
 * phase is told.
 */
const SIN_FASE = 44;

export const ciclo = (iso = hoyISO()): nucleo.EstadoCiclo | null =>
  modulo('ciclo')
    ? memoPintado(`ciclo-${iso}`, () => {
        const e = nucleo.estadoCiclo(S.ciclo, iso);
        return e.registrado && e.dia > SIN_FASE ? { ...e, fase: null } : e;
      })
    : null;

export const factorCicloDe = (iso: string): number => nucleo.factorCiclo(ciclo(iso));

export function sangraEl(iso: string): boolean {
  const e = ciclo(iso);
  return !!e?.registrado && e.sangrando;
}

export const diasDelCiclo = (mes: string): ReadonlyMap<string, 'registrado' | 'previsto'> =>
  modulo('ciclo') ? nucleo.diasDelMes(S.ciclo, mes, hoyISO()) : new Map();

const EN_BREVE = { regla: 'regla', folicular: 'folicular', ovulacion: 'ovulación', lutea: 'lútea' } as const;
export function resumenCiclo(): string {
  const e = ciclo();
  if (!e?.registrado) return 'Sin apuntar todavía';
  return e.fase ? `Día ${e.dia} · ${EN_BREVE[e.fase]}` : `Día ${e.dia}`;
}
