// The events of Google's calendar, as they were last read: nothing here waits for the network.

import { type FamiliaAvisos, modulo, S } from '../../cascara';
import { avisosDeCalendario } from '../../nucleo/agenda/avisosCal';
import { enZona, type SugerenciaFuera, sugerenciasFuera, unicos } from '../../nucleo/agenda/calendario';
import { DIAS_VISTA } from '../../nucleo/avisos/familias';
import { HUECOS } from '../../nucleo/comida/huecos';
import { hoyISO, sumaDias, zonaActiva } from '../../nucleo/fechas';
import type { EventoCal } from '../../nucleo/tipos/casa';
import type { HuecoId } from '../../nucleo/tipos/comida';

/** A list of stored events as they read where one is: the same as long as neither changes. */
function leida() {
  let de: EventoCal[] | undefined;
  let zona = '';
  let eventos: EventoCal[] = [];
  return (guardados: EventoCal[]): EventoCal[] => {
    if (guardados !== de || zona !== zonaActiva()) {
      de = guardados;
      zona = zonaActiva();
      eventos = unicos(enZona(guardados));
    }
    return eventos;
  };
}
const agenda = leida();
const largo = leida();
const pasados = leida();

/** The events of the days to come, at the hour of the place; none while the calendar is off. */
export const eventosCal = (): EventoCal[] => (modulo('calendario') ? agenda(S.cal.eventos) : []);
/** Those of a year that are worth knowing: birthdays, occasions, flights, several days in a row. */
export const eventosLargos = (): EventoCal[] => (modulo('calendario') ? largo(S.cal.cumples) : []);

/** Those of the last four weeks, with the ones that go on. */
export const eventosPasados = (): EventoCal[] => [...pasados(S.cal.pasados ?? []), ...eventosCal()];

/** The events that may ask less of the house and the kitchen; none when the user does not want that. */
export const eventosQueDescargan = (): EventoCal[] => (S.cal.opciones?.casa === false ? [] : eventosCal());

/** The lunches and dinners of that day and the next that an event gets in the way of. */
export function sugerenciasFueraDe(iso = hoyISO()): SugerenciaFuera[] {
  if (S.cal.opciones?.fuera === false) return [];
  const decidida = (dia: string, hueco: HuecoId) => {
    const celda = S.plan[dia]?.[hueco];
    return !HUECOS.includes(hueco) || !!celda?.fuera || !!celda?.comido;
  };
  return [iso, sumaDias(iso, 1)].flatMap(dia =>
    sugerenciasFuera(eventosCal(), dia, {
      ignora: S.cal.ignora,
      yaFuera: { comida: decidida(dia, 'comida'), cena: decidida(dia, 'cena') },
    }),
  );
}

/** What rings before them. */
export const avisosGoogle: FamiliaAvisos = {
  tipo: 'evento',
  fundible: false,
  suenan: ({ dias }) =>
    S.cal.opciones.avisos === false
      ? []
      : avisosDeCalendario(eventosCal(), {
          dias: dias(DIAS_VISTA),
          antes: S.avisos.antesEvento ?? 15,
        }),
};
