import { deflateRawSync, gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { desgzip, entradasDeZip, esGzip, esZip } from './zip';
import { zip } from './zip/muestras';

const letras = (texto: string) => new TextEncoder().encode(texto);
const texto = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

const HOLA = letras('hola');
const guardada = (nombre: string | Uint8Array, datos = HOLA, metodo = 0) => ({
  nombre,
  guardado: datos,
  metodo,
});
const comprimida = (nombre: string, datos = HOLA, declarado = datos.length) => ({
  ...guardada(nombre, new Uint8Array(deflateRawSync(datos)), 8),
  declarado,
});

test('opens stored and deflated entries and names those it cannot', async () => {
  const archivo = zip([
    guardada('actividades/'),
    comprimida('actividades/uno.gpx', letras('<gpx/>')),
    guardada('dos.fit', letras('tal cual')),
    guardada(new Uint8Array([0x61, 0xff])),
    guardada('cifrado', HOLA, 99),
    guardada('roto', HOLA, 8),
    comprimida('notas.txt'),
  ]);
  const { entradas, saltadas } = await entradasDeZip(archivo, { filtro: nombre => nombre !== 'notas.txt' });
  expect(entradas.map(({ nombre, datos }) => [nombre, texto(datos)])).toEqual([
    ['actividades/uno.gpx', '<gpx/>'],
    ['dos.fit', 'tal cual'],
    ['a\ufffd', 'hola'],
  ]);
  expect(saltadas).toEqual(['cifrado', 'roto']);
});

test('an entry over its cap is refused, whatever size it declares', async () => {
  const archivo = zip([
    guardada('justa', new Uint8Array(1000)),
    guardada('pasada', new Uint8Array(1001)),
    comprimida('miente', new Uint8Array(5_000_000), 1000),
    comprimida('sigue'),
  ]);
  const { entradas, saltadas } = await entradasDeZip(archivo, { tope: 1000 });
  expect(entradas.map(e => e.nombre)).toEqual(['justa', 'sigue']);
  expect(saltadas).toEqual(['pasada', 'miente']);
});

test('the entries have a cap together too, which stored ones do not count towards', async () => {
  const mil = new Uint8Array(1000);
  const archivo = zip([comprimida('a', mil), comprimida('b', mil), comprimida('c'), guardada('d', mil)]);
  const { entradas, saltadas } = await entradasDeZip(archivo, { topeJunto: 1500 });
  expect(entradas.map(e => e.nombre)).toEqual(['a', 'd']);
  expect(saltadas).toEqual(['b', 'c']);
});

test('the directory is found behind a comment of up to 65,535 bytes', async () => {
  expect((await entradasDeZip(zip([guardada('a')], 65_535))).entradas).toHaveLength(1);
  const nada = { entradas: [], saltadas: ['(no es un zip: falta el directorio central)'] };
  expect(await entradasDeZip(zip([guardada('a')], 65_536))).toEqual(nada);
  expect(await entradasDeZip(new Uint8Array())).toEqual(nada);
});

test('a damaged directory keeps what came before the damage', async () => {
  const archivo = zip([guardada('a'), guardada('b')]);
  const segunda = Buffer.from(archivo).lastIndexOf('PK\x01\x02', undefined, 'latin1');
  archivo[segunda] = 0;
  expect((await entradasDeZip(archivo)).entradas.map(e => e.nombre)).toEqual(['a']);
});

test('gzip data comes out whole, or raises', async () => {
  const bien = new Uint8Array(gzipSync(letras('hola')));
  expect(texto(await desgzip(bien))).toBe('hola');
  await expect(desgzip(bien.subarray(0, -6))).rejects.toThrow();
  expect([esGzip(bien), esGzip(bien.subarray(0, 2)), esZip(bien)]).toEqual([true, false, false]);
});
