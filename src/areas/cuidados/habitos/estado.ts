import { D, modulo, S } from '../../../cascara';
import { hoyISO } from '../../../nucleo/fechas';
import { enCurso } from '../../../nucleo/hogar/ocio';
import { esMapa } from '../../../nucleo/mapa';
import * as nucleo from '../../../nucleo/salud/habitos';
import type { DatosHabitos, Habito, Habitos } from '../../../nucleo/tipos/cuidados';
import type { TituloOcio } from '../../../nucleo/tipos/modulos';
import { titulosOcio } from '../../ocio/servicios';
import '../vista';

/** The slice, mended where it is not what it should be. */
export function habitos(): Habitos {
  if (!esMapa(S.habitos)) S.habitos = { lista: [], hechos: {} };
  if (!Array.isArray(S.habitos.lista)) S.habitos.lista = [];
  if (!esMapa(S.habitos.hechos)) S.habitos.hechos = {};
  return S.habitos;
}
export const habitosVivos = (): Habito[] => habitos().lista.filter(({ archivado }) => !archivado);
export const sugerenciasHabito = (): DatosHabitos['sugerencias'] => D.habitos?.sugerencias ?? [];

export const habitosDeHoy = (iso = hoyISO()): nucleo.HabitoDeHoy[] =>
  nucleo.deHoy(habitos().lista, habitos().hechos, iso);

/** The titles that the habit goes on with: the books one reads, the series one watches. */
export const ocioDeHabito = ({ ocio }: Habito): TituloOcio[] =>
  ocio && modulo('ocio') ? enCurso(titulosOcio()).filter(({ tipo }) => tipo === ocio) : [];

export function resumenHabitos(): string {
  if (!habitosVivos().length) return 'Ninguno apuntado';
  const deHoy = habitosDeHoy();
  const hechos = deHoy.filter(({ hecho }) => hecho).length;
  if (!deHoy.length) return 'Hoy no toca ninguno';
  return hechos === deHoy.length ? 'Los de hoy, hechos' : `${hechos} de ${deHoy.length} hoy`;
}
