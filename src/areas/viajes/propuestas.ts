// What the calendar seems to say of the days to come. It is proposed, never marked.

import { D, S, semanaTipo } from '../../cascara';
import { type SugerenciaViaje, sugerenciasDe } from '../../nucleo/agenda/ausencias';
import { unicos } from '../../nucleo/agenda/calendario';
import { diasDelModo, type SugerenciaModo, sugerenciasDeModo } from '../../nucleo/agenda/jornada';
import { hoyISO } from '../../nucleo/fechas';
import type { MarcaDia } from '../../nucleo/tipos/casa';
import { eventosCal, eventosLargos } from '../calendario/servicios';
import { viajes } from './zona';

export const sugerenciasViaje = (): SugerenciaViaje[] =>
  sugerenciasDe(unicos([...eventosCal(), ...eventosLargos()]), hoyISO(), {
    ya: viajes(),
    ignora: S.fueraIgnora,
  });

/** The days of a range that a kind of day is meant for. */
export const deSuModo = (dias: readonly string[], modo: MarcaDia): readonly string[] =>
  diasDelModo(dias, modo, { semana: semanaTipo(), marcas: S.tipoDia, festivos: D.festivos });

export const sugerenciasModo = (): SugerenciaModo[] =>
  sugerenciasDeModo(eventosCal(), hoyISO(), { tipoDia: S.tipoDia, ignora: S.fueraIgnora, deSuModo });
