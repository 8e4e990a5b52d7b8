import { deflateRawSync, deflateSync, gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { flujo, MUESTRAS, pdf } from '../src/nucleo/ficheros/pdf/muestras';
import { zip } from '../src/nucleo/ficheros/zip/muestras';
import { type App, levanta } from './app';
import type { Lectores } from './formatos';

const MIB = 1024 * 1024;

let app: App;
let page: Page;
beforeAll(async () => {
  app = await levanta({ entrada: 'pruebas/formatos.ts' });
  page = (await app.abre()).page;
});
afterAll(() => app.cierra());

const lee = <L extends keyof Lectores>(lector: L, bytes: Uint8Array): ReturnType<Lectores[L]> =>
  page.evaluate(`lectores.${lector}("${Buffer.from(bytes).toString('base64')}")`) as ReturnType<Lectores[L]>;

test.each(MUESTRAS)('%s', async (_, bytes, texto, paginas) => {
  expect(await lee('pdf', bytes)).toEqual({ texto, paginas, aviso: null });
});

test('a compressed workbook', async () => {
  const xml = '<worksheet><row r="1"><c r="B1"><v>12.5</v></c></row></worksheet>';
  const hoja = {
    nombre: 'xl/worksheets/sheet1.xml',
    guardado: new Uint8Array(deflateRawSync(xml)),
    metodo: 8,
  };
  expect((await lee('xlsx', zip([hoja]))).hojas).toEqual([{ nombre: 'Hoja 1', filas: [['', '12.5']] }]);
});

test('a gzip file in several members', async () => {
  const partes = ['uno', 'dos y tres'].map(texto => gzipSync(texto));
  expect(await lee('gzip', new Uint8Array(Buffer.concat(partes)))).toBe(13);
});

test('files that swell are left in time', async () => {
  const ceros = (mib: number) => new Uint8Array(mib * MIB);
  const enPdf = (numero: number, mib: number) =>
    flujo(numero, '/Filter/FlateDecode', new Uint8Array(deflateSync(ceros(mib))));
  expect((await lee('pdf', pdf(enPdf(3, 40), enPdf(4, 30)))).aviso).toMatch(/más de 64 MB/);

  await expect(lee('gzip', new Uint8Array(gzipSync(ceros(65))))).rejects.toThrow('más de lo que cabe');
});
