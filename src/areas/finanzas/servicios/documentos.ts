// The documents that come with money, papers and medicines: files in the phone's private storage, and a record of each
// in the document. A browser keeps the record only, and the screens say so.

import {
  b64,
  esRutaNuestra,
  grave,
  guardar,
  mimeDe,
  quitarToast,
  S,
  soltarFichero,
  toast,
  vecinos,
} from '../../../cascara';
import { conTiempo } from '../../../nucleo/conTiempo';
import { idNuevo } from '../../../nucleo/ids';
import { anotar } from '../../../nucleo/registro';
import type { Documento } from '../../../nucleo/tipos/dinero';
import type { DocumentoGuardado } from '../../../nucleo/tipos/modulos';
import { bajar, enApp, mostrar, movil } from '../../../plataforma';
import { esteMes } from './meses';

/** Whose document it is, and the folder of its files. */
const CARPETAS = { fin: 'fin-docs', papeles: 'papeles-docs', botiquin: 'salud-docs' } as const;
type DuenoDoc = keyof typeof CARPETAS;
export type DatosDoc = Omit<Documento, 'id' | 'tipo' | 'nombre' | 'ruta' | 'cuando'> & { ref?: string };

/** A phone that does not answer must not hold up an import. */
const ESPERA = 15_000;

const EXT_DOC = /\.(pdf|csv|txt|jpe?g|png|webp|hei[cf]|xlsx?)$/i;
const extensionDe = (nombre: string): string =>
  EXT_DOC.exec(nombre)?.[1]?.toLowerCase().replace('jpeg', 'jpg') ?? 'pdf';

const enDatos = (path: string) => ({ path, directory: 'DATA' }) as const;

const rutaBuena = (ruta: string | null | undefined): string | null => (esRutaNuestra(ruta) ? ruta : null);

async function escribe(ruta: string, fichero: File): Promise<string | null> {
  const { archivos } = movil;
  if (!enApp() || !archivos) return null;
  try {
    const data = await b64(fichero);
    const hecho = await conTiempo(archivos.writeFile({ ...enDatos(ruta), data, recursive: true }), ESPERA);
    if (!hecho) throw new Error('el móvil no contesta');
    return ruta;
  } catch (error) {
    anotar('guardar-doc', error);
    return null;
  }
}

type ConDocumentos = { documentos?: { id: string; ruta?: string | null }[] };
const fichaDe = (en: DuenoDoc, id: string) => (S[en] as ConDocumentos).documentos?.find(doc => doc.id === id);

/** Writes the file of a record that stands already, and tells the record where it lies. */
async function traeFichero(en: DuenoDoc, id: string, nueva: string, fichero: File): Promise<void> {
  const vieja = rutaBuena(fichaDe(en, id)?.ruta);
  // Never over the old one: an undone change finds it where it was, and other devices tell a new file by its name.
  const ruta = await escribe(nueva, fichero);
  if (!ruta) return;
  const doc = fichaDe(en, id);
  if (doc) doc.ruta = ruta;
  // Undone meanwhile, nobody would ever find the new one.
  soltarFichero(doc ? vieja : ruta);
}

interface DondeVa {
  en?: DuenoDoc;
  /** The document that it replaces: it keeps its id. */
  enLugarDe?: string;
}

function ficha(
  tipo: string,
  datos: DatosDoc,
  fichero: File | null,
  { en = 'fin', enLugarDe }: DondeVa,
): { id: string; escrito: Promise<void> } {
  const mes = datos.mes || esteMes();
  const vieja = enLugarDe === undefined ? undefined : fichaDe(en, enLugarDe);
  // Two may come within one millisecond.
  const id = vieja?.id ?? idNuevo('doc');
  const nombre = fichero?.name ?? `${mes}-${tipo}.pdf`;
  const nueva = { ...datos, id, tipo, nombre, ruta: vieja?.ruta ?? null, cuando: new Date().toISOString() };
  const duenio: ConDocumentos = S[en];
  duenio.documentos = [...(duenio.documentos ?? []).filter(doc => doc.id !== id), nueva];
  const vez = vieja ? `-${Date.now().toString(36)}` : '';
  const ruta = `${CARPETAS[en]}/${mes}-${tipo}-${id}${vez}.${extensionDe(nombre)}`;
  return { id, escrito: fichero ? traeFichero(en, id, ruta, fichero) : Promise.resolve() };
}

/**
 * Notes a document and gives its id without waiting for the phone, so that the record belongs to the caller's undo
 * step. The file follows by itself.
 */
export function apuntarDocumento(
  tipo: string,
  datos: DatosDoc,
  fichero: File | null = null,
  donde: DondeVa = {},
): string {
  const { id, escrito } = ficha(tipo, datos, fichero, donde);
  if (fichero) void escrito.then(guardar);
  return id;
}

/** Keeps a file with its record, or the record alone, and gives its id. It never fails; saving `S` is the caller's. */
export async function guardarDocumento(
  tipo: string,
  datos: DatosDoc,
  fichero: File | null = null,
  donde: DondeVa = {},
): Promise<string> {
  const { id, escrito } = ficha(tipo, datos, fichero, donde);
  await escrito;
  return id;
}

export const documentoDe = (id: string | undefined): Documento | DocumentoGuardado | null =>
  [S.fin, S.papeles, S.botiquin]
    .flatMap((duenio): (Documento | DocumentoGuardado)[] => duenio?.documentos ?? [])
    .find(doc => doc.id === id) ?? null;

/** What another device has made is fetched, which may take a while. `pedido`: this one lacks it, and the cloud was asked. */
async function deLaNube(ruta: string) {
  let pedido = false;
  const fichero = await vecinos.ficheroDeLaNube?.(ruta, () => {
    pedido = true;
    toast('Trayéndolo de la nube…', { mientras: true });
  });
  if (pedido && fichero) quitarToast();
  return { fichero, pedido };
}
const NI_AQUI_NI_ALLI = 'No lo encuentro ni aquí ni en la nube';

/** A browser has the files of other devices once everything is synchronised. */
async function abrirEnNavegador(ruta: string, nombre: string) {
  const { fichero, pedido } = await deLaNube(ruta);
  if (!fichero) return grave(pedido ? NI_AQUI_NI_ALLI : 'Este documento está en el móvil donde lo trajiste');
  // What it cannot show, or may not after a long wait, it downloads.
  if (!mostrar(fichero)) bajar(fichero, nombre);
}

/** Shows the file with the phone's own viewer. */
export async function abrirDocumento(id: string | undefined): Promise<void> {
  const doc = documentoDe(id);
  const ruta = rutaBuena(doc?.ruta);
  if (!ruta) return toast('De este documento solo tengo la ficha');
  const { archivos, abridor } = movil;
  if (!enApp() || !archivos) return abrirEnNavegador(ruta, doc?.nombre || ruta.split('/').at(-1)!);
  if (!abridor) return toast('Solo se puede abrir dentro de la app instalada');
  try {
    const falta = await archivos.stat(enDatos(ruta)).then(
      () => null,
      () => deLaNube(ruta),
    );
    if (falta?.pedido && !falta.fichero) return grave(NI_AQUI_NI_ALLI);
    const { uri } = await archivos.getUri(enDatos(ruta));
    await abridor.open({ filePath: uri, contentType: mimeDe(ruta), openWithDefault: true });
  } catch (error) {
    anotar('abrir-doc', error);
    grave('No he podido abrirlo');
  }
}

/** Takes away a document of the papers or of the medicine cabinet; saving and undo are the caller's. */
export function quitarDocumentoPapeles(id: string | undefined) {
  for (const duenio of [S.papeles, S.botiquin]) {
    const doc = duenio?.documentos?.find(uno => uno.id === id);
    if (!doc) continue;
    soltarFichero(doc.ruta);
    duenio.documentos = duenio.documentos.filter(uno => uno !== doc);
  }
}
