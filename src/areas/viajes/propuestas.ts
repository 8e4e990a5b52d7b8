// What the calendar seems to say of the days to come. It is proposed, never marked.

import { S } from '../../cascara';
import { type SugerenciaViaje, sugerenciasDe } from '../../nucleo/agenda/ausencias';
import { unicos } from '../../nucleo/agenda/calendario';
import { type SugerenciaModo, sugerenciasDeModo } from '../../nucleo/agenda/jornada';
import { hoyISO } from '../../nucleo/fechas';
import { eventosCal, eventosLargos } from '../calendario/servicios';
import { viajes } from './zona';

export const sugerenciasViaje = (): SugerenciaViaje[] =>
  sugerenciasDe(unicos([...eventosCal(), ...eventosLargos()]), hoyISO(), {
    ya: viajes(),
    ignora: S.fueraIgnora,
  });

export const sugerenciasModo = (): SugerenciaModo[] =>
  sugerenciasDeModo(eventosCal(), hoyISO(), { tipoDia: S.tipoDia, ignora: S.fueraIgnora });
