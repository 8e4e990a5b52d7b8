import { expect, test } from 'vitest';
import { aplicarAlias } from './alias';
import { type Documento, S_VACIO } from './documento';

const ALIAS = { a: { r: 'b', mas: ['c', 'd'] }, e: 'b' };

test.each<[string, Partial<Documento>, Partial<Documento>, boolean]>([
  [
    'accompaniments come with the portions of the dish',
    { plan: { x: { comida: { r: 'a', rac: 3 }, cena: { r: 'a', rac: 1, mas: [{ r: 'd' }] } } } },
    {
      plan: {
        x: {
          comida: {
            r: 'b',
            rac: 3,
            mas: [
              { r: 'c', rac: 3 },
              { r: 'd', rac: 3 },
            ],
          },
          cena: { r: 'b', rac: 1, mas: [{ r: 'd' }, { r: 'c' }] },
        },
      },
    },
    true,
  ],
  [
    'an accompaniment brings none, and none is there twice',
    { plan: { x: { comida: { r: 'z', mas: [{ r: 'a' }, { r: 'b' }] }, cena: null } } },
    { plan: { x: { comida: { r: 'z', mas: [{ r: 'b' }] }, cena: null } } },
    true,
  ],
  [
    'an empty list goes without counting as a change',
    { plan: { x: { comida: { r: 'z', mas: [] } } } },
    { plan: { x: { comida: { r: 'z' } } } },
    false,
  ],
  [
    'likes add up',
    { gustos: { a: { veces: 2, fav: true }, e: { veces: 1, no: true }, b: { veces: 4, fav: false } } },
    { gustos: { b: { veces: 7, fav: true, no: true } } },
    true,
  ],
  [
    'a habitual dish stays once, the first',
    { habituales: { comida: ['a', 'b'], cena: ['b', { r: 'b', fuera: true, cuando: 'oficina' }] } },
    { habituales: { comida: ['b'], cena: ['b'] } },
    true,
  ],
  [
    'the photo of the living dish rules',
    { fotosRecetas: { a: '1', b: '2' } },
    { fotosRecetas: { b: '2' } },
    true,
  ],
  ['else it takes the old one', { fotosRecetas: { e: '1' } }, { fotosRecetas: { b: '1' } }, true],
  ['ids that objects inherit are no alias', { gustos: { constructor: { veces: 1 } } }, {}, false],
])('%s', (_, antes, despues, cambio) => {
  const S = { ...S_VACIO(), ...structuredClone(antes) };
  expect(aplicarAlias(S, ALIAS)).toBe(cambio);
  expect(S).toMatchObject(despues);
  expect(S).toEqual({ ...S_VACIO(), ...antes, ...despues });
  expect(aplicarAlias(S, ALIAS)).toBe(false);
});
