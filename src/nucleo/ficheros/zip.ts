// Opens ZIP archives and GZIP data: workbooks, and the archives that sports services hand out.

import { descomprime } from './descompresion';

const MIB = 1024 * 1024;
const TOPE = 64 * MIB;
const TOPE_JUNTO = 512 * MIB;

const FIN_DIRECTORIO = 0x06054b50;
const FICHA = 0x02014b50;
const CABECERA = 0x04034b50;
const COMENTARIO_MAXIMO = 0xffff;

const ALMACENADO = 0;
const COMPRIMIDO = 8;

export interface EntradaZip {
  nombre: string;
  /** May share the storage of the archive. */
  datos: Uint8Array;
}

export interface ContenidoZip {
  entradas: EntradaZip[];
  /** What was wanted and could not be opened. */
  saltadas: string[];
}

export interface OpcionesZip {
  /** The most bytes that one entry may have. */
  tope?: number;
  filtro?: (nombre: string) => boolean;
  /** The most bytes that the entries may inflate to together. */
  topeJunto?: number;
  /** Bytes of the archive that may still be read: handed over where it is opened in several goes. */
  porLeer?: { quedan: number };
}

const empiezaPor = (bytes: Uint8Array, firma: readonly number[]): boolean =>
  bytes.length > firma.length && firma.every((byte, i) => bytes[i] === byte);

export const esZip = (bytes: Uint8Array): boolean => empiezaPor(bytes, [0x50, 0x4b, 0x03, 0x04]);
export const esGzip = (bytes: Uint8Array): boolean => empiezaPor(bytes, [0x1f, 0x8b]);

/** Hears the size of each piece that comes out, and raises once they pass the cap. */
function vigila(tope: number, alSalir?: (bytes: number) => void): (bytes: number) => void {
  let total = 0;
  return bytes => {
    total += bytes;
    alSalir?.(bytes);
    if (total > tope) throw new Error('La entrada se descomprime en más de lo que cabe');
  };
}

const desgzipMiembro = (bytes: Uint8Array): Promise<Uint8Array> => {
  // Its last four bytes say how much comes out.
  const cola = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const largo = bytes.length < 18 ? 0 : Math.min(TOPE, cola.getUint32(bytes.length - 4, true));
  return descomprime(bytes, 'gzip', vigila(TOPE), largo);
};

/** Where the next member of a gzip file may begin, or the end of the file. */
function otroMiembro(bytes: Uint8Array, desde: number): number {
  for (let i = bytes.indexOf(0x1f, desde); i >= 0; i = bytes.indexOf(0x1f, i + 1))
    if (bytes[i + 1] === 0x8b && bytes[i + 2] === 8) return i;
  return bytes.length;
}

/** Signatures that turn out to be data, before a file is given up. */
const FALSOS = 20;

/** A gzip file may hold several members, one behind the other; Chromium opens only one at a time. */
async function desgzipPorMiembros(bytes: Uint8Array, error: unknown): Promise<Uint8Array> {
  const cabe = vigila(TOPE);
  const partes: Uint8Array<ArrayBuffer>[] = [];
  let inicio = 0;
  let falsos = 0;
  let fin = otroMiembro(bytes, 3);
  if (fin === bytes.length) throw error;
  while (inicio < bytes.length) {
    const parte = await desgzipMiembro(bytes.subarray(inicio, fin)).catch(() => null);
    if (parte) {
      cabe(parte.length);
      partes.push(parte as Uint8Array<ArrayBuffer>);
      inicio = fin;
    } else if (fin === bytes.length || ++falsos > FALSOS) throw error;
    fin = otroMiembro(bytes, fin + 3);
  }
  return new Uint8Array(await new Blob(partes).arrayBuffer());
}

/** Raises on data that is damaged or grows past 64 MiB. */
export const desgzip = (bytes: Uint8Array): Promise<Uint8Array> =>
  desgzipMiembro(bytes).catch(error => desgzipPorMiembros(bytes, error));

const inflarCrudo = (
  datos: Uint8Array,
  tope = Number.POSITIVE_INFINITY,
  alSalir?: (bytes: number) => void,
  declarado?: number,
): Promise<Uint8Array> => descomprime(datos, 'deflate-raw', vigila(tope, alSalir), declarado);

function buscaDirectorio(vista: DataView): number {
  const ultimo = vista.byteLength - 22;
  for (let i = ultimo; i >= Math.max(0, ultimo - COMENTARIO_MAXIMO); i--)
    if (vista.getUint32(i, true) === FIN_DIRECTORIO) return i;
  return -1;
}

interface Ficha {
  nombre: string;
  metodo: number;
  comprimido: number;
  declarado: number;
  cabecera: number;
}

/** The central directory, up to its first damaged record. */
function* fichas(bytes: Uint8Array, vista: DataView, fin: number): Generator<Ficha> {
  const utf8 = new TextDecoder('utf-8', { ignoreBOM: true });
  let i = vista.getUint32(fin + 16, true);
  for (let quedan = vista.getUint16(fin + 10, true); quedan > 0; quedan--) {
    if (i + 46 > bytes.length || vista.getUint32(i, true) !== FICHA) return;
    const largo = vista.getUint16(i + 28, true);
    yield {
      nombre: utf8.decode(bytes.subarray(i + 46, i + 46 + largo)),
      metodo: vista.getUint16(i + 10, true),
      comprimido: vista.getUint32(i + 20, true),
      declarado: vista.getUint32(i + 24, true),
      cabecera: vista.getUint32(i + 42, true),
    };
    i += 46 + largo + vista.getUint16(i + 30, true) + vista.getUint16(i + 32, true);
  }
}

/** The bytes of an entry as they lie in the archive. The sizes in its own header may be zero: they are not read. */
function datosDe(bytes: Uint8Array, vista: DataView, { cabecera, comprimido }: Ficha): Uint8Array | null {
  if (cabecera + 30 > bytes.length || vista.getUint32(cabecera, true) !== CABECERA) return null;
  const inicio = cabecera + 30 + vista.getUint16(cabecera + 26, true) + vista.getUint16(cabecera + 28, true);
  return bytes.subarray(inicio, inicio + comprimido);
}

/** Opens what can be opened; a damaged archive never raises. */
export async function entradasDeZip(
  bytes: Uint8Array,
  {
    tope = TOPE,
    filtro,
    topeJunto = TOPE_JUNTO,
    // Entries that share their bytes could make a small archive cost hours.
    porLeer = { quedan: bytes.length },
  }: OpcionesZip = {},
): Promise<ContenidoZip> {
  const entradas: EntradaZip[] = [];
  const saltadas: string[] = [];
  const vista = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const fin = buscaDirectorio(vista);
  if (fin < 0) return { entradas, saltadas: ['(no es un zip: falta el directorio central)'] };

  let queda = topeJunto;

  const abre = async (ficha: Ficha): Promise<Uint8Array | null> => {
    const datos = datosDe(bytes, vista, ficha);
    if (!datos || ficha.declarado > tope || datos.length > tope) return null;
    if (ficha.metodo === ALMACENADO) return datos;
    if (ficha.metodo !== COMPRIMIDO || queda <= 0 || datos.length > porLeer.quedan) return null;
    porLeer.quedan -= datos.length;
    const gasta = (bytes: number) => {
      queda -= bytes;
    };
    return inflarCrudo(datos, Math.min(tope, queda), gasta, ficha.declarado).catch(() => null);
  };

  for (const ficha of fichas(bytes, vista, fin)) {
    if (ficha.nombre.endsWith('/') || (filtro && !filtro(ficha.nombre))) continue;
    const datos = await abre(ficha);
    if (datos) entradas.push({ nombre: ficha.nombre, datos });
    else saltadas.push(ficha.nombre);
  }
  return { entradas, saltadas };
}
