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

const sitio = ({ cornerPoints, boundingBox }: Situado) => ({
  x: cornerPoints?.[0]?.x ?? boundingBox?.left ?? 0,
  y: cornerPoints?.[0]?.y ?? boundingBox?.top ?? 0,
});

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
  const trozos = blocks
    .flatMap(bloque => {
      if (bloque.lines?.length)
        return bloque.lines.map(linea => ({ ...sitio(linea), texto: linea.text ?? '' }));
      return bloque.text ? [{ y: sitio(bloque).y, x: 0, texto: bloque.text }] : [];
    })
    .sort((a, b) => a.y - b.y || a.x - b.x);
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
