/**
 * The id of a new record: its prefix, the instant, and chance. Many may be made within one millisecond, and two
 * devices may make one at the same time.
 */
export const idNuevo = (prefijo: string): string =>
  prefijo + Date.now().toString(36) + Math.random().toString(36).slice(2, 6).padEnd(4, '0');

/** When a record was made, from an id of two letters and that instant; 0 for any other id, or where others left none. */
export function instanteDelId(id: string): number {
  const instante = Number.parseInt(String(id).slice(2, 10), 36);
  return instante > 1.5e12 && instante < 4e12 ? instante : 0;
}
