import { diaSemana, mesDe } from '../fechas';
import type { Evento } from '../tipos/casa';

const ultimoDelMes = (dia: string): number =>
  new Date(Date.UTC(Number(dia.slice(0, 4)), mesDe(dia), 0)).getUTCDate();

/** Whether an own event falls on a day. A series starts on its own date and has no end. */
export function caeEn({ fecha, repite }: Pick<Evento, 'fecha' | 'repite'>, dia: string): boolean {
  if (!fecha) return false;
  if (fecha === dia) return true;
  if (!repite || fecha > dia) return false;
  if (repite === 'semanal') return diaSemana(fecha) === diaSemana(dia);
  if (repite === 'anual') return fecha.slice(5) === dia.slice(5);
  // The 31st falls on the last day of the shorter months.
  if (repite === 'mensual')
    return Math.min(Number(fecha.slice(8, 10)), ultimoDelMes(dia)) === Number(dia.slice(8, 10));
  return false;
}
