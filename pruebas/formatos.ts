// The readers of files by themselves, for the browser's own decompressor.

import { textoDePdf } from '../src/nucleo/ficheros/pdf';
import { leerXlsx } from '../src/nucleo/ficheros/xlsx';
import { desgzip } from '../src/nucleo/ficheros/zip';

const conBytes =
  <T>(lee: (bytes: Uint8Array) => Promise<T>) =>
  (base64: string): Promise<T> =>
    lee(Uint8Array.from(atob(base64), letra => letra.charCodeAt(0)));

const lectores = {
  pdf: conBytes(textoDePdf),
  xlsx: conBytes(leerXlsx),
  gzip: conBytes(async bytes => (await desgzip(bytes)).length),
};

export type Lectores = typeof lectores;

Object.assign(globalThis, { lectores });
