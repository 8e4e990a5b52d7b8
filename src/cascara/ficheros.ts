// Files that leave the app. The phone's web view ignores download links and the browser has no
// Documents folder: callers need not know where they run.

import { horaAhora } from '../nucleo/fechas';
import { anotar } from '../nucleo/registro';
import { bajar, enApp, movil } from '../plataforma';
import { toast } from './toast';

const MIMES = new Map([
  ['pdf', 'application/pdf'],
  ['html', 'text/html'],
  ['json', 'application/json'],
  ['txt', 'text/plain'],
  ['zip', 'application/zip'],
  ['jpg', 'image/jpeg'],
  ['png', 'image/png'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
  ['csv', 'text/csv'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  ['xls', 'application/vnd.ms-excel'],
]);
export const mimeDe = (nombre: string): string =>
  MIMES.get(nombre.split('.').at(-1)!.toLowerCase()) ?? 'application/octet-stream';

/** The bytes as base64 text. */
export const b64 = (datos: Blob): Promise<string> =>
  new Promise((bien, mal) => {
    const lector = new FileReader();
    lector.onload = () => bien(String(lector.result).replace(/^[^,]*,/, ''));
    lector.onerror = () => mal(lector.error);
    lector.readAsDataURL(datos);
  });

/** The bytes of a base64 text. */
export const deB64 = (texto: string, type: string): Blob =>
  new Blob([Uint8Array.from(atob(texto), letra => letra.charCodeAt(0))], { type });

/** The notice of the last file saved; no other notice takes this number. */
export const ID_DESCARGA = 20;

export async function avisarDescarga(nombre: string, uri: string) {
  const { avisos } = movil;
  if (!avisos || !uri) return;
  try {
    if ((await avisos.requestPermissions()).display !== 'granted') return;
    await avisos.schedule({
      notifications: [
        {
          id: ID_DESCARGA,
          title: 'Listo para abrir',
          body: nombre,
          extra: { abrir: uri, mime: mimeDe(nombre) },
          schedule: { at: new Date(Date.now() + 400) },
        },
      ],
    });
  } catch (error) {
    anotar('avisar-descarga', error);
  }
}

async function enDocumentos(nombre: string, data: string): Promise<{ nombre: string; uri: string }> {
  if (!movil.archivos) throw new Error('la app instalada no trae el almacén de ficheros');
  const destino = { path: `Olva/${nombre}`, directory: 'DOCUMENTS', recursive: true } as const;
  return { nombre, ...(await movil.archivos.writeFile({ ...destino, data })) };
}

/**
 * Saves a file for the user: a download, or on the phone a file in Documents with a notice that opens it. Gives the name
 * that it has there, or null when it failed.
 */
export async function guardarFichero(datos: Blob, nombre: string): Promise<string | null> {
  if (!enApp()) {
    bajar(datos, nombre);
    return nombre;
  }
  const data = await b64(datos);
  try {
    const escrito = await enDocumentos(nombre, data).catch(error => {
      // Android lets nobody write over what an earlier installation has left there.
      if (!/EACCES/.test(String(error))) throw error;
      return enDocumentos(nombre.replace(/(?=\.\w+$)/, ` ${horaAhora().replace(':', '.')}`), data);
    });
    toast(`Guardado en Documentos/Olva/${escrito.nombre}`);
    await avisarDescarga(escrito.nombre, escrito.uri);
    return escrito.nombre;
  } catch (error) {
    anotar('guardar-fichero', error);
    toast('No he podido guardarlo', { grave: true });
    return null;
  }
}
