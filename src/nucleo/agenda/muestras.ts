/** Plain records for tests: name only what the case is about. */

import type { EventoCal } from '../tipos/casa';

/** An event of Google's calendar. */
export const unEvento = (que: string, fecha: string, datos: Partial<EventoCal> = {}): EventoCal => ({
  id: `g:${que}`,
  cal: '',
  que,
  google: true,
  tipoEvento: 'default',
  nota: '',
  fecha,
  hastaDia: fecha,
  todoElDia: false,
  ...datos,
});
