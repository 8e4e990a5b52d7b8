// What the calendar seems to say of the days to come. It is proposed, never marked.

import { S } from '../../cascara';
import { esVuelo, type SugerenciaViaje, sugerenciasDe } from '../../nucleo/agenda/ausencias';
import { enZona, ultimoDia, unicos } from '../../nucleo/agenda/calendario';
import { type SugerenciaModo, sugerenciasDeModo } from '../../nucleo/agenda/jornada';
import { hoyISO, sumaDias, ZONA_CASA } from '../../nucleo/fechas';
import type { Viaje } from '../../nucleo/tipos/casa';
import { eventosCal, eventosLargos } from '../calendario/servicios';
import { viajes } from './zona';

export const sugerenciasViaje = (): SugerenciaViaje[] =>
  sugerenciasDe(unicos([...eventosCal(), ...eventosLargos()]), hoyISO(), {
    ya: viajes(),
    ignora: S.fueraIgnora,
  });

export const sugerenciasModo = (): SugerenciaModo[] =>
  sugerenciasDeModo(eventosCal(), hoyISO(), { tipoDia: S.tipoDia, ignora: S.fueraIgnora });

/** The first day at home again: the trip's last one only where its hour is known, or the calendar has a flight on it. */
export function vuelveEl({ hasta, vuelvo }: Viaje): string {
  // By the clock over there it may land on another day.
  const vuela = enZona(eventosCal(), ZONA_CASA).some(ev => esVuelo(ev) && ultimoDia(ev) === hasta);
  return vuelvo || vuela ? hasta : sumaDias(hasta, 1);
}
