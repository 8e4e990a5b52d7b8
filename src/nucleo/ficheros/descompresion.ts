// The platform's decompressor. Both archives and PDF streams go through here.

/** Chromium unpacks a whole write before it hands out the first byte: in small portions, a caller can stop. */
const PORCION = 16 * 1024;

export const hayDescompresor = (): boolean => typeof DecompressionStream === 'function';

/**
 * Raises on data that is cut short, damaged or (in Chromium) followed by anything. `alSalir` hears the size of
 * each piece as it comes out; when it throws, the work stops there and the error goes up. `largo` is the size
 * that the result should have: a guess costs nothing but time.
 */
export async function descomprime(
  datos: Uint8Array,
  formato: CompressionFormat,
  alSalir: (bytes: number) => void,
  largo = 4 * datos.length,
): Promise<Uint8Array> {
  const { readable, writable } = new DecompressionStream(formato);
  const escritor = writable.getWriter();
  const lector = readable.getReader();
  const alimenta = async () => {
    for (let i = 0; i < datos.length; i += PORCION)
      await escritor.write(datos.subarray(i, i + PORCION) as Uint8Array<ArrayBuffer>);
    await escritor.close();
  };
  // Whatever fails here fails in the reader too.
  alimenta().catch(() => {});

  let salida = new Uint8Array();
  let total = 0;
  const recoge = (pieza: Uint8Array<ArrayBuffer>) => {
    alSalir(pieza.length);
    const hasta = total + pieza.length;
    if (!total) {
      // Most streams come out in one piece, which needs no copy.
      salida = pieza;
    } else {
      if (hasta > salida.length) {
        const mayor = new Uint8Array(Math.max(hasta, total < largo ? largo : 2 * total));
        mayor.set(salida.subarray(0, total));
        salida = mayor;
      }
      salida.set(pieza, total);
    }
    total = hasta;
  };
  try {
    for (;;) {
      const { done, value } = await lector.read();
      if (done) return salida.length === total ? salida : salida.slice(0, total);
      recoge(value);
    }
  } catch (error) {
    lector.cancel().catch(() => {});
    throw error;
  }
}
