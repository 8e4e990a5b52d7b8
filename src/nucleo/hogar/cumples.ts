// What in the calendar is a birthday, or another day of somebody's.

import { palabras } from '../palabras';
import type { CalendarioGoogle, EventoCal } from '../tipos/casa';

const SE_LLAMA_ASI = /^(?:cumplea?[ñn]os|birthdays?|geburtstage|anniversaires)$/iu;

/** A calendar of birthdays, by its id or, for a whole record, by its name. */
export function esCalendarioDeCumples(cal: Pick<CalendarioGoogle, 'id' | 'nombre'> | string): boolean {
  const { id, nombre = '' } = typeof cal === 'string' ? { id: cal } : cal;
  return (
    id.toLowerCase().includes('addressbook#contacts') || SE_LLAMA_ASI.test(nombre.normalize('NFC').trim())
  );
}

type Titulado = Pick<EventoCal, 'que' | 'tipoEvento' | 'cumple'>;

export const esCumpleDeGoogle = ({ tipoEvento, cumple }: Omit<Titulado, 'que'>): boolean =>
  tipoEvento === 'birthday' || !!cumple;

const EMPIEZA = palabras('^(?:birthday|bday|santo|aniversario)');
const DICE = palabras('cumple(?:años)?');

/** A whole day that Google marks as a birthday, or whose title sounds like one. */
export const pareceCumple = (ev: Titulado & Pick<EventoCal, 'todoElDia'>): boolean =>
  ev.todoElDia && (esCumpleDeGoogle(ev) || DICE(ev.que) || EMPIEZA(ev.que?.trim()) || ev.que.includes('🎂'));

const FESTIVO = palabras(
  'boda|aniversario|santo|bautizo|comuni[oó]n|graduaci[oó]n|despedida de solter[oa]|jubilaci[oó]n|baby ?shower',
);

/** A wedding, a christening… : an occasion of a person that is no birthday. */
export const esFestivoDePersona = (ev: Titulado): boolean => FESTIVO(ev.que) && !esCumpleDeGoogle(ev);
