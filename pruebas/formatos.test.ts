import { deflateRawSync, deflateSync, gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { flujo, MUESTRAS, pdf } from '../src/nucleo/pdf/muestras';
import { zip } from '../src/nucleo/zip/muestras';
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

test('files that swell are left in time', async () => {
  const ceros = (mib: number) => new Uint8Array(mib * MIB);
  const enPdf = (numero: number, mib: number) =>
    flujo(numero, '/Filter/FlateDecode', new Uint8Array(deflateSync(ceros(mib))));
  expect((await lee('pdf', pdf(enPdf(3, 40), enPdf(4, 30)))).aviso).toMatch(/más de 64 MB/);

  expect(await lee('gzip', new Uint8Array(gzipSync(ceros(64))))).toBe(64 * MIB);
  await expect(lee('gzip', new Uint8Array(gzipSync(ceros(65))))).rejects.toThrow('más de lo que cabe');

  const sesenta = new Uint8Array(deflateRawSync(ceros(60)));
  const archivo = zip([
    ...Array.from({ length: 10 }, (_, i) => ({ nombre: `${i}`, guardado: sesenta, metodo: 8 })),
    { nombre: 'guardada', guardado: ceros(1), metodo: 0 },
  ]);
  const { entradas, saltadas } = await lee('zip', archivo);
  expect(entradas.map(([nombre]) => nombre)).toEqual([...'01234567', 'guardada']);
  expect(saltadas).toEqual(['8', '9']);
});
