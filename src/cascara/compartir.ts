// Texts that leave the app.

import { alPortapapeles, movil } from '../plataforma';
import { toast } from './toast';

export async function copiar(texto: string) {
  if (await alPortapapeles(texto)) toast('Copiado');
  else toast('No he podido copiarlo', { grave: true });
}

/** Hands a text to the phone's or the browser's share sheet, or copies it where there is none. */
export async function compartirTexto(texto: string, titulo: string) {
  try {
    if (movil.compartir) await movil.compartir.share({ title: titulo, text: texto, dialogTitle: titulo });
    else if (navigator.share) await navigator.share({ title: titulo, text: texto });
    else await copiar(texto);
  } catch {
    // Most often whoever opened the sheet has closed it again.
  }
}

/** A text about the app itself. Only the phone's own share sheet takes it: a browser copies it. */
export const compartirOCopiar = (texto: string, titulo: string) =>
  movil.compartir ? compartirTexto(texto, titulo) : copiar(texto);
