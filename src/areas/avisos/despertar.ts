// When one gets up: it sets the hour of the notice of the morning, and of the tasks done on waking.

import { modulo, S } from '../../cascara';
import { HORA_DIARIO } from '../../estado';
import { aISOMadrid, horaMadrid } from '../../nucleo/fechas';
import { horaDespertar } from '../salud/servicios';

const MINUTO = 60_000;
const DIA = 1440 * MINUTO;

/** Five minutes after the phone's next alarm, if that rings within a day. */
export function horaDeAlarma(): string | null {
  const falta = (S.avisos.alarma ?? 0) - Date.now();
  return falta > 0 && falta <= DIA ? horaMadrid(S.avisos.alarma! + 5 * MINUTO) : null;
}

/** The next time; or on a date, of which the alarm of a day before it says nothing. */
export function horaDeLevantarse(iso = ''): string {
  const loSabe = modulo('presencia') && S.avisos.despertar;
  const alarma = loSabe && iso <= aISOMadrid(S.avisos.alarma ?? 0) && horaDeAlarma();
  return alarma || (loSabe && horaDespertar()) || S.avisos.hora || HORA_DIARIO;
}
