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

/** The middle of a piece, how far its upper edge runs and falls, and how tall its letters are. */
function sitio({ cornerPoints: [desde, hasta, , abajo] = [], boundingBox }: Situado) {
  const { x, y } = desde ?? { x: boundingBox?.left ?? 0, y: boundingBox?.top ?? 0 };
  const largo = (hasta?.x ?? x) - x;
  const caida = (hasta?.y ?? y) - y;
  return { x: x + largo / 2, y: y + caida / 2, largo, caida, alto: (abajo?.y ?? y) - y };
}
type Sitio = ReturnType<typeof sitio>;

/** How the paper lies: how far a printed line falls towards its end, how that changes down the page, how it bends. */
type Postura = readonly [cae: number, gira: number, comba: number];

/** Moves on from `postura`, in steps of `paso` pixels and ever smaller ones, while `error` gets less. */
function asienta(postura: Postura, error: (postura: Postura) => number, paso: number): Postura {
  if (paso < 1) return postura;
  const vecinas = [0, 1, 2].flatMap(i =>
    [-paso, paso].map(cambio => postura.map((n, j) => (j === i ? n + cambio : n)) as unknown as Postura),
  );
  const errores = vecinas.map(error);
  const menor = Math.min(...errores);
  return menor < error(postura)
    ? asienta(vecinas[errores.indexOf(menor)]!, error, paso)
    : asienta(postura, error, paso / 2);
}

/**
 * The heights as of a photograph taken straight. Held in the hand it is a little askew, and the paper bends: an amount
 * at the right edge stands as high as the next name. How each piece lies tells how the paper does.
 */
function endereza<T extends Sitio>(trozos: readonly T[]): T[] {
  const medida = (valores: number[]) => {
    const [desde, hasta] = [Math.min(...valores), Math.max(...valores)];
    return { centro: (desde + hasta) / 2, mitad: (hasta - desde) / 2 || 1 };
  };
  const ancho = medida(trozos.map(({ x }) => x));
  const alto = medida(trozos.map(({ y }) => y));
  const puestos = trozos.map(trozo => ({
    trozo,
    u: (trozo.x - ancho.centro) / ancho.mitad,
    v: (trozo.y - alto.centro) / alto.mitad,
    // Where the paper bends, a long piece is off the line between its ends.
    flecha: (trozo.largo / 2 / ancho.mitad) ** 2,
  }));
  const torcidos = ([cae, gira, comba]: Postura) =>
    puestos.reduce((suma, { trozo: { largo, caida }, u, v }) => {
      const fallo = caida * ancho.mitad - (cae + gira * v + 2 * comba * u) * largo;
      return suma + (largo > 0 ? fallo ** 2 / largo : 0);
    }, 0);
  const [cae, gira, comba] = asienta([0, 0, 0], torcidos, 64);
  return puestos.map(({ trozo, u, v, flecha }) => ({
    ...trozo,
    y: trozo.y - (cae + gira * v) * u - comba * (u * u + flecha),
  }));
}

/** How far apart two pieces of one printed line may stand, by the photograph's own line spacing. */
function margenDeLinea(trozos: readonly Sitio[]): number {
  const saltos = trozos
    .slice(1)
    .map(({ y, alto }, i) => ({ salto: y - trozos[i]!.y, alto }))
    // The pieces of one line never stand quite as high.
    .filter(({ salto, alto }) => salto > Math.max(2, alto / 4))
    .map(({ salto }) => salto)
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
      return bloque.text ? [{ ...sitio(bloque), x: 0, alto: 0, texto: bloque.text }] : [];
    }),
  ).sort((a, b) => a.y - b.y || a.x - b.x);
  if (!trozos.length) return text;
  const margen = margenDeLinea(trozos);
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
