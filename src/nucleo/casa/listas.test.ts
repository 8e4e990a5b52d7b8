import { expect, it } from 'vitest';
import * as listas from './listas';

const HOY = '2026-03-02';
const lista = (texto: string) =>
  listas.anadir(listas.nueva('Casa', { ahora: 1, hoy: HOY }), texto, { ahora: 36 });
const textos = (l: ReturnType<typeof lista>) => listas.ordenados(l).map(({ texto }) => texto);

it('adds one item a piece, none twice', () => {
  expect(textos(lista('bombillas, tornillos; pintura\ncola  blanca,, Pintura'))).toEqual([
    'bombillas',
    'tornillos',
    'pintura',
    'cola blanca',
  ]);
  const tachada = listas.alternar(lista('pintura'), '100', HOY);
  // The same instant gives other ids.
  const otra = listas.anadir(tachada, 'Pintura', { ahora: 36 });
  expect(otra.items.map(({ id, texto, hecho }) => [id, texto, hecho])).toEqual([
    ['100', 'pintura', true],
    ['101', 'Pintura', false],
  ]);
});

it('shows the struck ones last, the latest first, and gives each back its place', () => {
  let l = lista('a, b, c, d');
  l = listas.alternar(l, '100', '2026-03-01');
  l = listas.alternar(l, '102', HOY);
  expect(textos(l)).toEqual(['b', 'd', 'c', 'a']);
  expect(listas.avance(l)).toEqual({ hechos: 2, total: 4 });
  expect(textos(listas.alternar(l, '100', HOY))).toEqual(['a', 'b', 'd', 'c']);
  expect(textos(listas.quitarHechos(l))).toEqual(['b', 'd']);
});

it('two lists made at once are two', () => {
  const una = listas.nueva(' ', { ahora: 36, hoy: HOY });
  expect(una).toMatchObject({ id: 'li10', nombre: 'Lista' });
  expect(listas.nueva('Arreglos', { ahora: 36, hoy: HOY, hay: [una] }).id).toBe('li11');
});
