import { expect, it } from 'vitest';
import { ficheroDeFoto } from './fotos';

it.each([
  ['lentejas-m1k2.jpg', 'lentejas-m1k2.jpg'],
  ['2026-03-04-cena-m1.jpg', '2026-03-04-cena-m1.jpg'],
  ['../olva.json', ''],
  ['a/b.jpg', ''],
  ['a\\b.jpg', ''],
  ['..', ''],
  ['%2e%2e%2fb.jpg', ''],
  ['', ''],
  [{ a: 1 }, ''],
])('%j is stored as %j', (nombre, fichero) => expect(ficheroDeFoto(nombre)).toBe(fichero));
