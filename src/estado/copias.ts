// Whole copies of the document: files out of reach of the web view on the phone, a short list in the
// browser's storage elsewhere.

import { conTiempo } from '../nucleo/conTiempo';
import { compara } from '../nucleo/orden';
import { anotar } from '../nucleo/registro';
import type { Cuenta } from '../nucleo/tipos/hogar';
import { type Archivos, movil } from '../plataforma';
import { guardarDondeQuepa } from './carga';
import { type Documento, loDeSuGente, MODO_DEMO } from './documento';
import { escribir, lectura } from './reserva';
import { CLAVE_WEB, type CopiaWeb, copiasWeb, hayIlegible, soltarCharla } from './sitio';

export const CARPETA = 'copias';
export const TOPE_MOVIL = 7;
export const TOPE_WEB = 3;
/** Characters of document above which the browser keeps one copy only. */
export const TOPE_WEB_BYTES = 1_500_000;

const CADA = 20 * 3_600_000;

export interface Copia {
  id: string;
  cuando: string;
}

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

/**
 * Those that make room for the newest: the oldest, unless a damaged document is kept aside. Then the old ones are what is
 * left of that household, and the new ones replace one another.
 */
const sobran = <T>(copias: readonly T[], tope: number): readonly T[] =>
  hayIlegible() && tope > 1 ? copias.slice(tope - 1, -1) : copias.slice(0, -tope);

async function copiaEnMovil(archivos: Archivos, id: string, data: string) {
  await archivos.mkdir({ path: CARPETA, directory: 'DATA', recursive: true }).catch(() => {});
  await archivos.writeFile({ ...enDatos(id), data, encoding: 'utf8' });
  // By name, one from a phone whose clock ran ahead is always the newest.
  for (const viejo of sobran((await ficheros(archivos)).filter(f => f !== id).concat(id), TOPE_MOVIL))
    await archivos.deleteFile(enDatos(viejo)).catch(() => {});
}

/** Those of a long document: localStorage has no room for it twice. */
async function copiasLargas(): Promise<CopiaWeb[]> {
  const lee = await lectura();
  return (await lee<CopiaWeb[]>(CLAVE_WEB)) ?? [];
}

const todasEnWeb = async (): Promise<CopiaWeb[]> => [
  ...copiasWeb(),
  ...((await conTiempo(copiasLargas(), 2000).catch(() => null)) ?? []),
];

/** Keeps as many copies as fit, down to the new one alone. */
async function copiaEnWeb(nueva: CopiaWeb) {
  if (nueva.datos.length > TOPE_WEB_BYTES) {
    try {
      const largas = [...(await copiasLargas()), nueva];
      const fuera = sobran(largas, TOPE_WEB);
      await escribir({ [CLAVE_WEB]: largas.filter(copia => !fuera.includes(copia)) });
      return;
    } catch (error) {
      anotar('copia:larga', error);
    }
  }
  const lista = [...copiasWeb(), nueva];
  for (let n = nueva.datos.length > TOPE_WEB_BYTES ? 1 : TOPE_WEB; ; ) {
    try {
      const fuera = sobran(lista, n);
      localStorage.setItem(CLAVE_WEB, JSON.stringify(lista.filter(copia => !fuera.includes(copia))));
      return;
    } catch (error) {
      if (!soltarCharla() && n-- === 1) throw error;
    }
  }
}

/** All but the permission to read the user's calendar, which belongs to this device. */
export const paraCopia = (S: Documento): object => ({ ...S, cal: S.cal && { ...S.cal, token: null } });

/**
 * Who one is, without what was agreed on with the cloud. That there is an encrypted copy stays noted: else the settings
 * would go up readable again.
 */
const quienEs = ({ uid, email, nombre, foto, hogar, sincro }: Cuenta): Cuenta => ({
  ...{ uid, email, nombre, foto, hogar },
  ...(sincro && { sincro: { sinPerfil: sincro.sinPerfil, codigoSinGuardar: sincro.codigoSinGuardar } }),
});

/**
 * A copy as it comes into use here: account and home are those of this device, if it has had any. What the copy had
 * agreed on with the cloud is forgotten: by it, whatever is restored would count as taken away by the others.
 */
export function enEsteMovil(doc: Documento, S: Documento | undefined): Documento {
  const cuentaDeAqui = S ? S.cuenta : doc.cuenta;
  const cuenta = cuentaDeAqui?.uid ? quienEs(cuentaDeAqui) : null;
  if (!S?.hogar?.de) return { ...doc, cuenta };
  const { conocido: _, ...hogar } = S.hogar;
  return { ...doc, ...(doc.hogar?.codigo !== hogar.codigo && loDeSuGente(S)), cuenta, hogar };
}

/** Takes a copy now: its time, or null when it failed. */
export async function hacerCopia(S: Documento): Promise<string | null> {
  try {
    const cuando = new Date().toISOString();
    const datos = JSON.stringify(paraCopia(S));
    const id = `olva-${cuando.replace(/[:.]/g, '-')}.json`;
    const { archivos } = movil;
    if (archivos) {
      // Who waits for the copy waits for something else: an import, a new start.
      const hecha = await conTiempo(
        copiaEnMovil(archivos, id, datos).then(() => true),
        8000,
      );
      if (!hecha) throw new Error('el móvil no contesta');
    }
    if (!archivos) await copiaEnWeb({ id, cuando, datos });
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
      : (await todasEnWeb()).find(c => c.id === id)?.datos;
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
    : (await todasEnWeb())
        .map(({ id, cuando }) => ({ id, cuando }))
        .sort((a, b) => compara(a.cuando, b.cuando));
  return copias.reverse();
}

/**
 * The automatic copy, when the last one is 20 hours old; true when it took one. `vivo` tells the live
 * document once the phone has written: another may have been restored meanwhile.
 */
export async function copiaDiaria(S: Documento, vivo: () => Documento = () => S): Promise<boolean> {
  const hace = Date.now() - Date.parse(S.copias?.ultima);
  if (MODO_DEMO || Math.abs(hace) < CADA) return false;
  const cuando = await hacerCopia(S);
  if (!cuando) return false;
  const actual = vivo();
  actual.copias = { ...actual.copias, ultima: cuando };
  await guardarDondeQuepa(actual);
  return true;
}
