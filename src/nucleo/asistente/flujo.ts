// Cutting a stream of server-sent events into what each carries.

/** The complete events of what has come so far, and the rest, which the next piece goes on with. */
export function troceaSSE(recibido: string): { eventos: string[]; resto: string } {
  // Some end their lines with both signs: split before this, no event of theirs would ever be found.
  const sucesos = recibido.replaceAll('\r\n', '\n').split('\n\n');
  const resto = sucesos.pop() ?? '';
  const eventos = sucesos
    .flatMap(suceso => suceso.split('\n'))
    .map(linea => linea.trim())
    .filter(linea => linea.startsWith('data:'))
    .map(linea => linea.slice('data:'.length).trim())
    .filter(dato => dato && dato !== '[DONE]');
  return { eventos, resto };
}

/** Nobody need close the last event, and it tells what the answer cost. */
export const ultimoSSE = (resto: string): string[] => troceaSSE(`${resto}\n\n`).eventos;

/** Whether an event tells that the answer ends, or why, which some leave empty until then. Quotes within it are escaped. */
export const diceQueAcaba = (evento: string): boolean =>
  /"(?:finish_reason|finishReason|stop_reason)"\s*:\s*"\w|"message_stop"/.test(evento);
