// What a pass has to bring and to take.

import { compara } from '../../orden';

export interface Visto {
  huella: string;
  etag: string;
}

/** `meta`: what each piece was like when this device and the cloud last agreed. */
export function planDeSincro(
  huellas: Readonly<Record<string, string>>,
  meta: Readonly<Record<string, Visto>>,
  indice: Readonly<Record<string, { etag: string }>>,
): { bajar: string[]; subir: string[] } {
  const todos = [...new Set([huellas, meta, indice].flatMap(Object.keys))].sort(compara);
  const bajar = todos.filter(b => indice[b] && indice[b].etag !== meta[b]?.etag);
  const subir = todos.filter(
    b => huellas[b] && !bajar.includes(b) && (huellas[b] !== meta[b]?.huella || (meta[b] && !indice[b])),
  );
  return { bajar, subir };
}
