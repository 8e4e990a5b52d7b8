// What a file is, by its first bytes, and the text of one that holds nothing else. Names and types get lost on the
// way to the phone.

import { esZip } from './zip';

export type ClaseFichero = 'pdf' | 'xlsx' | 'xls' | 'texto' | 'otro';

const empieza = (bytes: Uint8Array, firma: readonly number[]): boolean =>
  firma.every((byte, i) => bytes[i] === byte);

const UTF16: readonly (readonly [marca: readonly number[], letras: string])[] = [
  [[0xff, 0xfe], 'utf-16le'],
  [[0xfe, 0xff], 'utf-16be'],
];
const deUtf16 = (bytes: Uint8Array): string | undefined =>
  UTF16.find(([marca]) => empieza(bytes, marca))?.[1];

export function claseDeFichero(bytes: Uint8Array): ClaseFichero {
  if (empieza(bytes, [0x25, 0x50, 0x44, 0x46, 0x2d])) return 'pdf';
  if (esZip(bytes)) return 'xlsx';
  if (empieza(bytes, [0xd0, 0xcf, 0x11, 0xe0])) return 'xls';
  return deUtf16(bytes) || !bytes.subarray(0, 4096).includes(0) ? 'texto' : 'otro';
}

/** UTF-8 to the letter, or else the letters of Windows, in which many banks still write. */
export function textoDeBytes(bytes: Uint8Array): string {
  const letras = deUtf16(bytes);
  if (letras) return new TextDecoder(letras).decode(bytes);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder('windows-1252').decode(bytes);
  }
}
