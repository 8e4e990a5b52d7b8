// The conversation as it is kept, and what of it may go with the next question.

import type { Casillas, IdCasilla } from './contexto';

export interface Mensaje {
  rol: 'user' | 'asistente';
  texto: string;
  cuando: number;
  /** It ended before it was complete. */
  cortada?: boolean;
  /** It is shown, and never sent. */
  error?: true;
  /** What the home told with the question: the answer may repeat it. */
  sabia?: IdCasilla[];
  /** The tasks that its proposals meant when it came: name → id. */
  tareas?: Record<string, string>;
}

export const TURNOS_A_LA_API = 12;

/** Nothing from before an answer that knew what may no longer leave the device. */
export function historialPara(charla: readonly Mensaje[], casillas: Casillas): Mensaje[] {
  const ultima = charla.findLastIndex(({ sabia = [] }) => sabia.some(id => !casillas[id]));
  return charla
    .slice(ultima + 1)
    .filter(({ error }) => !error)
    .slice(-TURNOS_A_LA_API);
}
