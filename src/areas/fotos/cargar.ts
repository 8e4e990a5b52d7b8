// Photographs are read when they are shown, and never kept in memory.

import { $$, b64 } from '../../cascara';
import { ficheroDeFoto } from '../../nucleo/fotos';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';
import { ficheroDeLaNube, sincroActiva } from '../sincro/servicios';
import { CARPETA_FOTOS } from './camara';

/** A browser keeps no photographs of its own: it shows those that the encrypted copy has. */
export const hayFotos = (): boolean => !!movil.archivos || sincroActiva();

async function deAqui(path: string): Promise<string | null> {
  const leida = movil.archivos?.readFile({ path, directory: 'DATA' });
  return (await leida?.catch(() => null))?.data ?? null;
}

/** The JPEG of a stored photograph, in Base64. One that another device has taken comes from there. */
export async function leerFoto(nombre: unknown, carpeta = CARPETA_FOTOS): Promise<string> {
  const fichero = ficheroDeFoto(nombre);
  const ruta = `${carpeta}/${fichero}`;
  const foto = fichero && ((await deAqui(ruta)) ?? (await ficheroDeLaNube(ruta)));
  if (!foto) throw new Error('no hay de dónde leer la foto');
  return typeof foto === 'string' ? foto : b64(foto);
}

/** Fills in the photographs that a place names, one after the other; one that cannot be read goes. */
export async function cargarFotos(sitio: ParentNode | null): Promise<void> {
  if (!sitio || !hayFotos()) return;
  for (const foto of $$<HTMLImageElement>('img[data-foto]:not([src])', sitio)) {
    if (!foto.isConnected) continue;
    try {
      foto.src = `data:image/jpeg;base64,${await leerFoto(foto.dataset.foto, foto.dataset.carpeta)}`;
    } catch (error) {
      anotar('foto', error);
      foto.remove();
    }
  }
}
