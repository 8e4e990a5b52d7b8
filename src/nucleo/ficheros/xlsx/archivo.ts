// A ZIP archive whose files are stored as they are.

interface FicheroZip {
  nombre: string;
  datos: Uint8Array;
}

const TABLA_CRC = Uint32Array.from({ length: 256 }, (_, n) => {
  for (let k = 0; k < 8; k++) n = n & 1 ? 0xedb88320 ^ (n >>> 1) : n >>> 1;
  return n;
});

export function crc32(bytes: Uint8Array): number {
  let crc = -1;
  for (const byte of bytes) crc = TABLA_CRC[(crc ^ byte) & 0xff]! ^ (crc >>> 8);
  return ~crc >>> 0;
}

const VERSION = 20;
const NOMBRES_UTF8 = 0x0800;
const ALMACENADO = 0;

/** Little-endian fields: [bytes, value]. */
function campos(...lista: [2 | 4, number][]): Uint8Array {
  const vista = new DataView(new ArrayBuffer(lista.reduce((total, [largo]) => total + largo, 0)));
  let i = 0;
  for (const [largo, valor] of lista) {
    if (largo === 2) vista.setUint16(i, valor, true);
    else vista.setUint32(i, valor, true);
    i += largo;
  }
  return new Uint8Array(vista.buffer);
}

function une(piezas: readonly Uint8Array[]): Uint8Array {
  const todo = new Uint8Array(piezas.reduce((total, pieza) => total + pieza.length, 0));
  let i = 0;
  for (const pieza of piezas) {
    todo.set(pieza, i);
    i += pieza.length;
  }
  return todo;
}

export function armarZip(ficheros: readonly FicheroZip[]): Uint8Array {
  const cuerpo: Uint8Array[] = [];
  const directorio: Uint8Array[] = [];
  let posicion = 0;
  for (const { nombre, datos } of ficheros) {
    const letras = new TextEncoder().encode(nombre);
    // What the local header and the directory say alike: flags, method, time, date, CRC, sizes, name, extra.
    const comunes: [2 | 4, number][] = [
      [2, VERSION],
      [2, NOMBRES_UTF8],
      [2, ALMACENADO],
      [2, 0],
      [2, 0],
      [4, crc32(datos)],
      [4, datos.length],
      [4, datos.length],
      [2, letras.length],
      [2, 0],
    ];
    const cabecera = campos([4, 0x04034b50], ...comunes);
    cuerpo.push(cabecera, letras, datos);
    // Then: comment, disk, internal and external attributes, where the local header is.
    directorio.push(
      campos([4, 0x02014b50], [2, VERSION], ...comunes, [2, 0], [2, 0], [2, 0], [4, 0], [4, posicion]),
      letras,
    );
    posicion += cabecera.length + letras.length + datos.length;
  }
  const indice = une(directorio);
  const fin = campos(
    [4, 0x06054b50],
    [2, 0],
    [2, 0],
    [2, ficheros.length],
    [2, ficheros.length],
    [4, indice.length],
    [4, posicion],
    [2, 0],
  );
  return une([...cuerpo, indice, fin]);
}
