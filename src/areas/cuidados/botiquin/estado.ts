// The medicine cabinet and its treatments as they stand.

import { D, modulo, S } from '../../../cascara';
import { hoyISO } from '../../../nucleo/fechas';
import { cuantos } from '../../../nucleo/formato';
import { instanteDelId } from '../../../nucleo/ids';
import * as nucleo from '../../../nucleo/salud/botiquin';
import { type GrupoTomas, MOMENTOS_SUPL, type Momento } from '../../../nucleo/salud/tomas';
import type { Botiquin, ItemBotiquin, TipoBotiquin, Tratamiento } from '../../../nucleo/tipos/cuidados';
import { comoSeVive, cuandoToca, type GrupoDelDia } from '../tomas';
import '../vista';

export const botiquin = (): Botiquin => S.botiquin ?? { items: [], tratamientos: [], documentos: [] };
export const tiposBotiquin = (): readonly TipoBotiquin[] => D.botiquin_tipos?.tipos ?? [];

const OTRO: TipoBotiquin = {
  id: 'otro',
  nombre: 'Otra cosa',
  icono: 'info',
  para: '',
  basico: false,
  viaje: false,
};
export const tipoBotiquin = (id: string | undefined): TipoBotiquin =>
  tiposBotiquin().find(t => t.id === id) ?? tiposBotiquin().find(t => t.id === 'otro') ?? OTRO;

export const tratamientoDe = (id: unknown): Tratamiento | undefined =>
  botiquin().tratamientos.find(t => t.id === id);

/** The treatments in course on a date; none while the module is off. */
export const tratamientosDe = (iso = hoyISO()): Tratamiento[] =>
  modulo('botiquin') ? nucleo.activos(botiquin().tratamientos, iso) : [];

const tomasDe = (iso: string): GrupoTomas<nucleo.TomaTratamiento>[] =>
  nucleo.tomasDeHoy(botiquin().tratamientos, iso, MOMENTOS_SUPL);
/** The same with last night's, until five. */
export const tomasComoSeViven = (iso: string): GrupoDelDia<GrupoTomas<nucleo.TomaTratamiento>>[] =>
  comoSeVive(tomasDe, iso);

export const OTRA_HORA = 'Ha cambiado la hora: cuenta las horas desde la última toma';

/**
 * Due before the treatment was written down: to tick if it was taken, not to make up for. An id from a clock that ran
 * ahead says nothing of what is still to come.
 */
export const deAntes = ({ id }: Tratamiento, iso: string, m: Momento): boolean =>
  cuandoToca(iso, m.id, m.hora) < Math.min(instanteDelId(id), Date.now());

/** By which a tap on its notice finds a dose among the others of its medicine. */
export const destelloDeToma = (id: string, momento: string): string => `tr:${id}:${momento}`;

/** The doses of a group that are still to be taken. */
export const porTomar = ({ iso, m, dentro }: GrupoDelDia<GrupoTomas<nucleo.TomaTratamiento>>) =>
  dentro.filter(({ t, hecho }) => !hecho && !deAntes(t, iso, m));

export const tomasPorDar = (iso: string): number =>
  modulo('botiquin') ? tomasComoSeViven(iso).flatMap(porTomar).length : 0;

/** What a trip takes along: the treatments that go on during it, what to pack, and what is missing. */
export function maletaBotiquin(salida: string): {
  tratamientos: Tratamiento[];
  llevar: ItemBotiquin[];
  faltan: TipoBotiquin[];
} {
  if (!modulo('botiquin')) return { tratamientos: [], llevar: [], faltan: [] };
  const { llevar, faltan } = nucleo.paraElViaje(botiquin().items, tiposBotiquin(), hoyISO());
  const tratamientos = tratamientosDe().filter(({ hasta }) => !hasta || hasta >= salida);
  return { tratamientos, llevar, faltan: faltan.slice(0, 3) };
}

export function resumenBotiquin(): string {
  const hoy = hoyISO();
  const [primero, ...otros] = tratamientosDe(hoy);
  if (primero) {
    const quedan = nucleo.adherencia(primero, hoy)?.quedan;
    const dias = quedan ? `: ${cuantos(quedan, 'día más', 'días más')}` : '';
    return `${primero.que}${dias}${otros.length ? ` y ${otros.length} más` : ''}`;
  }
  const { items } = botiquin();
  const caducadas = nucleo.loQueCaduca(items, hoy, 0).length;
  if (caducadas) return cuantos(caducadas, 'cosa caducada', 'cosas caducadas');
  if (!items.length) return 'Sin nada apuntado';
  const faltan = nucleo.loQueFalta(items, tiposBotiquin(), hoy).length;
  const cosas = cuantos(items.length, 'cosa', 'cosas');
  return faltan
    ? `${cosas} · ${faltan === 1 ? 'falta' : 'faltan'} ${cuantos(faltan, 'básica', 'básicas')}`
    : `${cosas} · nada caducado`;
}
