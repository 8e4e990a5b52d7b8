import { deflateRawSync, gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { desgzip, entradasDeZip, esGzip, esZip } from './zip';

const MIB = 1024 * 1024;
const letras = (texto: string) => new TextEncoder().encode(texto);
const texto = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

interface Entrada {
  nombre: string | Uint8Array;
  datos?: Uint8Array;
  metodo?: number;
  declarado?: number;
}

/** As other programs write them: sizes only in the directory, extra fields and comments in between. */
function zip(entradas: Entrada[], comentario = 0): Uint8Array {
  const cuerpo: Buffer[] = [];
  const directorio: Buffer[] = [];
  let posicion = 0;
  const comprimidos = new Map<Uint8Array, Buffer>();
  for (const { nombre, datos = letras('hola'), metodo = 8, declarado = datos.length } of entradas) {
    const comprimido = comprimidos.get(datos) ?? deflateRawSync(datos, { level: 1 });
    comprimidos.set(datos, comprimido);
    const guardado = metodo === 8 ? comprimido : Buffer.from(datos);
    const nombreBytes = typeof nombre === 'string' ? letras(nombre) : nombre;
    const local = Buffer.alloc(30 + nombreBytes.length + 5);
    local.writeUInt32LE(0x04034b50, 0);
    local.writeUInt16LE(nombreBytes.length, 26);
    local.writeUInt16LE(5, 28);
    const ficha = Buffer.alloc(46 + nombreBytes.length + 7);
    ficha.writeUInt32LE(0x02014b50, 0);
    ficha.writeUInt16LE(metodo, 10);
    ficha.writeUInt32LE(guardado.length, 20);
    ficha.writeUInt32LE(declarado, 24);
    ficha.writeUInt16LE(nombreBytes.length, 28);
    ficha.writeUInt16LE(3, 30);
    ficha.writeUInt16LE(4, 32);
    ficha.writeUInt32LE(posicion, 42);
    ficha.set(nombreBytes, 46);
    cuerpo.push(local, guardado);
    directorio.push(ficha);
    posicion += local.length + guardado.length;
  }
  const fin = Buffer.alloc(22 + comentario);
  fin.writeUInt32LE(0x06054b50, 0);
  fin.writeUInt16LE(entradas.length, 10);
  fin.writeUInt32LE(posicion, 16);
  return new Uint8Array(Buffer.concat([...cuerpo, ...directorio, fin]));
}

test('opens stored and deflated entries and names those it cannot', async () => {
  const archivo = zip([
    { nombre: 'actividades/' },
    { nombre: 'actividades/uno.gpx', datos: letras('<gpx/>') },
    { nombre: 'dos.fit', metodo: 0, datos: letras('tal cual') },
    { nombre: new Uint8Array([0x61, 0xff]), metodo: 0 },
    { nombre: 'cifrado', metodo: 99 },
    { nombre: 'notas.txt' },
  ]);
  const { entradas, saltadas } = await entradasDeZip(archivo, { filtro: nombre => nombre !== 'notas.txt' });
  expect(entradas.map(({ nombre, datos }) => [nombre, texto(datos)])).toEqual([
    ['actividades/uno.gpx', '<gpx/>'],
    ['dos.fit', 'tal cual'],
    ['a\ufffd', 'hola'],
  ]);
  expect(saltadas).toEqual(['cifrado']);
});

test('an entry over its cap is refused, whatever size it declares', async () => {
  const archivo = zip([
    { nombre: 'justa', metodo: 0, datos: new Uint8Array(1000) },
    { nombre: 'pasada', metodo: 0, datos: new Uint8Array(1001) },
    { nombre: 'miente', datos: new Uint8Array(5 * MIB), declarado: 1000 },
    { nombre: 'sigue' },
  ]);
  const { entradas, saltadas } = await entradasDeZip(archivo, { tope: 1000 });
  expect(entradas.map(e => e.nombre)).toEqual(['justa', 'sigue']);
  expect(saltadas).toEqual(['pasada', 'miente']);
});

test('an archive inflates to 512 MiB at most; stored entries do not count', async () => {
  const ceros = new Uint8Array(60 * MIB);
  const archivo = zip([
    ...Array.from({ length: 10 }, (_, i) => ({ nombre: `${i}`, datos: ceros })),
    { nombre: 'guardada', metodo: 0 },
  ]);
  const { entradas, saltadas } = await entradasDeZip(archivo);
  expect(entradas.map(e => e.nombre)).toEqual([...'01234567', 'guardada']);
  expect(saltadas).toEqual(['8', '9']);
});

test('the directory is found behind a comment of up to 65,535 bytes', async () => {
  expect((await entradasDeZip(zip([{ nombre: 'a' }], 65_535))).entradas).toHaveLength(1);
  const nada = { entradas: [], saltadas: ['(no es un zip: falta el directorio central)'] };
  expect(await entradasDeZip(zip([{ nombre: 'a' }], 65_536))).toEqual(nada);
  expect(await entradasDeZip(new Uint8Array())).toEqual(nada);
});

test('a damaged directory keeps what came before the damage', async () => {
  const archivo = zip([{ nombre: 'a' }, { nombre: 'b' }]);
  const segunda = Buffer.from(archivo).lastIndexOf('PK\x01\x02', undefined, 'latin1');
  archivo[segunda] = 0;
  expect((await entradasDeZip(archivo)).entradas.map(e => e.nombre)).toEqual(['a']);
});

test('gzip data comes out whole, or raises', async () => {
  const bien = new Uint8Array(gzipSync(letras('hola')));
  expect(texto(await desgzip(bien))).toBe('hola');
  await expect(desgzip(bien.subarray(0, -6))).rejects.toThrow();
  await expect(desgzip(new Uint8Array(gzipSync(new Uint8Array(65 * MIB))))).rejects.toThrow();
  expect([esGzip(bien), esGzip(bien.subarray(0, 2)), esZip(bien)]).toEqual([true, false, false]);
});
