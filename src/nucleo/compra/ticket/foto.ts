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

/** Lines around a piece that tell how it lies, above and below. */
const ALREDEDOR = 4;

/** How the pieces around a height lie: where on the line, and how much they fall for each pixel to the right. */
function inclinacion(trozos: readonly Sitio[], altura: number): { x: number; cae: number } | null {
  const debajo = trozos.findIndex(t => t.y >= altura);
  const i = debajo < 0 ? trozos.length : debajo;
  const cerca = trozos.slice(Math.max(0, i - ALREDEDOR), i + ALREDEDOR + 1);
  const largo = cerca.reduce((suma, t) => suma + t.largo, 0);
  if (largo <= 0) return null;
  return {
    x: cerca.reduce((suma, t) => suma + t.x * t.largo, 0) / largo,
    cae: cerca.reduce((suma, t) => suma + t.caida, 0) / largo,
  };
}

/**
 * The heights as of a photograph taken straight. Held in the hand it is a little askew, and the paper bends: an amount
 * at the right edge stands as high as the next name. How the names lie and how the amounts do tells both.
 */
function endereza<T extends Sitio>(trozos: readonly T[]): T[] {
  const centrados = trozos
    .map(t => ({ ...t, x: t.x + t.largo / 2, y: t.y + t.caida / 2 }))
    .sort((a, b) => a.y - b.y);
  const centro = centrados.reduce((suma, { x }) => suma + x, 0) / trozos.length;
  const izquierda = centrados.filter(t => t.x < centro);
  const derecha = centrados.filter(t => t.x >= centro);
  return centrados.map(trozo => {
    const a = inclinacion(izquierda, trozo.y) ?? { x: centro, cae: 0 };
    const b = inclinacion(derecha, trozo.y) ?? a;
    const comba = b.x > a.x ? (b.cae - a.cae) / (b.x - a.x) : 0;
    const lejos = trozo.x - a.x;
    return { ...trozo, y: trozo.y - a.cae * lejos - (comba / 2) * lejos ** 2 };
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
