import { expect, it } from 'vitest';
import { type TextoReconocido, textoDe } from './foto';

const trozos = (...lineas: [text: string, y: number, x?: number][]): TextoReconocido => ({
  blocks: [{ lines: lineas.map(([text, y, x = 0]) => ({ text, cornerPoints: [{ x, y }] })) }],
});

it.each<[string, TextoReconocido, string]>([
  [
    'joins a name and its amount, whichever of the two stands higher',
    trozos(['1,78', 92, 700], ['LECHE', 100, 40], ['PAN', 150, 40], ['0,90', 160, 700], ['SAL', 200]),
    'LECHE   1,78\nPAN   0,90\nSAL',
  ],
  ['keeps close lines apart', trozos(['A', 100], ['B', 105], ['C', 110], ['D', 115]), 'A\nB\nC\nD'],
  [
    'measures from the first piece of a line',
    trozos(['A', 100], ['B', 115], ['C', 130], ['D', 180], ['E', 230]),
    'A   B\nC\nD\nE',
  ],
  [
    'takes blocks without lines',
    { blocks: [{ text: 'B', boundingBox: { left: 0, top: 90 } }, { text: 'A' }] },
    'A\nB',
  ],
  ['takes the whole text when there is nothing else', { text: 'TODO', blocks: [] }, 'TODO'],
])('%s', (_, leido, texto) => {
  expect(textoDe(leido)).toBe(texto);
});

it.each([
  ['held askew', 36, 6, 6],
  // Its left half falls as much as the right one rises.
  ['that bends', 20, 20, -20],
])('keeps each amount with its name on a receipt %s', (_, baja, cae, caeElImporte) => {
  const filas = ['PAN 1,00', 'SAL 2,00', 'AJO 3,00', 'TOTAL 6,00'];
  const lines = filas.flatMap((fila, i) =>
    fila.split(' ').map((text, columna) => {
      const [x, y] = [600 * columna, 30 * i + baja * columna];
      return {
        text,
        cornerPoints: [
          { x, y },
          { x: x + 100, y: y + (columna ? caeElImporte : cae) },
        ],
      };
    }),
  );
  expect(textoDe({ blocks: [{ lines }] }).replaceAll('   ', ' ')).toBe(filas.join('\n'));
});

it('keeps the few lines of a short receipt apart', () => {
  const filas = ['PANADERIA PACO', '2 BARRAS 1,80', 'CROISSANT 1,20', 'TOTAL 3,00'];
  const lines = filas.map((text, i) => {
    const y = 40 * i + [0, 2, 0, 1][i]!;
    return { text, cornerPoints: [40, 40 + 20 * text.length].map(x => ({ x, y })) };
  });
  expect(textoDe({ blocks: [{ lines }] }).split('\n')).toEqual(filas);
});

it('reads the lines of a bent receipt, long names too', () => {
  const filas = ['PAN   0,90', 'CAFE DESCAFEINADO EN CAPSULAS   2,95', 'SAL   0,30', 'UVA BLANCA   1,99'];
  const doce = [...filas, ...filas, ...filas];
  const cae = (x: number, y: number) => y + 0.0001 * (x - 400) ** 2 + (0.1 - 0.0002 * y) * x;
  const lines = doce.flatMap((fila, i) =>
    fila.split('   ').map((text, columna) => {
      const desde = 900 * columna;
      const puntos = [desde, desde + 25 * text.length].map(x => ({ x, y: cae(x, 50 * i) }));
      return { text, cornerPoints: puntos };
    }),
  );
  expect(textoDe({ blocks: [{ lines }] }).split('\n')).toEqual(doce);
});

it('keeps four columns together that never stand quite as high', () => {
  const filas = ['PAN 1 0,90 0,90', 'SAL 2 0,30 0,60', 'UVA 1 1,99 1,99', 'AJO 3 0,50 1,50'];
  const lines = filas.flatMap((fila, i) =>
    fila.split(' ').map((text, columna) => {
      const y = 60 * i + ((5 * i + 7 * columna) % 12);
      const esquinas = [0, 80, 80, 0].map((x, n) => ({ x: 200 * columna + x, y: n < 2 ? y : y + 40 }));
      return { text, cornerPoints: esquinas };
    }),
  );
  expect(textoDe({ blocks: [{ lines }] }).replaceAll('   ', ' ')).toBe(filas.join('\n'));
});
