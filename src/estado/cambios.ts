// What leads from one long text to the next, in little room.

/** A new piece, or where a piece of the old text stands. */
export type Parte = string | readonly [desde: number, hasta: number];

/** From this length on a piece that changed is searched for what stays in its midst. */
const LARGO = 1000;
const ANCLA = 200;

/** How many characters two texts have in common at the start, or at the end. */
function iguales(a: string, b: string, alFinal = false): number {
  const tope = Math.min(a.length, b.length);
  const trozo = (x: string, n: number, paso: number) =>
    alFinal ? x.slice(x.length - n - paso, x.length - n) : x.slice(n, n + paso);
  let n = 0;
  for (let paso = 2 ** 16; paso >= 1; paso /= 2)
    while (n + paso <= tope && trozo(a, n, paso) === trozo(b, n, paso)) n += paso;
  return n;
}

/** Where a piece of the old text stands in both: of several, since one may have changed too. */
function enAmbos(viejo: string, nuevo: string): [number, number] | null {
  if (viejo.length < LARGO) return null;
  for (const parte of [0.5, 0.3, 0.8]) {
    const aqui = Math.floor(viejo.length * parte);
    const alli = nuevo.indexOf(viejo.slice(aqui, aqui + ANCLA));
    if (alli >= 0) return [aqui, alli];
  }
  return null;
}

export function cambiosDe(viejo: string, nuevo: string, desde = 0): Parte[] {
  const delante = iguales(viejo, nuevo);
  const detras = iguales(viejo.slice(delante), nuevo.slice(delante), true);
  const [antes, ahora] = [viejo, nuevo].map(x => x.slice(delante, x.length - detras)) as [string, string];
  const [aqui, alli] = enAmbos(antes, ahora) ?? [];
  const medio =
    aqui === undefined
      ? [ahora]
      : [
          ...cambiosDe(antes.slice(0, aqui), ahora.slice(0, alli), desde + delante),
          ...cambiosDe(antes.slice(aqui), ahora.slice(alli), desde + delante + aqui),
        ];
  return [[desde, desde + delante], ...medio, [desde + viejo.length - detras, desde + viejo.length]];
}

export const conCambios = (viejo: string, partes: readonly Parte[]): string =>
  partes.map(parte => (typeof parte === 'string' ? parte : viejo.slice(...parte))).join('');
