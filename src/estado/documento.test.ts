import { expect, test } from 'vitest';
import { ALCANCE, type Alcance } from '../nucleo/nube/alcance';
import { type Documento, S_VACIO } from './documento';

test('a fresh document has its 77 keys and shares nothing with another', () => {
  const a = S_VACIO();
  const b = S_VACIO();
  expect(Object.keys(a)).toHaveLength(77);
  expect(Object.keys(a.fin)).toHaveLength(22);
  a.despensa.leche = { n: 1 };
  a.perfil.modulos.cafe = true;
  expect(b).toEqual(S_VACIO());
});

test('who may see a slice is decided for each of them', () => {
  // Does not compile while one is missing.
  const decidido: Record<keyof Documento, Alcance> = ALCANCE;
  expect(Object.keys(decidido)).toEqual(expect.arrayContaining(Object.keys(S_VACIO())));
});
