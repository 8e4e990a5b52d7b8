// What a stream of a PDF was encoded with, undone.

import { descomprime, hayDescompresor } from '../descompresion';

const MIB = 1024 * 1024;
/** One budget for all the streams of a file: a year of a bank's statements takes less than one MiB. */
export const TOPE_INFLADO = 64 * MIB;
/** What the attempts that fail may put out before they do. */
const TOPE_FALLIDO = 256 * MIB;

export class DemasiadoGrande extends Error {
  constructor() {
    super('El PDF se descomprime en algo desmesurado');
  }
}

/** What inflation may still put out for the whole file. */
export interface Resto {
  queda: number;
  /** What failed attempts have put out. */
  fallido?: number;
}

export const sePuede = hayDescompresor;

export const filtrosDe = (cabecera: string): string[] =>
  /\/Filter\s*(\/[\da-z]+|\[[^\]]*)/i.exec(cabecera)?.[1]?.match(/(?<=\/)[\da-z]+/gi) ?? [];

/** None when the data is neither a zlib stream nor raw deflate. */
export async function inflar(bytes: Uint8Array, resto: Resto): Promise<Uint8Array | null> {
  for (const formato of ['deflate', 'deflate-raw'] as const) {
    let total = 0;
    try {
      const datos = await descomprime(bytes, formato, salidos => {
        total += salidos;
        if (total > resto.queda) throw new DemasiadoGrande();
      });
      resto.queda -= total;
      return datos;
    } catch (error) {
      if (error instanceof DemasiadoGrande) throw error;
      resto.fallido = (resto.fallido ?? 0) + total;
      if (resto.fallido > TOPE_FALLIDO) throw new DemasiadoGrande();
    }
  }
  return null;
}

const esBlanco = (byte: number): boolean => byte === 32 || (byte >= 9 && byte <= 13) || byte === 0;

const MENOR = 60;
const MAYOR = 62;
const VIRGULILLA = 126;
const Z = 122;
const EXCLAMACION = 33;
const U = 117;

export function deASCII85(bytes: Uint8Array): Uint8Array {
  let i = 0;
  while (i < bytes.length && esBlanco(bytes[i]!)) i++;
  if (bytes[i] === MENOR && bytes[i + 1] === VIRGULILLA) i += 2;
  // Groups of five give four bytes; a "z" gives four by itself.
  let ceros = 0;
  let fin = i;
  for (; fin < bytes.length; fin++) {
    if (bytes[fin] === VIRGULILLA && bytes[fin + 1] === MAYOR) break;
    if (bytes[fin] === Z) ceros++;
  }
  const salida = new Uint8Array(Math.ceil(((fin - i - ceros) * 4) / 5) + ceros * 4);
  let n = 0;
  let grupo = 0;
  let llevo = 0;
  const saca = (cuantos: number) => {
    for (let k = 0; k < cuantos; k++) salida[n++] = Math.floor(grupo / 256 ** (3 - k));
    grupo = 0;
    llevo = 0;
  };
  for (; i < fin; i++) {
    const byte = bytes[i]!;
    if (byte === Z && !llevo) n += 4;
    if (byte < EXCLAMACION || byte > U) continue;
    grupo = grupo * 85 + byte - EXCLAMACION;
    if (++llevo === 5) saca(4);
  }
  if (llevo > 1) {
    const cuantos = llevo - 1;
    for (; llevo < 5; llevo++) grupo = grupo * 85 + 84;
    saca(cuantos);
  }
  return salida.subarray(0, n);
}

/** The value of a hexadecimal digit, or -1. */
export const deHexa = (byte: number): number => {
  if (byte >= 48 && byte <= 57) return byte - 48;
  const letra = byte | 32;
  return letra >= 97 && letra <= 102 ? letra - 87 : -1;
};

export function deASCIIHex(bytes: Uint8Array): Uint8Array {
  const cierre = bytes.indexOf(MAYOR);
  const fin = cierre < 0 ? bytes.length : cierre;
  const salida = new Uint8Array(Math.ceil(fin / 2));
  let cifras = 0;
  for (let i = 0; i < fin; i++) {
    const cifra = deHexa(bytes[i]!);
    if (cifra < 0) continue;
    salida[cifras >> 1]! |= cifras % 2 ? cifra : cifra << 4;
    cifras++;
  }
  return salida.subarray(0, Math.ceil(cifras / 2));
}

type Filtro = (bytes: Uint8Array, resto: Resto) => Uint8Array | null | Promise<Uint8Array | null>;

const FILTROS = new Map<string, Filtro>([
  ['ASCII85Decode', deASCII85],
  ['A85', deASCII85],
  ['ASCIIHexDecode', deASCIIHex],
  ['AHx', deASCIIHex],
  ['FlateDecode', inflar],
  ['Fl', inflar],
]);

/** None when a filter fails or is not known: images, mostly. */
export async function descodificar(
  bytes: Uint8Array,
  filtros: readonly string[],
  resto: Resto,
): Promise<Uint8Array | null> {
  if (!filtros.every(nombre => FILTROS.has(nombre))) return null;
  let datos: Uint8Array | null = bytes;
  for (const nombre of filtros) {
    datos = await FILTROS.get(nombre)!(datos, resto);
    if (!datos) return null;
  }
  return datos;
}
