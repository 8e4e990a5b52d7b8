// What both documents of the app that one keeps, the notebook and the readable copy, are made with.

import { grave, guardarFichero, quitarToast, toast } from '../../cascara';
import { conTiempo } from '../../nucleo/conTiempo';
import { DocumentoA5 } from '../../nucleo/ficheros/pdf';
import { anotar } from '../../nucleo/registro';

/** Without it the document takes the viewer's own letter. */
async function leerLetra(nombre: string): Promise<Uint8Array | null> {
  try {
    const respuesta = await conTiempo(fetch(`fuentes/cuaderno-${nombre}.ttf`), 4000);
    if (!respuesta?.ok) throw new Error(`no llega la letra ${nombre}`);
    return new Uint8Array(await respuesta.arrayBuffer());
  } catch (error) {
    anotar('fuente-pdf', error);
    return null;
  }
}

/** Lays out a document and saves it. Whatever fails on the way, the user hears of it. */
export async function montarPDF(
  aviso: string,
  fichero: string,
  titulo: string,
  escribe: (doc: DocumentoA5) => unknown,
) {
  toast(aviso, { mientras: true });
  try {
    const [normal, media] = await Promise.all([leerLetra('normal'), leerLetra('media')]);
    const doc = new DocumentoA5({ normal, media });
    await escribe(doc);
    const datos = await doc.termina(titulo);
    quitarToast();
    await guardarFichero(datos, fichero);
  } catch (error) {
    anotar('pdf', error);
    grave('No he podido hacer el PDF');
  }
}
