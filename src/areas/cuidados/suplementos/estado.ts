// What one takes, when, and on which days it was taken.

import { D, S } from '../../../cascara';
import { hoyISO, sumaDias } from '../../../nucleo/fechas';
import * as nucleo from '../../../nucleo/salud/suplementos';
import {
  esDeLaNoche,
  type GrupoTomas,
  MOMENTOS_SUPL,
  momentoPropuesto as momentoDe,
  momentoSupl,
  porHora,
  primeraHora,
} from '../../../nucleo/salud/tomas';
import type { CicloSuplemento, Suplemento } from '../../../nucleo/tipos/cuidados';
import { alergiasVetadas } from '../../comida/servicios';
import { comoSeVive, diaDeLaNoche, type GrupoDelDia } from '../tomas';
import '../vista';

export const catalogoSupl = (): readonly Suplemento[] => D.suplementos?.suplementos ?? [];
export const suplDe = (id: string | undefined): Suplemento | undefined =>
  catalogoSupl().find(s => s.id === id);
/** "Magnesio (bisglicinato o citrato)" is magnesium to everybody. */
export const nombreCorto = ({ nombre }: Suplemento): string => nombre.split(' (')[0]!;

export const toma = (): readonly string[] => S.supl?.toma ?? [];
/** Why whoever must avoid what it usually holds should look twice; empty for the others. */
export const alergiaA = (s: Suplemento): string =>
  nucleo.porAlergia(s, { vetados: alergiasVetadas() })?.[1] ?? '';

export const losQueTomas = (): Suplemento[] => toma().flatMap(id => suplDe(id) ?? []);

/* Phases */

export const cicloDe = (id: string): CicloSuplemento | null => S.supl?.ciclos?.[id] ?? null;
export const estadoCicloDe = (id: string): nucleo.EstadoCiclo =>
  nucleo.estadoCiclo(suplDe(id) ?? {}, cicloDe(id), hoyISO());
export const enDescanso = (id: string): boolean => cicloDe(id)?.fase === 'descansando';
export const eraDescanso = (id: string, dia: string): boolean => nucleo.eraDescanso(cicloDe(id), dia);

export interface TocaCambiar {
  id: string;
  s: Suplemento;
  e: nucleo.EstadoCiclo;
}
/** Those whose phase is complete. */
export const suplQueTocanCambiar = (): TocaCambiar[] =>
  losQueTomas()
    .map(s => ({ id: s.id, s, e: estadoCicloDe(s.id) }))
    .filter(({ e }) => e.toca);

/* Doses */

/** It is taken when it helps, not every day: it never rings, nor is it ever missing. */
export const esPuntual = ({ ciclado }: Suplemento): boolean => ciclado?.tipo === 'puntual';

export const momentoPropuesto = (id: string): string => momentoDe(suplDe(id)?.cuando);
export function pautaDe(id: string): { momento: string; hora: string } {
  const { momento, hora } = S.supl?.pauta?.[id] ?? {};
  const m = momentoSupl(momento || momentoPropuesto(id));
  return { momento: m.id, hora: hora || m.hora };
}

export const apuntada = (id: string, dia: string): boolean => !!S.supl?.hecho?.[dia]?.includes(id);

export interface TomaSupl {
  id: string;
  s: Suplemento;
  hecho: boolean;
  hora: string;
}
/** The doses of a day by moment, the earliest first; what rests is not asked for. */
export const suplDeHoy = (dia = hoyISO()): GrupoTomas<TomaSupl>[] =>
  porHora(
    MOMENTOS_SUPL.flatMap(m => {
      const dentro = losQueTomas()
        .filter(({ id }) => pautaDe(id).momento === m.id && !enDescanso(id))
        .map(s => ({ id: s.id, s, hecho: apuntada(s.id, dia), hora: pautaDe(s.id).hora }));
      const hora = primeraHora(
        m.id,
        dentro.map(d => d.hora),
      );
      return hora ? [{ m, hora, dentro }] : [];
    }),
  );

/** The same with last night's, until five. */
export const suplComoSeVive = (dia = hoyISO()): GrupoDelDia<GrupoTomas<TomaSupl>>[] =>
  comoSeVive(suplDeHoy, dia);

export const pendiente = ({ s, hecho }: TomaSupl): boolean => !hecho && !esPuntual(s);

/** What a day counts on: one that is only taken when it helps is not part of it. */
export const suplQueCuentan = (dia = hoyISO()) =>
  suplComoSeVive(dia).map(({ dentro }) => ({ dentro: dentro.filter(({ s }) => !esPuntual(s)) }));

/** Whether it was due on a day. A dose written down before it was begun counts too. */
export const tocaba = (s: Suplemento, dia: string): boolean =>
  !esPuntual(s) &&
  !eraDescanso(s.id, dia) &&
  (apuntada(s.id, dia) || nucleo.seTomaba(S.supl?.historial?.[s.id], dia));

/** What was due on a past day and nobody wrote down. Last night's may still be taken. */
export const suplSinApuntar = (dia: string): string[] =>
  losQueTomas()
    .filter(s => tocaba(s, dia) && !apuntada(s.id, dia))
    .filter(({ id }) => dia < diaDeLaNoche() || !esDeLaNoche(pautaDe(id).momento))
    .map(({ id }) => id);

export const yaApuntabaAntesDe = (dia: string): boolean =>
  Object.keys(S.supl?.hecho ?? {}).some(otro => otro < dia);

export function adherenciaDe(id: string, dias = 30): nucleo.Adherencia {
  const s = suplDe(id);
  return nucleo.adherencia(S.supl?.hecho, id, hoyISO(), { dias, esDescanso: dia => !s || !tocaba(s, dia) });
}

/** Writes a dose down; false when it was already. Whoever calls saves. */
export function apuntarToma(id: string, dia: string): boolean {
  if (apuntada(id, dia)) return false;
  S.supl.hecho = { ...S.supl.hecho, [dia]: [...(S.supl.hecho?.[dia] ?? []), id] };
  return true;
}

export const DIAS_GUARDADOS = 400;
/** Writes a dose down, or takes it back, and forgets the oldest. Whoever calls saves. */
export function alternarToma(id: string, dia: string) {
  const quedan = (S.supl.hecho?.[dia] ?? []).filter(uno => uno !== id);
  if (!apuntarToma(id, dia)) S.supl.hecho[dia] = quedan;
  const desde = sumaDias(hoyISO(), -DIAS_GUARDADOS);
  S.supl.hecho = Object.fromEntries(
    Object.entries(S.supl.hecho).filter(([iso, ids]) => ids.length && iso >= desde),
  );
}
