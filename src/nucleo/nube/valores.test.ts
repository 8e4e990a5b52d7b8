import { expect, it, test } from 'vitest';
import { aValor, deCampos, deValor } from './valores';

test.each([
  [3, { integerValue: '3' }],
  [-0, { integerValue: '0' }],
  [2 ** 62, { integerValue: '4611686018427387904' }],
  [1e21, { doubleValue: 1e21 }],
  [2.5, { doubleValue: 2.5 }],
  [Number.NaN, { nullValue: null }],
  [undefined, { nullValue: null }],
  [[], { arrayValue: { values: [] } }],
])('%s goes with its type', (v, enviado) => expect(aValor(v)).toEqual(enviado));

it('brings back what it sent, and refuses only a list inside a list', () => {
  const dato = { a: [{ b: ['x', 1.5] }, {}], c: { d: false, e: [] }, f: '' };
  expect(deValor(aValor({ ...dato, g: undefined }))).toEqual({ ...dato, g: null });
  expect(() => aValor({ a: [[1]] })).toThrow('Firestore no admite arrays anidados');
});

it('reads whatever others left there', () => {
  const campos = JSON.parse(`{
    "lista": { "arrayValue": {} }, "mapa": { "mapValue": {} }, "dia": { "timestampValue": "2026-10-05T08:00:00Z" },
    "entero": { "doubleValue": 4 }, "otra": { "bytesValue": "eA==" }, "nada": 7,
    "__proto__": { "mapValue": { "fields": { "colado": { "booleanValue": true } } } }
  }`);
  const leido = deCampos(campos);
  expect(leido).toEqual({
    lista: [],
    mapa: {},
    dia: '2026-10-05T08:00:00Z',
    entero: 4,
    otra: null,
    nada: null,
  });
  expect(Object.assign({}, leido)).not.toHaveProperty('colado');
});
