// What another tab has saved, joined with what was changed here.

import { type DeOtra, loDeOtra } from './almacen';
import { cargarEstado } from './carga';
import { juntarTrozo } from './diferencia';
import type { Documento } from './documento';

interface DeOtraPestana {
  doc: Documento;
  /** It holds something that the other tab does not have. */
  conAlgoMas: boolean;
}
/**
 * The document that another tab has saved since this one last read or saved, with what was changed in `S` and the
 * other does not know; `pendiente` tells that some of it was not even saved. Null when there is none, "borrado" when
 * the household was wiped.
 */
export function deOtraPestana(
  S: Documento,
  pendiente: boolean,
  otra: DeOtra | null = loDeOtra(),
): DeOtraPestana | 'borrado' | null {
  if (!otra) return null;
  if (otra.texto === null) return 'borrado';
  const doc = cargarEstado(otra.texto);
  if (!pendiente && !otra.aLaVez) return { doc, conAlgoMas: false };
  const comun = cargarEstado(otra.comun);
  const claves = new Set([...Object.keys(S), ...Object.keys(comun)]) as Set<keyof Documento>;
  for (const clave of claves) juntarTrozo(doc, clave, comun[clave], S[clave], otra.aLaVez);
  return { doc, conAlgoMas: JSON.stringify(doc) !== otra.texto };
}
