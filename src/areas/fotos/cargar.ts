// Photographs are read when they are shown, and never kept in memory.

import { $$ } from '../../cascara';
import { ficheroDeFoto } from '../../nucleo/fotos';
import { anotar } from '../../nucleo/registro';
import { movil } from '../../plataforma';
import { CARPETA_FOTOS } from './camara';

/** The JPEG of a stored photograph, in Base64. */
export async function leerFoto(nombre: unknown, carpeta = CARPETA_FOTOS): Promise<string> {
  const fichero = ficheroDeFoto(nombre);
  if (!fichero || !movil.archivos) throw new Error('no hay de dónde leer la foto');
  const { data } = await movil.archivos.readFile({ path: `${carpeta}/${fichero}`, directory: 'DATA' });
  return data;
}

/** Fills in the photographs that a place names, one after the other; one that cannot be read goes. */
export async function cargarFotos(sitio: ParentNode | null): Promise<void> {
  if (!sitio || !movil.archivos) return;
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
