// Short fingerprints that tell whether a value has changed. They are no secret and no proof of anything.

/** JSON in which equal values read the same, whatever order their fields came in. What has no value is not there. */
export function estable(v: unknown): string {
  if (typeof v !== 'object' || v === null) return JSON.stringify(v) ?? 'null';
  if (Array.isArray(v)) return `[${v.map(estable).join(',')}]`;
  const campos = Object.entries(v).filter(([, x]) => x !== undefined);
  campos.sort(([a], [b]) => (a < b ? -1 : 1));
  return `{${campos.map(([k, x]) => `${JSON.stringify(k)}:${estable(x)}`).join(',')}}`;
}

/** The published hash cyrb53 of a text. */
export function huellaDeTexto(texto: string): string {
  let a = 0xdeadbeef;
  let b = 0x41c6ce57;
  for (let i = 0; i < texto.length; i++) {
    const letra = texto.charCodeAt(i);
    a = Math.imul(a ^ letra, 2654435761);
    b = Math.imul(b ^ letra, 1597334677);
  }
  a = Math.imul(a ^ (a >>> 16), 2246822507) ^ Math.imul(b ^ (b >>> 13), 3266489909);
  b = Math.imul(b ^ (b >>> 16), 2246822507) ^ Math.imul(a ^ (a >>> 13), 3266489909);
  return (4294967296 * (2097151 & b) + (a >>> 0)).toString(36);
}

export const huella = (v: unknown): string => huellaDeTexto(estable(v));
