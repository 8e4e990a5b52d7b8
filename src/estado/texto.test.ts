import { expect, test } from 'vitest';
import { textoConCalma, trozosDe } from './texto';

const lista = Array.from({ length: 2500 }, (_, i) => (i % 7 ? { i, no: undefined } : undefined));
const doc = {
  vacio: {},
  falta: undefined,
  'con "comillas"': 1,
  fin: { lista, nada: null },
  lista,
  corta: [[]],
};

test('piece by piece a document reads as in one go', () => {
  const trozos = [...trozosDe(doc)];
  expect(trozos.join('')).toBe(JSON.stringify(doc));
  expect(Math.max(...trozos.map(({ length }) => length))).toBeLessThan(JSON.stringify(lista).length / 2);
});

test('what changes meanwhile leaves no text of two halves', async () => {
  const largo = { fin: { lista: Array.from({ length: 300_000 }, (_, i) => ({ i, texto: 'x'.repeat(9) })) } };
  expect(await textoConCalma(largo, () => false)).toBeNull();
  expect(await textoConCalma(largo, () => true)).toBe(JSON.stringify(largo));
});
