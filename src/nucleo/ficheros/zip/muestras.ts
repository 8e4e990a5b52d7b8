// Archives for the tests, as other programs write them: sizes only in the directory, extra fields and comments in
// between.

interface Entrada {
  nombre: string | Uint8Array;
  /** As it lies in the archive. */
  guardado: Uint8Array;
  metodo: number;
  declarado?: number;
}

export function zip(entradas: Entrada[], comentario = 0): Uint8Array {
  const cuerpo: Uint8Array[] = [];
  const directorio: Uint8Array[] = [];
  let posicion = 0;
  for (const { nombre, guardado, metodo, declarado = 0 } of entradas) {
    const letras = Buffer.from(nombre as string);
    const local = Buffer.alloc(30 + letras.length + 5);
    local.writeUInt32LE(0x04034b50, 0);
    local.writeUInt16LE(letras.length, 26);
    local.writeUInt16LE(5, 28);
    const ficha = Buffer.alloc(46 + letras.length + 7);
    ficha.writeUInt32LE(0x02014b50, 0);
    ficha.writeUInt16LE(metodo, 10);
    ficha.writeUInt32LE(guardado.length, 20);
    ficha.writeUInt32LE(declarado, 24);
    ficha.writeUInt16LE(letras.length, 28);
    ficha.writeUInt16LE(3, 30);
    ficha.writeUInt16LE(4, 32);
    ficha.writeUInt32LE(posicion, 42);
    ficha.set(letras, 46);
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
