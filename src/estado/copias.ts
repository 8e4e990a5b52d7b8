// Whole copies of the document: files out of reach of the web view on the phone, a short list in the
// browser's storage elsewhere.

import { anotar } from '../nucleo/registro';
import { type Archivos, movil } from '../plataforma';
import { guardarEstado } from './carga';
import { type Documento, MODO_DEMO } from './documento';

export const CARPETA = 'copias';
export const TOPE_MOVIL = 7;
export const TOPE_WEB = 3;
/** Characters of document above which the browser keeps one copy only. */
export const TOPE_WEB_BYTES = 1_500_000;
export const CLAVE_WEB = MODO_DEMO ? 'olva-demo-copias' : 'olva-copias';

const CADA = 20 * 3_600_000;

export interface Copia {
  id: string;
  cuando: string;
}
type CopiaWeb = Copia & { datos: string };

const enDatos = (nombre: string) => ({ path: `${CARPETA}/${nombre}`, directory: 'DATA' }) as const;

/** Names of the phone's copies, oldest first. */
async function ficheros(archivos: Archivos): Promise<string[]> {
  try {
    const { files } = await archivos.readdir({ path: CARPETA, directory: 'DATA' });
    const nombres = files.map(f => (typeof f === 'string' ? f : f.name));
    return nombres.filter(n => n.endsWith('.json')).sort();
  } catch {
    return [];
  }
}

function listaWeb(): CopiaWeb[] {
  try {
    const lista = JSON.parse(localStorage.getItem(CLAVE_WEB) || '[]');
    return Array.isArray(lista) ? lista.filter(Boolean) : [];
  } catch {
    return [];
  }
}

async function copiaEnMovil(archivos: Archivos, id: string, data: string) {
  await archivos.mkdir({ path: CARPETA, directory: 'DATA', recursive: true }).catch(() => {});
  await archivos.writeFile({ ...enDatos(id), data, encoding: 'utf8' });
  for (const viejo of (await ficheros(archivos)).slice(0, -TOPE_MOVIL))
    await archivos.deleteFile(enDatos(viejo)).catch(() => {});
}

/** Keeps as many copies as fit, down to the new one alone. */
function copiaEnWeb(nueva: CopiaWeb) {
  const lista = [...listaWeb(), nueva];
  for (let n = nueva.datos.length > TOPE_WEB_BYTES ? 1 : TOPE_WEB; ; n--) {
    try {
      localStorage.setItem(CLAVE_WEB, JSON.stringify(lista.slice(-n)));
      return;
    } catch (error) {
      if (n === 1) throw error;
    }
  }
}

/** All but the permission to read the user's calendar, which belongs to this device. */
export const paraCopia = (S: Documento): object => ({ ...S, cal: S.cal && { ...S.cal, token: null } });

/** Takes a copy now: its time, or null when it failed. */
export async function hacerCopia(S: Documento): Promise<string | null> {
  try {
    const cuando = new Date().toISOString();
    const datos = JSON.stringify(paraCopia(S));
    const id = `olva-${cuando.replace(/[:.]/g, '-')}.json`;
    const { archivos } = movil;
    if (archivos) await copiaEnMovil(archivos, id, datos);
    else copiaEnWeb({ id, cuando, datos });
    return cuando;
  } catch (error) {
    anotar('copia:hacer', error);
    return null;
  }
}

/** The document of a copy as it was stored, or null. */
export async function leerCopia(id: string): Promise<unknown> {
  try {
    const { archivos } = movil;
    const datos = archivos
      ? (await archivos.readFile({ ...enDatos(id), encoding: 'utf8' })).data
      : listaWeb().find(c => c.id === id)?.datos;
    return datos === undefined ? null : JSON.parse(datos);
  } catch (error) {
    anotar('copia:leer', error);
    return null;
  }
}

/** Newest first. */
export async function listarCopias(): Promise<Copia[]> {
  const { archivos } = movil;
  const copias = archivos
    ? (await ficheros(archivos)).map(id => ({
        id,
        cuando: id.replace(/^olva-(\d{4}-\d\d-\d\d)T(\d\d)-(\d\d)-\d\d-\d{3}Z\.json$/, '$1 $2:$3'),
      }))
    : listaWeb().map(({ id, cuando }) => ({ id, cuando }));
  return copias.reverse();
}

/**
 * The automatic copy, when the last one is 20 hours old; true when it took one. `vivo` tells the live
 * document once the phone has written: another may have been restored meanwhile.
 */
export async function copiaDiaria(S: Documento, vivo: () => Documento = () => S): Promise<boolean> {
  if (MODO_DEMO || Date.now() - Date.parse(S.copias?.ultima) < CADA) return false;
  const cuando = await hacerCopia(S);
  if (!cuando) return false;
  const actual = vivo();
  actual.copias = { ...actual.copias, ultima: cuando };
  guardarEstado(actual);
  return true;
}
