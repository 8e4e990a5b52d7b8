// From a receipt on the table to its text. The phone does both steps, and nothing of the photograph is kept.

import { textoDe } from '../../nucleo/compra/ticket';
import { conTiempo } from '../../nucleo/conTiempo';
import { anotar } from '../../nucleo/registro';
import { CAMARA_O_GALERIA, type Camara, enApp, type Foto, movil } from '../../plataforma';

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

/** The phone would keep every receipt for good: some megabytes each, and what one buys. */
const borrar = (foto: string) => void movil.archivos?.deleteFile({ path: foto }).catch(() => {});

export async function leerFoto({
  source = 'PROMPT',
  ya,
  alLeer,
}: {
  source?: Origen;
  /** One that has been taken. */
  ya?: Foto;
  /** The photograph is taken; reading it takes some seconds. */
  alLeer?: () => void;
} = {}): Promise<Lectura> {
  const no = porQueNo();
  if (no) return { error: no };
  try {
    const { path, webPath } =
      ya ??
      (await movil.camara!.getPhoto({
        quality: 92,
        allowEditing: false,
        resultType: 'uri',
        source,
        correctOrientation: true,
        ...CAMARA_O_GALERIA,
      }));
    const foto = path || webPath;
    if (!foto) return { error: null };
    alLeer?.();
    const lectura = movil.lectorTexto!.processImage!({ path: foto, script: 'LATIN' });
    const leido = await conTiempo(lectura, TOPE_LECTOR).finally(() => borrar(foto));
    return leido ? { texto: textoDe(leido) } : { error: 'El lector de texto ha tardado demasiado.' };
  } catch (error) {
    const mensaje = String((error as Error | undefined)?.message ?? error);
    if (/cancel/i.test(mensaje)) return { error: null };
    anotar('ticket-ocr', error);
    return { error: `No he podido leer la foto: ${mensaje.slice(0, 60)}` };
  }
}
