// What in the calendar is a birthday, or another day of somebody's.

import { palabras } from '../../palabras';
import type { CalendarioGoogle, EventoCal } from '../../tipos/casa';

const SE_LLAMA_ASI = /^(?:cumplea?[ñn]os|birthdays?|geburtstage|anniversaires)$/iu;

/** A calendar of birthdays, by its id or, for a whole record, by its name. */
export function esCalendarioDeCumples(cal: Pick<CalendarioGoogle, 'id' | 'nombre'> | string): boolean {
  const { id = '', nombre = '' }: Partial<CalendarioGoogle> = typeof cal === 'string' ? { id: cal } : cal;
  return (
    id.toLowerCase().includes('addressbook#contacts') || SE_LLAMA_ASI.test(nombre.normalize('NFC').trim())
  );
}

type Titulado = Pick<EventoCal, 'que' | 'tipoEvento' | 'cumple'>;

export const esCumpleDeGoogle = ({ tipoEvento, cumple }: Omit<Titulado, 'que'>): boolean =>
  tipoEvento === 'birthday' || !!cumple;

const SUENA = palabras('^(?:birthday|bday|santo|aniversario)|cumple(?:años)?');
/** Google's wish for one's own, which names nobody, and the day on which one buys a present for it. */
const DE_NADIE = palabras('feliz cumpleaños!?$|(?:comprar|regalos?) .*cumple(?:años)?');

/** A whole day that Google marks as a birthday, or whose title sounds like one. */
export const pareceCumple = (ev: Titulado & Pick<EventoCal, 'todoElDia'>): boolean =>
  ev.todoElDia &&
  (esCumpleDeGoogle(ev) || ((SUENA(ev.que?.trim()) || !!ev.que?.includes('🎂')) && !DE_NADIE(ev.que)));

/** A saint's day is somebody's: neither Good Friday (Viernes Santo) nor a flight to Santo Domingo. */
const FESTIVOS =
  'boda|aniversario|^santo|santo(?= de )|bautizo|comuni[oó]n|graduaci[oó]n|despedida de solter[oa]|jubilaci[oó]n|baby ?shower';
const FESTIVO = palabras(FESTIVOS);

/** A wedding, a christening… : an occasion of a person that is no birthday. */
export const esFestivoDePersona = (ev: Titulado): boolean => FESTIVO(ev.que) && !esCumpleDeGoogle(ev);

const CUMPLE = 'cumplea?[ñn]os?|cumple';
const ENLACE = '(?:\\s+(?:de|of)(?![\\p{L}\\p{N}]))?\\s*[:\\-–]?\\s*';
const NOMBRES: readonly RegExp[] = [
  new RegExp(`^(?:${CUMPLE}|birthday|bday|santo|aniversario)(?![\\p{L}\\p{N}])${ENLACE}(.+)$`, 'iu'),
  /^(.+?)['’]?s\s+birthday$/iu,
  new RegExp(`^(.+?)\\s*[-–]\\s*(?:${CUMPLE})$`, 'iu'),
];
const primero = (titulo: string, patrones: readonly RegExp[]): string | undefined => {
  for (const patron of patrones) {
    const nombre = patron.exec(titulo)?.[1]?.trim();
    if (nombre) return nombre;
  }
  return undefined;
};

/** Whose birthday a title tells of. One that fits no form stays whole: better than an empty row. */
export function nombreDe(titulo: string): string {
  const limpio = titulo.normalize('NFC').trim();
  return (primero(limpio, NOMBRES) ?? limpio).replaceAll('🎂', '').trim() || limpio;
}

const DE_QUIEN = [new RegExp(`^(?:${FESTIVOS})(?![\\p{L}\\p{N}])${ENLACE}(.+)$`, 'iu')];
/** Whose wedding, christening…; the whole title when it does not say. */
export function nombreDeFestivo(titulo: string): string {
  const limpio = titulo.normalize('NFC').trim();
  return primero(limpio, DE_QUIEN) ?? limpio;
}
