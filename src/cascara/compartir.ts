// Texts that leave the app.

import { anotar } from '../nucleo/registro';
import { alPortapapeles, movil } from '../plataforma';
import { toast } from './toast';

export async function copiar(texto: string) {
  if (await alPortapapeles(texto)) toast('Copiado');
  else toast('No he podido copiarlo', { grave: true });
}

/** Whether the user gave up: no failure that anybody needs to hear of. */
export const cancelado = (error: unknown): boolean =>
  error instanceof Error && (error.name === 'AbortError' || /cancel/i.test(error.message));

/** Hands a text to the phone's or the browser's share sheet, or copies it where there is none. */
export async function compartirTexto(texto: string, titulo: string) {
  try {
    if (movil.compartir) await movil.compartir.share({ title: titulo, text: texto, dialogTitle: titulo });
    else if (navigator.share) await navigator.share({ title: titulo, text: texto });
    else await copiar(texto);
  } catch (error) {
    if (cancelado(error)) return;
    anotar('compartir', error);
    toast('No he podido compartirlo', { grave: true });
  }
}
