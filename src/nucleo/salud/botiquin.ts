// The medicine cabinet: what it holds and lacks, and the treatments that a doctor prescribed. It proposes nothing.

import { difDias, esDia } from '../fechas';
import type { ItemBotiquin, PorDia, TipoBotiquin, Tratamiento } from '../tipos/cuidados';
import type { Movimiento } from '../tipos/dinero';
import { type GrupoTomas, type Momento, porHora } from './tomas';

type Lista<T> = readonly T[] | null | undefined;

/** What an opened syrup usually lasts. */
const PRONTO = 30;

export interface Caducidad {
  vence: string;
  dias: number;
  estado: 'pasado' | 'pronto' | 'ok';
}
export function estadoCaducidad({ caduca }: Pick<ItemBotiquin, 'caduca'>, hoy: string): Caducidad | null {
  if (!esDia(caduca)) return null;
  const dias = difDias(hoy, caduca);
  return { vence: caduca, dias, estado: dias < 0 ? 'pasado' : dias <= PRONTO ? 'pronto' : 'ok' };
}

/** What is past its date or will be within some days, the soonest first. */
export const loQueCaduca = (
  items: Lista<ItemBotiquin>,
  hoy: string,
  dentroDe = PRONTO,
): { item: ItemBotiquin; e: Caducidad }[] =>
  (items ?? [])
    .flatMap(item => {
      const e = estadoCaducidad(item, hoy);
      return e && e.dias <= dentroDe ? [{ item, e }] : [];
    })
    .sort((a, b) => a.e.dias - b.e.dias);

const sirve = (item: ItemBotiquin, hoy: string): boolean =>
  (item.n ?? 1) > 0 && estadoCaducidad(item, hoy)?.estado !== 'pasado';

export const hayDe = (items: Lista<ItemBotiquin>, tipo: string, hoy: string): boolean =>
  !!items?.some(item => item.tipo === tipo && sirve(item, hoy));

/** What a minimum kit lacks. */
export const loQueFalta = (
  items: Lista<ItemBotiquin>,
  tipos: Lista<TipoBotiquin>,
  hoy: string,
): TipoBotiquin[] => (tipos ?? []).filter(({ basico, id }) => basico && !hayDe(items, id, hoy));

/** What to pack, and what usually travels and is not there. */
export const paraElViaje = (
  items: Lista<ItemBotiquin>,
  tipos: Lista<TipoBotiquin>,
  hoy: string,
): { llevar: ItemBotiquin[]; faltan: TipoBotiquin[] } => ({
  llevar: (items ?? []).filter(item => item.viaje && sirve(item, hoy)),
  faltan: (tipos ?? []).filter(({ viaje, id }) => viaje && !hayDe(items, id, hoy)),
});

/** The last day is one of them. */
export const enCurso = ({ archivado, desde, hasta }: Tratamiento, hoy: string): boolean =>
  !archivado && esDia(desde) && desde <= hoy && !(esDia(hasta) && hasta < hoy);
export const activos = (trats: Lista<Tratamiento>, hoy: string): Tratamiento[] =>
  (trats ?? []).filter(t => enCurso(t, hoy));
/** Those over that nobody has archived yet. */
export const acabados = (trats: Lista<Tratamiento>, hoy: string): Tratamiento[] =>
  (trats ?? []).filter(t => !t.archivado && esDia(t.hasta) && t.hasta < hoy);

export interface TomaTratamiento {
  t: Tratamiento;
  hecho: boolean;
}
/** The doses of a day by moment, the earliest first. */
export const tomasDeHoy = (
  trats: Lista<Tratamiento>,
  hoy: string,
  momentos: readonly Momento[],
): GrupoTomas<TomaTratamiento>[] =>
  porHora(
    momentos.flatMap(m => {
      const dentro = activos(trats, hoy)
        .filter(t => t.momentos.includes(m.id))
        .map(t => ({ t, hecho: !!t.hecho?.[hoy]?.includes(m.id) }));
      return dentro.length ? [{ m, hora: m.hora, dentro }] : [];
    }),
  );

/** The doses taken, with that one switched. */
export function alternarToma(
  hecho: PorDia<string[]> | null | undefined,
  iso: string,
  momento: string,
): PorDia<string[]> {
  const { [iso]: delDia = [], ...resto } = hecho ?? {};
  const ahora = delDia.includes(momento) ? delDia.filter(uno => uno !== momento) : [...delDia, momento];
  return ahora.length ? { ...resto, [iso]: [...new Set(ahora)].sort() } : resto;
}

/**
 * The doses taken, once other moments take the place of some: what was taken that day at one that is gone counts at the
 * new one, or it would be asked for a second time.
 */
export function mudarTomas(
  { hecho, momentos: antes }: Pick<Tratamiento, 'hecho' | 'momentos'>,
  iso: string,
  momentos: readonly string[],
): PorDia<string[]> {
  const tomadas = hecho[iso] ?? [];
  const sinSitio = tomadas.filter(m => !momentos.includes(m));
  const nuevos = momentos.filter(m => !antes.includes(m) && !tomadas.includes(m));
  return nuevos
    .slice(0, sinSitio.length)
    .reduce((tomas, nuevo, i) => alternarToma(alternarToma(tomas, iso, sinSitio[i]!), iso, nuevo), hecho);
}

export interface AdherenciaTratamiento {
  tomadas: number;
  posibles: number;
  parte: number;
  /** Days left, today counted; null when it is open or over. */
  quedan: number | null;
}
export function adherencia(t: Tratamiento, hoy: string): AdherenciaTratamiento | null {
  const { desde, hasta, momentos, hecho } = t;
  if (!esDia(desde) || desde > hoy || !momentos?.length) return null;
  const ultimo = esDia(hasta) && hasta < hoy ? hasta : hoy;
  const dias = difDias(desde, ultimo) + 1;
  if (dias < 1) return null;
  const posibles = dias * momentos.length;
  // Not day by day: whoever types "26" for the year has begun two thousand years ago.
  const tomadas = Object.entries(hecho ?? {}).flatMap(([iso, tomas]) =>
    iso >= desde && iso <= ultimo ? tomas.filter(m => momentos.includes(m)) : [],
  ).length;
  return {
    tomadas,
    posibles,
    parte: Math.round((100 * tomadas) / posibles),
    quedan: esDia(hasta) && hasta >= hoy ? difDias(hoy, hasta) + 1 : null,
  };
}

/** `movimientos`: those of the pharmacy alone. Null without any, which says nothing of what was spent. */
export function gastoDelMes(
  movimientos: Lista<Pick<Movimiento, 'fecha' | 'cents'>>,
  mes: string,
): number | null {
  const cargos = (movimientos ?? []).filter(({ fecha, cents }) => fecha.startsWith(mes) && cents < 0);
  return cargos.length ? cargos.reduce((suma, { cents }) => suma - cents, 0) : null;
}
