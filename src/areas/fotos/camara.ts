// One photograph from the phone's camera or gallery, made small and kept in the private storage.

import { b64, deB64, grave, soltarFichero, toast } from '../../cascara';
import { ficheroDeFoto } from '../../nucleo/fotos';
import { anotar } from '../../nucleo/registro';
import { CAMARA_O_GALERIA, movil } from '../../plataforma';

export const CARPETA_FOTOS = 'diario';
/** The longer side, in pixels: ample for a page of the notebook. */
const LADO = 1200;

/** A smaller JPEG of the picture, or the picture itself when that cannot be had. */
export async function comprimirFoto(foto: Blob): Promise<Blob> {
  try {
    const imagen = await createImageBitmap(foto);
    const k = Math.min(1, LADO / Math.max(imagen.width, imagen.height));
    const lienzo = document.createElement('canvas');
    lienzo.width = Math.round(imagen.width * k);
    lienzo.height = Math.round(imagen.height * k);
    const pincel = lienzo.getContext('2d');
    if (!pincel) return foto;
    pincel.imageSmoothingQuality = 'high';
    pincel.drawImage(imagen, 0, 0, lienzo.width, lienzo.height);
    imagen.close();
    return (await new Promise<Blob | null>(listo => lienzo.toBlob(listo, 'image/jpeg', 0.72))) ?? foto;
  } catch {
    return foto;
  }
}

/** Whether the user gave up: no failure that anybody needs to hear of. */
const cancelado = (error: unknown): boolean =>
  error instanceof Error && (error.name === 'AbortError' || /cancel/i.test(error.message));

/** Takes a photograph and keeps it: the name of its file, or null. The camera may stay open for minutes. */
export async function hazFoto(carpeta: string, de: string, lugar: string): Promise<string | null> {
  const { camara, archivos } = movil;
  if (!camara || !archivos) {
    toast('Las fotos solo funcionan dentro de la app instalada');
    return null;
  }
  try {
    const { base64String } = await camara.getPhoto({
      quality: 85,
      allowEditing: false,
      resultType: 'base64',
      source: 'PROMPT',
      correctOrientation: true,
      ...CAMARA_O_GALERIA,
    });
    if (!base64String) throw new Error('la cámara no ha dado ninguna foto');
    const data = await b64(await comprimirFoto(deB64(base64String, 'image/jpeg')));
    const cuando = Date.now().toString(36);
    const nombre = ficheroDeFoto(`${de}-${cuando}.jpg`) || `${cuando}.jpg`;
    const path = `${carpeta}/${nombre}`;
    // Let go until a record names it: a photograph that nobody notes must not stay for ever.
    soltarFichero(path);
    await archivos.writeFile({ path, directory: 'DATA', data, recursive: true });
    return nombre;
  } catch (error) {
    if (cancelado(error)) return null;
    anotar(lugar, error);
    grave('No he podido guardar la foto');
    return null;
  }
}
