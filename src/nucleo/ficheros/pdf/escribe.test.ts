import { expect, test } from 'vitest';
import { EscritorPdf, textoDePdf } from '../pdf';

const A5 = [148, 210] as const;
/** The frame header of a JPEG, which is all that is read of it. */
const foto = Uint8Array.from([
  0xff, 0xd8, 0xff, 0xe0, 0, 4, 1, 2, 0xff, 0xc0, 0, 17, 8, 0, 90, 0, 120, 3, 0, 0, 0,
]);

/** A TrueType font with "A" (500 wide), "ñ" (600) and the euro (700), and no other sign. */
function letra(): Uint8Array {
  const signos = [0x41, 0xf1, 0x20ac, 0xffff];
  const par = (v: number) => [(v >> 8) & 0xff, v & 0xff];
  const tablas: Record<string, number[]> = {
    cmap: [
      ...[0, 0, 0, 1, 0, 3, 0, 1, 0, 0, 0, 12, 0, 4, 0, 0, 0, 0, ...par(8), 0, 0, 0, 0, 0, 0],
      ...signos.flatMap(par),
      ...[0, 0],
      ...signos.flatMap(par),
      ...signos.flatMap((signo, i) => par((i + 1 - signo) & 0xffff)),
      ...Array<number>(8).fill(0),
    ],
    head: [...Array<number>(18).fill(0), ...par(1000), ...Array<number>(34).fill(0)],
    hhea: [0, 1, 0, 0, ...par(800), ...par(65_336), ...Array<number>(26).fill(0), ...par(4)],
    hmtx: [0, 500, 600, 700].flatMap(ancho => [...par(ancho), 0, 0]),
  };
  const nombres = Object.keys(tablas);
  const cabeza = [0, 1, 0, 0, ...par(nombres.length), 0, 0, 0, 0, 0, 0];
  let sitio = 12 + 16 * nombres.length;
  for (const nombre of nombres) {
    const largo = tablas[nombre]!.length;
    cabeza.push(
      ...[...nombre].map(c => c.charCodeAt(0)),
      0,
      0,
      0,
      0,
      0,
      0,
      ...par(sitio),
      0,
      0,
      ...par(largo),
    );
    sitio += largo;
  }
  return Uint8Array.from([...cabeza, ...Object.values(tablas).flat()]);
}

test('what is written can be read back, accents, euros and photographs in place', async () => {
  const pdf = new EscritorPdf(...A5);
  pdf.nuevaPagina();
  pdf.texto(14, 20, 'Año «nuevo» — 12,50 € 😀 Łódź');
  expect([pdf.foto(foto, 14, 30, 40, 30), pdf.foto(new Uint8Array(9), 0, 0, 1, 1)]).toEqual([true, false]);
  pdf.nuevaPagina();
  pdf.texto(14, 20, 'Otra hoja', { fuente: 'media' });
  pdf.irAPagina(0);
  pdf.texto(74, 200, '1', { alinea: 'centro' });
  const bytes = await pdf.bytes('El año');
  const { texto } = await textoDePdf(bytes);
  expect(texto).toMatch(/^Año «nuevo» — 12,50 € {1,2}Lódz\s+1\s+Otra hoja\s*$/);
  expect(Buffer.from(bytes).includes(Buffer.from(foto))).toBe(true);
});

test('an embedded font has its own widths, and what it lacks is left out', async () => {
  const pdf = new EscritorPdf(...A5, { normal: letra() });
  const mide = (texto: string) => Math.round(((pdf.mide(texto, { cuerpo: 10 }) * 72) / 25.4) * 10) / 10;
  expect(['A', 'n\u0303', '€', 'Á', 'B'].map(mide)).toEqual([5, 6, 7, 5, 0]);
  pdf.texto(10, 10, 'AñB€');
  expect((await textoDePdf(await pdf.bytes())).texto.trim()).toBe('Añ€');
});

test('lines break at blanks, and inside a word that fits no line', () => {
  const pdf = new EscritorPdf(...A5);
  const ancho = pdf.mide('diez letras');
  expect(pdf.parte('diez letras y más\n\notro', ancho)).toEqual(['diez letras', 'y más', '', 'otro']);
  expect(pdf.parte('río 😀 y sol', 100)).toEqual(['río y sol']);
  expect(pdf.parte('luz: 12,50 €', pdf.mide('luz: 12,50'))).toEqual(['luz:', '12,50 €']);
  const partida = pdf.parte('ab https://un.sitio/muy/largo', ancho);
  expect(partida.join('')).toBe('abhttps://un.sitio/muy/largo');
  expect(partida.every(linea => pdf.mide(linea) <= ancho)).toBe(true);
});
