/** Numbers from 0 up to 1 that come the same for the same seed. */
export function azarDe(semilla: number): () => number {
  let estado = semilla >>> 0;
  return () => {
    estado = (estado + 0x6d2b79f5) >>> 0;
    let t = Math.imul(estado ^ (estado >>> 15), 1 | estado);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

/** The chance of a day: it stays through repaints, and another `vez` brings another. */
export const azarDelDia = (iso: string, vez = 0): (() => number) =>
  azarDe(Number(iso.replaceAll('-', '')) * 101 + vez);
