// What a reader finds on the photograph of a receipt: pieces of text and where they stand.

export interface Situado {
  text?: string;
  cornerPoints?: { x: number; y: number }[];
  boundingBox?: { left: number; top: number };
}
export interface TextoReconocido {
  text?: string;
  blocks?: (Situado & { lines?: Situado[] })[];
}

/** Where a piece begins, and where its upper edge ends. */
function sitio({ cornerPoints: [desde, hasta] = [], boundingBox }: Situado) {
  const { x, y } = desde ?? { x: boundingBox?.left ?? 0, y: boundingBox?.top ?? 0 };
  return { x, y, largo: (hasta?.x ?? x) - x, caida: (hasta?.y ?? y) - y };
}
type Sitio = ReturnType<typeof sitio>;

/** Lines around a piece that tell how it lies, on each side. */
const ALREDEDOR = 4;

/** How much these pieces fall for each pixel to the right; nothing without their corners. */
function pendiente(trozos: readonly Sitio[]): number | null {
  const largo = trozos.reduce((suma, t) => suma + t.largo, 0);
  return largo > 0 ? trozos.reduce((suma, t) => suma + t.caida, 0) / largo : null;
}

/**
 * The heights as of a photograph taken straight. Held in the hand it is a little askew, and the paper bends: an amount
 * at the right edge stands as high as the next name. Where one half of a bent line falls, the other rises.
 */
function endereza<T extends Sitio>(trozos: readonly T[]): T[] {
  const porAltura = trozos.toSorted((a, b) => a.y - b.y);
  const centro = trozos.reduce((suma, { x }) => suma + x, 0) / trozos.length;
  const lados = [porAltura.filter(t => t.x < centro), porAltura.filter(t => t.x >= centro)];
  return porAltura.map(trozo => {
    const pendientes = lados.flatMap(lado => {
      const i = lado.findIndex(t => t.y >= trozo.y);
      const aqui = i < 0 ? lado.length : i;
      return pendiente(lado.slice(Math.max(0, aqui - ALREDEDOR), aqui + ALREDEDOR + 1)) ?? [];
    });
    const cae = pendientes.reduce((suma, p) => suma + p, 0) / Math.max(1, pendientes.length);
    return { ...trozo, y: trozo.y + trozo.caida / 2 - cae * (trozo.x + trozo.largo / 2 - centro) };
  });
}

/** How far apart two pieces of one printed line may stand, by the photograph's own line spacing. */
function margenDeLinea(alturas: readonly number[]): number {
  const saltos = alturas
    .slice(1)
    .map((y, i) => y - alturas[i]!)
    .filter(salto => salto > 2)
    .sort((a, b) => a - b);
  const renglon = saltos[Math.floor(saltos.length / 2)] ?? 0;
  return renglon > 0 ? Math.max(4, 0.4 * renglon) : 12;
}

/** Puts the printed lines together again: a name and its amount may have been read apart. */
export function textoDe({ text = '', blocks = [] }: TextoReconocido): string {
  const trozos = endereza(
    blocks.flatMap(bloque => {
      if (bloque.lines?.length)
        return bloque.lines.map(linea => ({ ...sitio(linea), texto: linea.text ?? '' }));
      return bloque.text ? [{ ...sitio(bloque), x: 0, texto: bloque.text }] : [];
    }),
  ).sort((a, b) => a.y - b.y || a.x - b.x);
  if (!trozos.length) return text;
  const margen = margenDeLinea(trozos.map(({ y }) => y));
  const lineas: (typeof trozos)[] = [];
  for (const trozo of trozos) {
    const ultima = lineas.at(-1);
    if (ultima && trozo.y - ultima[0]!.y <= margen) ultima.push(trozo);
    else lineas.push([trozo]);
  }
  // On a photograph a little askew the amounts stand higher than the names: what is further left goes first.
  return lineas
    .map(linea =>
      linea
        .sort((a, b) => a.x - b.x)
        .map(({ texto }) => texto)
        .join('   '),
    )
    .join('\n');
}
