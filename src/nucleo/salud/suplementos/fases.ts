// Weeks of taking a supplement, weeks of rest, and how faithfully it was taken.

import { difDias, sumaDias } from '../../fechas';
import type { CicloSuplemento, FaseSuplemento, PorDia, Suplemento, Suplementos } from '../../tipos/cuidados';

export interface EstadoCiclo {
  tipo: NonNullable<NonNullable<Suplemento['ciclado']>['tipo']>;
  fase: FaseSuplemento | 'sin-empezar';
  desde: string | null;
  dias: number | null;
  semanas: number | null;
  descanso: number | null;
  porque: string;
  mito: string | null;
  /** Days of the present phase; absent where nothing is counted down. */
  largo?: number;
  faltan: number | null;
  /** Per cent of the phase that is over. */
  parte: number | null;
  pasado: boolean;
  toca: 'descansar' | 'volver' | null;
}

export function estadoCiclo(
  { ciclado = {} }: Pick<Suplemento, 'ciclado'>,
  ciclo: CicloSuplemento | null | undefined,
  dia: string,
): EstadoCiclo {
  const { tipo = 'continuo', semanas = null, descanso = null, porque = '', mito = null } = ciclado;
  const desde = ciclo?.desde || null;
  const fase = ciclo?.fase ?? 'sin-empezar';
  const dias = desde === null ? null : Math.max(0, difDias(desde, dia));
  const estado: EstadoCiclo = {
    tipo,
    fase,
    desde,
    dias,
    semanas,
    descanso,
    porque,
    mito,
    faltan: null,
    parte: null,
    pasado: false,
    toca: null,
  };
  if (tipo !== 'ciclar' || !semanas || dias === null) return estado;
  const descansa = fase === 'descansando';
  const largo = 7 * ((descansa ? descanso : semanas) ?? 0);
  const faltan = largo - dias;
  return {
    ...estado,
    largo,
    faltan,
    pasado: faltan < 0,
    parte: largo ? Math.min(100, Math.round((100 * dias) / largo)) : 100,
    toca: faltan > 0 ? null : descansa ? 'volver' : 'descansar',
  };
}

const FASES_GUARDADAS = 20;

export const cambiarFase = (
  ciclo: CicloSuplemento | null | undefined,
  fase: FaseSuplemento,
  dia: string,
): CicloSuplemento => {
  const anterior = ciclo?.fase && ciclo.desde ? [{ fase: ciclo.fase, desde: ciclo.desde, hasta: dia }] : [];
  return { fase, desde: dia, historial: [...(ciclo?.historial ?? []), ...anterior].slice(-FASES_GUARDADAS) };
};

export const tocaHoy = (
  supl: Pick<Suplemento, 'ciclado'>,
  ciclo: CicloSuplemento | null | undefined,
  dia: string,
): boolean => estadoCiclo(supl, ciclo, dia).fase !== 'descansando';

/** Whether a day fell into a rest. */
export function eraDescanso(ciclo: CicloSuplemento | null | undefined, dia: string): boolean {
  if (!ciclo) return false;
  if (dia >= ciclo.desde) return ciclo.fase === 'descansando';
  return ciclo.historial?.find(({ desde, hasta }) => desde <= dia && dia < hasta)?.fase === 'descansando';
}

/** Whether it was being taken at all on a day, by the marks of when it was begun and dropped. */
export function seTomaba(marcas: Suplementos['historial'][string] | undefined, dia: string): boolean {
  if (!marcas?.length) return true;
  const ultima = marcas.findLast(({ desde, hasta }) => (desde ?? hasta ?? '') <= dia);
  // Before the first mark it was the other way round.
  return ultima ? !!ultima.desde : !marcas[0]?.desde;
}

export interface Adherencia {
  tomados: number;
  posibles: number;
  racha: number;
  /** Per cent; null when it was due on no day. */
  parte: number | null;
}

/** Of the days on which it was due, up to that one: on how many it was taken. */
export function adherencia(
  hecho: PorDia<readonly string[]> | null | undefined,
  id: string,
  dia: string,
  { dias = 30, esDescanso = () => false }: { dias?: number; esDescanso?: (iso: string) => boolean } = {},
): Adherencia {
  const tocaban = Array.from({ length: dias }, (_, i) => sumaDias(dia, -i)).filter(iso => !esDescanso(iso));
  const tomada = (iso: string) => !!hecho?.[iso]?.includes(id);
  // Today's may still be taken.
  const corte = tocaban.findIndex(iso => iso !== dia && !tomada(iso));
  const tomados = tocaban.filter(tomada).length;
  return {
    tomados,
    posibles: tocaban.length,
    racha: (corte < 0 ? tocaban : tocaban.slice(0, corte)).filter(tomada).length,
    parte: tocaban.length ? Math.round((100 * tomados) / tocaban.length) : null,
  };
}
