// The platform's decompressor. Both archives and PDF streams go through here.

/** Chromium unpacks a whole write before it hands out the first byte: in small portions, a caller can stop. */
const PORCION = 16 * 1024;

export const hayDescompresor = (): boolean => typeof DecompressionStream === 'function';

export function une(piezas: readonly Uint8Array[]): Uint8Array {
  if (piezas.length === 1) return piezas[0]!;
  const todo = new Uint8Array(piezas.reduce((total, pieza) => total + pieza.length, 0));
  let i = 0;
  for (const pieza of piezas) {
    todo.set(pieza, i);
    i += pieza.length;
  }
  return todo;
}

/**
 * Raises on data that is cut short, damaged or (in Chromium) followed by anything. `alSalir` hears the size of
 * each piece as it comes out; when it throws, the work stops there and the error goes up.
 */
export async function descomprime(
  datos: Uint8Array,
  formato: CompressionFormat,
  alSalir: (bytes: number) => void,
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
  const piezas: Uint8Array[] = [];
  try {
    for (;;) {
      const { done, value } = await lector.read();
      if (done) return une(piezas);
      alSalir(value.length);
      piezas.push(value);
    }
  } catch (error) {
    lector.cancel().catch(() => {});
    throw error;
  }
}
