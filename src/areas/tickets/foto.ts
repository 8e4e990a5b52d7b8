// From a receipt on the table to its text. The phone does both steps, and nothing of the photograph is kept.

import { conTiempo } from '../../nucleo/conTiempo';
import { anotar } from '../../nucleo/registro';
import {
  CAMARA_O_GALERIA,
  type Camara,
  enApp,
  movil,
  type Situado,
  type TextoReconocido,
} from '../../plataforma';

/** Milliseconds that the reader may take. */
const TOPE_LECTOR = 30_000;

/** Why no receipt can be read here, or null. */
export function porQueNo(): string | null {
  if (!enApp()) return 'Leer un ticket solo funciona dentro de la app instalada, no en el navegador.';
  if (!movil.camara) return 'Falta el permiso de la cámara.';
  if (!movil.lectorTexto) return 'Este APK no trae el lector de texto: hace falta una versión más nueva.';
  return movil.lectorTexto.processImage ? null : 'El lector de texto de este APK no es el que espera la app.';
}

/** The text, or what went wrong; `error` is null when the user gave up. */
export type Lectura = { texto: string; error?: undefined } | { texto?: undefined; error: string | null };
type Origen = Parameters<Camara['getPhoto']>[0]['source'];

export async function leerFoto({
  source = 'PROMPT',
  alLeer,
}: {
  source?: Origen;
  /** The photograph is taken; reading it takes some seconds. */
  alLeer?: () => void;
} = {}): Promise<Lectura> {
  const no = porQueNo();
  if (no) return { error: no };
  try {
    const { path, webPath } = await movil.camara!.getPhoto({
      quality: 92,
      allowEditing: false,
      resultType: 'uri',
      source,
      correctOrientation: true,
      ...CAMARA_O_GALERIA,
    });
    const foto = path || webPath;
    if (!foto) return { error: null };
    alLeer?.();
    const leido = await conTiempo(
      movil.lectorTexto!.processImage!({ path: foto, script: 'LATIN' }),
      TOPE_LECTOR,
    );
    return leido ? { texto: textoDe(leido) } : { error: 'El lector de texto ha tardado demasiado.' };
  } catch (error) {
    const mensaje = String((error as Error | undefined)?.message ?? error);
    if (/cancel/i.test(mensaje)) return { error: null };
    anotar('ticket-ocr', error);
    return { error: `No he podido leer la foto: ${mensaje.slice(0, 60)}` };
  }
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
